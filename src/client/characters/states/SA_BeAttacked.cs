using Common;
using Mirad.Engine;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>Reacts to a hit: staggers, is pushed back, and sometimes falls off the edge of the map.</summary>
public sealed class SA_BeAttacked : CharacterAutomatState
{
    private const float FallSpeed = 5, FallSeconds = 1, FallHeight = 5, SinkSpeed = 2, SinkSeconds = 2;

    private uint m_skillId;
    private int m_skillHitCount = -1;
    private Vector3 m_horizontalDir, m_initPos, m_finalPosition;
    // The push: its distance, its duration, and the time that has passed.
    private float m_offset, m_time, m_repelTime;
    // Set while the character falls.
    private Curve? m_curve;
    private float m_curveScale = 1, m_dropTime;

    public SA_BeAttacked() => RegisterTransitions([
        (SA_Condition.StateEnd, EntityState.Idle), (SA_Condition.Dead, EntityState.Dead), (SA_Condition.HardControl, EntityState.HardControl),
        (SA_Condition.Move, EntityState.Move), (SA_Condition.UseSkill, EntityState.UseSkill), (SA_Condition.Bonfire, EntityState.Bonfire),
        (SA_Condition.SceneJump, EntityState.SceneJump)]);

    public override uint stateID() => (uint)EntityState.BeAttacked;

    private static GameSceneManager Scene => GameSceneManager.Instance;

    private SkillConfigData? Timeline =>
        SkillManager.Instance.GetSkillProto(m_skillId) is { } proto ? AnimationEventData.GetSkillData(proto.m_actionID) : null;

    private bool HoldsVictim => Timeline?.IsInBeAttackState == true;

    // Only death ends a fall.
    public override bool IsCanTransition(int condition) => m_owner != null && (m_curve == null || condition == SA_Condition.Dead) && condition switch
    {
        SA_Condition.StateEnd => m_owner.IsPlayEnd(),
        SA_Condition.Move or SA_Condition.UseSkill => !(m_owner.IsMonster() && !m_owner.IsMonsterBoss() && Scene.isLocalMode) && !HoldsVictim,
        _ => true,
    };

    public override void SA_OnFocusGain(StateAutomatState state, Entity host)
    {
        ReferenceHost(host);
        Refresh(false);
    }

    public override void Refresh(bool flag) => RefreshImp();

    private void RefreshImp()
    {
        m_controlCmd = m_owner.actionCmdController?.GetCmd();
        if (RefreshAttackInfo()) m_initPos = m_owner.position;
    }

    /// <summary>Applies the command's hit; false when that is already being shown.</summary>
    private bool RefreshAttackInfo()
    {
        if (m_controlCmd?.CreateReader() is not { } hit) return false;
        var index = hit.Read<int>();
        var skill = hit.Read<uint>();
        if (index == m_skillHitCount && skill == m_skillId) return false;
        (m_skillHitCount, m_skillId, m_horizontalDir) = (index, skill, hit.Read<Vector3>());
        if (DropEffect()) return true;
        AnalyzeForce();
        SetDirection();
        ChoseAnimation();
        return true;
    }

    /// <summary>
    /// Does it fall? Starts the fall of a monster with a cliff or magma one step behind it. The fall ends in its death, which only
    /// this client can decide where it runs the fight; the server's monsters would sink into the ground and stay alive.
    /// </summary>
    private bool DropEffect()
    {
        if (m_curve != null) return true;
        if (m_owner is not Monster || !Scene.isLocalMode && !m_owner.IsCreateCharacter() || Scene.navigator is not { } navigator) return false;
        var ahead = m_owner.position + m_owner.AttackDir;
        if (navigator.GetCellFlag(ahead.x, ahead.z, false) is not (PathGirdData.Flag.Magma or PathGirdData.Flag.Cliff))
            return false;
        m_curve = GameConfigManager.Instance.m_deadCurve is [{ Length: > 0 } first, ..] ? first : Curve.Linear((0, 0), (0.5f, 0.25f), (1, 0));
        (m_curveScale, m_dropTime) = (FallHeight / m_curve.Length, 0);
        m_owner.PlayAnimation("dead", WrapMode.ClampForever);
        return true;
    }

