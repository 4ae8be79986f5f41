using MapElement;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

// Leads the player to a point, through doors and over jump pads if needed. If the player is stopped on the way, a new path is searched.
public sealed partial class LocalPlayerAI
{
    private const int TriedPoints = 3;
    private const int DoorWithin = 3;
    private const float MountPause = 0.5f, LookPause = 1;

    // The destination of the walk, and the jump pad on the way there.
    private Vector2 m_resultPos, m_targetPos;
    private Action? m_callBack;
    private bool m_isStartUpdate;
    private List<Vector2>? m_pathList;
    private DateTime m_requestOnMountTime;
    private float _nextLook;
    // Where the present search has looked for a way to. Doors may lead to each other.
    private readonly HashSet<Vector2> _tried = [];
    // The collection point that the automatic battle walks to; 0 for none.
    private ulong _find;

    /// <param name="callback">Called once when the walk ends, whether or not it succeeded.</param>
    /// <returns>False when there is no path.</returns>
    public bool SetMoveTarget(Vector2 target, Action? callback)
    {
        ClearOperationTime();
        (m_callBack, m_isOperation, m_resultPos, _find) = (callback, true, target, 0);
        if (FindWay()) return m_isStartUpdate = true;
        // Cancels a walk to an earlier destination.
        ClearMoveTarget();
        return false;
    }

    private void ActionCallBack()
    {
        var callback = m_callBack;
        m_callBack = null;
        callback?.Invoke();
    }

    public void ClearMoveTarget()
    {
        (m_pathList, m_targetPos, m_resultPos, m_isStartUpdate) = (null, Vector2.Zero, Vector2.Zero, false);
        // Otherwise the automatic battle would wait for ever. Somebody who has just taken control keeps it.
        if (m_operactionTime == 0) m_isOperation = false;
        ActionCallBack();
        BattleUIManager.Instance.ClearMapPoint();
    }

    /// <summary>The destination of the current walk; null without one.</summary>
    internal Vector2? Goal => m_isStartUpdate ? m_resultPos : null;

    /// <summary>The player is going through a door.</summary>
    public void StartTeleport() => m_isStartUpdate = false;

    /// <summary>The player has come through the door, or was taken elsewhere, and continues from there.</summary>
    public void TeleportSuccess()
    {
        if (m_resultPos == Vector2.Zero) return;
        Owner.actionCmdController?.StopAction();
        m_isStartUpdate = true;
    }

    public override void NormalUpdate(float dt)
    {
        if (Scene.IsCombatWait) return;
        if (Owner.IsMoveState())
        {
            if (m_pathList == null) return;
            BattleUIManager.Instance.UpdateWorldMap(m_pathList);
            OnMount(m_resultPos);
        }
        else if (m_isStartUpdate && !Owner.IsJumpState() && !Owner.IsUseSkilling())
        {
            CheckDistance();
        }
    }

    private void CheckDistance()
    {
        if (Vector2.Distance(Owner.position2d, m_resultPos) <= Near)
        {
            Owner.actionCmdController?.StopAction();
        }
        else
        {
            if (Clock.Time < _nextLook || FindWay()) return;
            // A barrier has closed the way and may open again. Neither a fight nor a player without control pad waits for that.
            _nextLook = Clock.Time + LookPause;
            if (!Run && !Player.IsLed) return;
            LeaveAlone(_find, ThingPause);
        }
        ClearMoveTarget();
    }

    private bool FindWay()
    {
        _tried.Clear();
        return FindTargetPos(m_resultPos);
    }

    private bool FindTargetPos(Vector2 position)
    {
        if (Scene.navigator is not { } navigator || !_tried.Add(position)) return false;
        if (navigator.IsBlocked(position.x, position.y, true)) return FindPointBeside(position);
        Owner.SearchPath(position.GetTerrainPosition(), 0, true, out var path);
        var direct = CheckPosList(path);
        if (direct) MoveTo(path!);
        if (path != null) Path2dPool.sharedInstance.Free(ref path);
        return direct || FindTeleport(position) || FindJumpTrigger(position) && FindTargetPos(m_targetPos);
    }

