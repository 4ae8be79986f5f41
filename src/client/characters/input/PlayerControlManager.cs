using Mirad;
using ZuzOzidi;

namespace VeRazov;

/// <summary>Writes the control pad's direction into the local player's command, and stores what the player has selected.</summary>
public sealed class PlayerControlManager : Singleton<PlayerControlManager>
{
    /// <summary>Beyond this distance on the ground the selection is cleared.</summary>
    public const float MaxDisplaySelectedDistance = 20;

    private const float HandOperationSeconds = 1;
    private const float EscapeMargin = 1;

    private Vector3 m_curMoveDestination;

    private ulong m_curSelectedCode;
    private int m_selectionCount;
    private ulong m_displaySelectCode;
    private uint m_autoMissTargetCode;

    public LocalPlayer? owner => GameSceneManager.Instance.localPlayer;

    /// <summary>The last destination set by the scripts.</summary>
    public Vector3 curMoveDestination { get => m_curMoveDestination; set => m_curMoveDestination = value; }

    /// <summary>The player takes control: the automatic battle pauses, and an automatic walk ends.</summary>
    public void CloseAI()
    {
        if (owner is not { } player) return;
        player.AI?.SetOperationTime(HandOperationSeconds);
        player.ClearMoveTarget();
    }

    /// <param name="dir">Normalized direction on the ground.</param>
    public void Write_JoystickCmd(Vector2 dir, bool isFirstDrag)
    {
        if (owner is not { } player || !player.HasFlag(ECharacterFlag.Active) || player.actionCmdController is not { } controller)
            return;
        if (GameSceneManager.Instance.IsBattleFieldGuide && EscapesBoss(player, controller, dir)) return;

        var skill = player.CurrentSkill;
        if (!player.IsCanMove())
        {
            skill?.SetDir(dir);
            return;
        }
        if (skill != null)
        {
            Write_MoveWithSkill(dir);
            return;
        }
        var next = player.position2d + dir * (player.Speed * Clock.Delta);
        if (GameSceneManager.Instance.navigator?.IsBlocked(next.x, next.y, true) != true)
            WriteMove(player, controller, dir);
    }

    public void Write_MoveWithSkill(Vector2 dir)
    {
        if (owner is { actionCmdController: { } controller } player) WriteMove(player, controller, dir);
    }

    /// <summary>The command leads one second ahead. While held, it stays until it is rewritten or cleared.</summary>
    private static void WriteMove(LocalPlayer player, PlayerController controller, Vector2 dir)
    {
        controller.StopAction();
        controller.HoldCmdData(true);
        var command = controller.GetCmd();
        command.id = (int)EActionCmdId.Move;
        var start = player.position2d;
        command.CreateWriter().Write(2).Write(start).Write(start + dir * player.Speed).Write(0f);
        player.RefreshMove(false);
    }

    public void Erase_JoystickCmd()
    {
        if (owner?.actionCmdController is not { } controller) return;
        controller.HoldCmdData(false);
        controller.GetCmd().Clear();
    }

    /// <summary>On the guide map a player can't walk into a boss's announced attack, and is led out of its area.</summary>
    private static bool EscapesBoss(LocalPlayer player, PlayerController controller, Vector2 dir)
    {
        var boss = GameSceneManager.Instance.monsters.Find(monster => monster.IsMonsterBoss());
        if (boss?.CurrentSkill?.SkillDef is not { m_bossEarly: true } skill) return false;
        var away = (player.position2d - boss.position2d).Normalized;
        if (Vector2.Dot(dir, away) >= 0) return false;
        var reach = skill.FirstRange + player.CollideRadius;
        var distance = Vector2.Distance(player.position2d, boss.position2d);
        if (distance >= reach + EscapeMargin) return false;
        if (distance <= reach) return player.LeadTo(boss.position2d + away * (reach + EscapeMargin));
        controller.StopAction();
        return true;
    }

    // The player's selection. The code of an object that is gone is returned as 0.

    public int selectionCount => m_selectionCount;

    public ulong curSelectedCode => curSelected?.code ?? 0;
    public Entity? curSelected => Find(ref m_curSelectedCode);

    /// <summary>The selected object whose health bar is shown.</summary>
    public ulong displaySelectCode
    {
        get => displaySelected?.code ?? 0;
        set => m_displaySelectCode = value;
    }

    public Entity? displaySelected => Find(ref m_displaySelectCode);

    private static Entity? Find(ref ulong code)
    {
        if (code == 0) return null;
        var found = GameSceneManager.Instance.FindEntity(code);
        if (found == null) code = 0;
        return found;
    }

    public void Update() => CheckDisplaySelected();

    public void CheckDisplaySelected()
    {
        if (owner is not { } player || displaySelected is not { transform: not null } selected) return;
        if (Vector2.Distance(player.position2d, selected.position2d) > MaxDisplaySelectedDistance)
            Erase_DisplaySelected();
    }

    public void Erase_DisplaySelected()
    {
        displaySelected?.OnDeselect();
        m_displaySelectCode = 0;
    }

    public void Erase_ObjectSelected()
    {
        m_curSelectedCode = 0;
        m_selectionCount = 0;
    }

    public void RoleDisapear(uint code)
    {
        if (code != 0 && m_displaySelectCode == code) Erase_DisplaySelected();
    }

    public void OnCharacterDead(Character dead)
    {
        if (dead.code == m_displaySelectCode) Erase_DisplaySelected();
    }

    public void Write_AutoMissTarget(uint code) => m_autoMissTargetCode = code;
    public void EraseAutoMissTarget() => m_autoMissTargetCode = 0;
    public Entity? GetAutoMissTarget() => m_autoMissTargetCode == 0 ? null : GameSceneManager.Instance.FindEntity(m_autoMissTargetCode);
}
