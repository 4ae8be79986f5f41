using Common;
using Mirad;
using Mirad.Engine;
using Mirad.Maths;
using ZuzOzidi;

namespace VeRazov;

public partial class Character
{
    // Within this distance a way point counts as reached.
    private const float WayPointRadius = 0.1f;

    /// <summary>Follows a path, whose first point is the character's position.</summary>
    /// <returns>The command; null if the character was already walking and only its path was changed.</returns>
    public ActionCmd? MoveTo(List<Vector2> path, float height)
    {
        SetMoveBreak(EMoveBreakType.Collect, false);
        if (!IsMoveState())
        {
            var action = NetCmdUtils.CreateMoveAction(path);
            m_actionController?.StopAction();
            QueueActionCmdController?.QueueActionImmediately(action);
            return action;
        }
        if (m_actionController == null) return null;
        m_actionController.StopAction();
        m_actionController.HoldCmdData(true);
        var cmd = m_actionController.GetCmd();
        ActionCmdEx.SetId(cmd, EActionCmdId.Move);
        NetCmdUtils.WritePath(cmd, path, height);
        RefreshMove(false);
        return null;
    }

    /// <summary>Finds a path and follows it; null when there is none.</summary>
    public virtual ActionCmd? MoveTo(Vector3 target, float height)
    {
        // Followers pass closed gates together with their player.
        if (!SearchPath(target, 0, !IsFollowObject(), out var path)) return null;
        var action = MoveTo(path!, height);
        Path2dPool.sharedInstance.Free(ref path);
        return action;
    }

    /// <summary>Starts walking to a position, or turns there, and returns whether there is a path.</summary>
    protected bool WalkTo(Vector3 target)
    {
        if (!SearchPath(target, 0, true, out var path)) return false;
        MoveTo(path!, 0);
        Path2dPool.sharedInstance.Free(ref path);
        return true;
    }

    /// <summary>Ends its walk, and drops what it was about to do. For whoever is moved elsewhere.</summary>
    public void EndWalk()
    {
        if (m_stateAutomat?.currentState is SA_Move walk) walk.MoveStop = true;
        if (IsMoveState() || HasMoveCommand) m_actionController?.StopAction();
        QueueActionCmdController?.Inbox.ClearInput();
    }

    /// <summary>Finds a path on the ground, which ends <paramref name="targetRadius"/> before the target.</summary>
    /// <param name="outPath">From the pool of paths; the caller has to return it.</param>
    public bool SearchPath(Vector3 target, float targetRadius, bool checkDynamicBlock, out List<Vector2>? outPath)
    {
        outPath = null;
        var navigator = GameSceneManager.Instance.navigator;
        if (transform == null || navigator == null) return false;
        outPath = new PathSearch(navigator, checkDynamicBlock).Find(position2d, new Vector2(target.x, target.z), targetRadius);
        return outPath != null;
    }

    /// <summary>May the character start to walk?</summary>
    public bool IsCanMove()
    {
        if (m_stateAutomat?.currentState is not { } state) return false;
        if (!state.CanTransition(SA_Condition.Move) && !IsInState(EntityState.Move | EntityState.MoveWithSkill))
            return false;
        if (m_actionController?.imp.GetCurrent()?.m_cmd is { } front)
        {
            if (ActionCmdEx.GetId(front) == EActionCmdId.SceneJump) return false;
            if (ActionCmdEx.GetId(front) == EActionCmdId.UseSkill)
            {
                if (!IsInState(EntityState.UseSkill | EntityState.MoveWithSkill)) return false;
                var skill = front.CreateReader()?.Read<uint>() ?? 0;
                if (IsInState(EntityState.UseSkill) && _life.Skill is { } running)
                {
                    if (running.IsChanged) return GivesWay(skill, running.SkillID);
                    if (!running.CanMove()) return false;
                }
                if (skillComponent?.GetSkillProto(skill, 1)?.m_canMove is not { Count: > 0 } canMove || canMove[0] == 0)
                    return false;
            }
        }
        return !HasSoftControl(ESoftControlType.NoMove);
    }

    // What was touched during a skill is cast before the walk goes on. Between two blows the walk comes first, so that a fighter isn't nailed
    // to the spot while the attack button is held.
    private bool GivesWay(uint ordered, uint running) =>
        ordered == running || skillComponent is { } skills && skills.IsBaseSkillId(ordered) && skills.IsBaseSkillId(running);

    /// <summary>Makes a running move read its path again.</summary>
    public void RefreshMove(bool flag)
    {
        if (IsInState(EntityState.Move | EntityState.MoveWithSkill)) m_stateAutomat!.currentState!.Refresh(flag);
    }

    /// <summary>Restarts the animation of the idle or walking state.</summary>
    public void RefreshMoveAndIdle(bool flag)
    {
        if (IsInState(EntityState.Move | EntityState.Idle)) m_stateAutomat!.currentState!.Refresh(flag);
    }

    public override void SetPosition(Vector3 position, bool checkState)
    {
        base.SetPosition(position, true);
        CheakRechWayPoint(position);
        GameSig.Scene.emit_CharacterMove(this);
    }

    protected void CheakRechWayPoint(Vector3 pos)
    {
        if (_listeners.ReachWayPoint == null || IsDead()) return;
        var scene = GameSceneManager.Instance;
        var nearest = IsMonster() ? scene.FindMonsterNearestWayPoint(pos) : scene.FindNearestWayPoint(pos);
        if (nearest != null && GetDistance2d(nearest.pos) < WayPointRadius)
            Listeners.Tell(_listeners.ReachWayPoint, nearest.index, static (l, index) => l(index));
    }

    /// <summary>Applies a new speed to the animation of a walking character.</summary>
    protected internal virtual void OnBaseSpeedChanged()
    {
        if (IsOnMount() || !IsInState(EntityState.Move | EntityState.MoveWithSkill)) return;
        animation?.SetSpeed(_life.BaseSpeed, false);
        (m_stateAutomat!.currentState as SA_Move)?.PlayMoveAnimation();
    }

    /// <summary>How many frames a walk may stay blocked.</summary>
    public int GetMaxMovingBlockFrame() => IsLocal() ? Max_BlockFrame : Max_Remoter_BlockFrame;

    /// <summary>Moves a local character that is stuck to the end of its step.</summary>
    public void FixMovingBlockError(Vector2 start, Vector2 end)
    {
        if (!IsLocal()) return;
        RayCastToGroundXOZ(end);
        SetDirection2d(end - start);
    }

    public virtual void PreHandleMoveInfo(Vector2 startPosition) { }

    /// <summary>Called before a path from the server is followed; true when the character takes another path instead.</summary>
    public virtual bool OnStartMoveInfo(Vector2 targetPosition) => false;

    public virtual void EnableMoveEffect(bool enable, PathGirdData.Flag gridFlag) { }
}