    private void MoveTo(List<Vector2> path)
    {
        (m_pathList ??= []).Clear();
        m_pathList.AddRange(path);
        CreateMoveAction(path);
    }

    // The destination is blocked: tries points of the map's route nearby instead.
    private bool FindPointBeside(Vector2 position)
    {
        foreach (var point in PointsBeside(position, TriedPoints))
        {
            if (!FindTargetPos(point)) continue;
            m_resultPos = point;
            return true;
        }
        return false;
    }

    /// <summary>Moves the destination to the nearer of the two closest points of the map's route.</summary>
    public bool GetFinalPosition(ref Vector2 pos)
    {
        if (PointsBeside(pos, 2) is not [var nearer, ..]) return false;
        m_resultPos = pos = nearer;
        return true;
    }

    /// <summary>The points of the map's route closest to a position, the one nearest to the player first. A single point isn't a route.</summary>
    private List<Vector2> PointsBeside(Vector2 position, int most)
    {
        if (Scene.FindNearestWayPointsDoNotStart(position.GetTerrainPosition()) is not { } nodes) return [];
        List<Vector2> points = nodes.Count < 2 ? [] : [.. nodes.Take(most).Select(node => node.pos.ToVector2())];
        ListPool<WayPointNode>.Release(nodes);
        if (points.Count == 0) return points;
        var first = points.MinBy(point => Vector2.Distance(Owner.position2d, point));
        points.Remove(first);
        points.Insert(0, first);
        return points;
    }

    private bool FindTeleport(Vector2 position)
    {
        var doors = Scene.transferDoor.OfType<TransferDoor>().Where(door => Dungeon_TeleportData.Get(door.GetTransferIndex())?.Type == DoorWithin);
        // In a manor, every door leads to all others.
        if (Scene.currentMapAI == EMapAI.Manor)
            return doors.MinBy(door => Owner.GetSqrDistance2d(door.position)) is { } nearest && FindTargetPos(nearest.position2d);
        foreach (var door in doors.ToList())
            if (!_tried.Contains(door.position2d) && Dungeon_TeleportData.Get(door.GetTransferIndex())?.TeleportPosition is [var x, var z, ..]
                && Leads(new Vector2(x, z), position) && FindTargetPos(door.position2d)) return true;
        return false;
    }

    /// <summary>Looks for a jump pad that leads, directly or over further pads, to where the player can continue on foot.</summary>
    private bool FindJumpTrigger(Vector2 position)
    {
        var pads = Scene.MapObjects.OfType<JumpTrigger>().ToList();
        if (Nearest(pads.Where(pad => Leads(pad.m_targetPosition.ToVector2(), position))) is not { } last) return false;
        m_targetPos = (Nearest(pads.Where(pad => pad.m_nextTriggerID == last.m_id)) ?? last).Transform.Position.ToVector2();
        return true;

        JumpTrigger? Nearest(IEnumerable<JumpTrigger> some) => some.MinBy(pad => Vector3.Distance(pad.Transform.Position, Owner.position));
    }

    private static bool Leads(Vector2 from, Vector2 to)
    {
        var path = Scene.navigator!.GetPath(from, to, true);
        var leads = CheckPosList(path);
        if (path != null) Path2dPool.sharedInstance.Free(ref path);
        return leads;
    }

    // Mounts for long distances.
    private void OnMount(Vector2 target)
    {
        if (Owner.IsDead() || Owner.IsBattleState || Owner.TransformID != 0 || Owner.IsOnMount()) return;
        if (SinglePanelManger.Instance.inputControlPanel.OrNull()?.IsMountButtonActive() != true) return;
        var farther = globalSetupData.Get("BattleMountDistance")?.Param ?? 0;
        if (farther < 1 || Vector2.Distance(Owner.position2d, target) <= farther) return;
        if (Scene.isLocalMode)
        {
            Player.SyncMountState(1);
        }
        else if (WallClock.SecondsSince(m_requestOnMountTime) > MountPause)
        {
            NetSender.Instance.SendMountChangeStatus(true);
            m_requestOnMountTime = WallClock.Now;
        }
    }
}
