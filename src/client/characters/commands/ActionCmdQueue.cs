using Common;
using Mirad;
using Mirad.Maths;
using Network.Messages;
using ZuzOzidi;

namespace VeRazov;

/// <summary>
/// A character's inbox: commands from its own controls, of which only the latest counts; commands that all run;
/// and the server's messages about its movement and skills.
/// </summary>
public class ActionCmdQueue(Character host)
{
    // Within this distance the character already is where the server wants it.
    private const float AlreadyThere = 0.01f;

    private readonly Stack<ActionCmd> m_activeInput = new();
    private readonly List<ActionCmd> m_passiveInput = [];
    // The end point of the last walk, according to the server.
    private Vector2? _stopPoint;

    public Character host { get; } = host;

    public int Count => m_activeInput.Count + m_passiveInput.Count;

    public void QueueAction(ActionCmd cmd) => m_activeInput.Push(cmd);

    public void QueuePassiveAction(ActionCmd? cmd)
    {
        if (cmd != null) m_passiveInput.Add(cmd);
    }

    public ActionCmdInstance? GetCurrentAction() =>
        m_passiveInput.Count > 0 ? ActionCmdInstance.New(m_passiveInput[^1]) : host.actionCmdController?.imp.GetLast();

    public void ClearInput()
    {
        while (m_activeInput.TryPop(out var unused))
        {
            var cmd = unused;
            ActionCmd.Delete(ref cmd);
        }
        m_passiveInput.Clear();
    }

    public virtual bool Process(QActionCmdController ctrl, float dt)
    {
        foreach (var cmd in m_passiveInput)
            if (cmd.IsValid()) ctrl.QueueActionImmediately(cmd);
        ctrl.imp.TrimHead();
        if ((host.IsLocal() || host.IsRobotEntity()) && m_activeInput.TryPop(out var latest))
            ctrl.QueueActionImmediately(latest);
        return true;
    }

    /// <summary>Handles a message about this character; others are ignored.</summary>
    public void DoHandleMessage(BaseMessage msg)
    {
        switch (msg)
        {
            case GS2U_MoveInfo move: OnNetMessage(move); break;
            case GS2U_StopMove stop: OnNetMessage(stop); break;
            case GS2U_UseSkill use: OnNetMessage(use); break;
            case GS2U_BreakSkill broken: OnNetMessage(broken); break;
            case GS2U_MachineTrap trap: OnNetMessage(trap); break;
        }
    }

    public void OnNetMessage(GS2U_MoveInfo msg)
    {
        if (host.transform == null || host.IsLocal() || msg.m_posInfos is not { Count: > 0 }) return;
        _stopPoint = null;
        var path = NetCmdUtils.GetMoveInfoPathList(msg);
        // The end of an entrance also ends a walk.
        (host as Monster)?.SetStart(FuncExtend.GetTerrainPosition(path[^1]));
        if (path.Count >= 2)
        {
            if (Vector2.Distance(path[1], host.position2d) > AlreadyThere)
            {
                if (!host.OnStartMoveInfo(path[1])) host.MoveTo(path, 0);
            }
            // It may still be about to walk away.
            else if (path.Count == 2 && host.HasMoveCommand) host.EndWalk();
        }
        Path2dPool.sharedInstance.Free(ref path);
    }

    public void OnNetMessage(GS2U_StopMove msg) =>
        HandleStopMove(new Vector2(msg.m_posX / 100f, msg.m_posY / 100f), new Vector2(msg.m_angleX / 100f, msg.m_angleY / 100f));

    public void HandleStopMove(Vector2 pt, Vector2 dic)
    {
        if (host.transform == null || host.IsLocal() || !host.IsRemotePlayer() && !host.IsCarrier()) return;
        var path = Path2dPool.sharedInstance.Allocate(2)!;
        path.Add(host.position2d);
        path.Add(pt);
        host.MoveTo(path, 0);
        Path2dPool.sharedInstance.Free(ref path);
        _stopPoint = pt;
    }

    // A cast interrupts the walk, and no later message covers the rest of the path.
    private void ReachStopPoint()
    {
        if (_stopPoint is { } point && (host.IsMoveState() || host.HasMoveCommand)) host.SetPosition(FuncExtend.GetTerrainPosition(point), true);
        _stopPoint = null;
    }

    public void OnNetMessage(GS2U_UseSkill msg)
    {
        if (host.IsLocal() && msg.m_type == 1)
        {
            host.skillComponent?.ConfirmSkill(msg.m_skillid);
            return;
        }
        // For a walking monster, its movement has priority over showing the attack.
        if (host.IsMonster() && (host.IsMoveState() || host.HasMoveCommand)) return;
        if (host.skillComponent?.GetSkillProto(msg.m_skillid, 1) == null) return;
        if (UserOf(msg.m_skillid) is not { skillComponent: { } skills } user) return;
        if (!skills.IsPassivitySkill(msg.m_skillid)) user.CurrentSkill?.SetWillBreak(false);
        if (skills.UseSkillServer(msg.m_skillid, msg.m_targetList, new Vector2(msg.m_pos_x, msg.m_pos_y)) is { } cast)
        {
            if (user == host) ReachStopPoint();
            user.actionCmdController?.StopAction();
            user.QueueActionCmdController?.QueueActionImmediately(cast);
        }
    }

    // Some of a player's skills are cast by its pet and its relics.
    private Character? UserOf(uint skill)
    {
        if (host is not Player player) return host;
        if (host.skillComponent!.IsPetSkill(skill)) return player.Pet;
        if (host.skillComponent.IsRelicSkill(skill)) return player.Relics?.GetRelic(skill);
        return host;
    }

    /// <summary>A cast has begun. If it is a boss's great skill, warns of it and highlights the boss until it is over.</summary>
    public void CheckBossAI(uint skill)
    {
        if (!host.IsMonsterBoss()) return;
        if (BossAiData.Get(host.dataId) is not { UseSkill_SkillID: >= 0 } row || row.UseSkill_SkillID != skill) return;
        BattleUIManager.Instance.ShowBossSkillTip();
        host.EnableMixRimColor(true, Holder.GreatSkill);
        host.SkillEnd += Over;

        void Over(uint ended)
        {
            if (ended != skill) return;
            host.EnableMixRimColor(false, Holder.GreatSkill);
            host.SkillEnd -= Over;
        }
    }

    public void OnNetMessage(GS2U_BreakSkill msg) => host.skillComponent?.UseSkillSuccess(msg.m_skillId);

    public void OnNetMessage(GS2U_MachineTrap msg) => GameSceneManager.Instance.FindEntity(msg.m_id)?.OnTrap();
}