    private void AnalyzeForce()
    {
        // A hit without a push also ends the push of the previous hit.
        (m_offset, m_time, m_repelTime) = (0, 0, 0);
        if (CombatUtils.IsMutilMap() || Scene.IsPvPGuide || Scene.IsBattleFieldGuide || m_owner is Monster { MonsterBaseData.CanRepel: 0 })
            return;
        if (GetOffset() is { Distance: > 0 } push) (m_offset, m_time) = push;
    }

    private (float Distance, float Seconds)? GetOffset()
    {
        if (Timeline is not { IsOpenHitOffset: true, HitOffset: { } pushes } timeline || m_owner.IsMonsterBoss() && !timeline.IsRepelBoss)
            return null;
        return pushes.ElementAtOrDefault(m_skillHitCount) is { } push ? (push.m_offset, push.m_time) : null;
    }

    private void SetDirection()
    {
        if (m_owner is Monster { MonsterBaseData.Direction: 1 }) m_owner.SetDirection(-m_horizontalDir);
    }

    private void ChoseAnimation()
    {
        var clip = "hit_1";
        if (m_owner.IsPlayer() && m_owner.IsInFlyState()) clip = "hit_fly";
        else if (m_owner.IsPlayer() && Dice.Range(1, 4) == 1) clip = "hit_2";
        m_owner.PlayAnimation(clip, WrapMode.Once);
    }

    public override void Update(float dt)
    {
        if (m_curve != null) UpdateDrop(m_curve, dt);
        else if (UpdateForve(dt)) m_owner.SetPosition(m_finalPosition.GetTerrainPosition(), true);
    }

    /// <summary>Updates the distance of the push; false when there is none.</summary>
    private bool UpdateForve(float dt)
    {
        m_finalPosition = m_initPos;
        m_repelTime += dt;
        return CalcRepel(ref m_finalPosition);
    }

    private bool CalcRepel(ref Vector3 finalPosition)
    {
        if (m_offset == 0) return false;
        var way = m_time > 0 ? Math.Min(m_repelTime / m_time, 1) : 1;
        finalPosition += m_horizontalDir * (m_offset * way);
        if (!ClientProxy.UseSkillEditor && Scene.navigator is { } grid
            && grid.Raycast2d(m_owner.position2d, finalPosition.ToVector2(), out var wall, true))
            finalPosition = wall.GetTerrainPosition();
        if (way >= 1) m_offset = 0;
        return true;
    }

    private void UpdateDrop(Curve arc, float dt)
    {
        m_dropTime += dt;
        if (m_dropTime < FallSeconds)
        {
            var dir = m_owner.AttackDir;
            var ground = (m_owner.position + dir * (FallSpeed * dt)).GetTerrainPosition();
            m_owner.SetPosition(ground + Vector3.Up * (m_curveScale * arc.Evaluate(m_dropTime / FallSeconds * arc.Length)), true);
            m_owner.SetDirection(-dir);
        }
        else if (m_dropTime < FallSeconds + SinkSeconds)
        {
            m_owner.SetPosition(m_owner.position + Vector3.Down * (SinkSpeed * dt), true);
        }
        else
        {
            m_owner.SpecDead = true;
            m_owner.SetBattleHP(0, HPUpdateType.Skill);
            CombatUtils.TriggerDead(m_owner, null);
        }
    }

    public override void SA_OnFocusLost(StateAutomatState state, StateAutomatState? nextState)
    {
        if (m_owner.actionCmdController is { } controller && controller.GetCmdType() is ((int)EActionCmdId.BeAttacked or 0))
            controller.StopAction();
        // Restarts the pause between rushes, so that a player who has just regained control doesn't rush off at once.
        if (m_owner.IsLocalPlayer() && HoldsVictim) Skill.RushCD = WallClock.Now;
        (m_offset, m_time, m_repelTime, m_dropTime, m_skillId, m_skillHitCount, m_curve) = (0, 0, 0, 0, 0, -1, null);
    }
}
