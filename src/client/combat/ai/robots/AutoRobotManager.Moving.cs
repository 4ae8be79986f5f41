/*
 * Sends robots from crowded areas to other points and follows them until they arrive. ThinOut
 * picks who leaves, Send reserves the new point and puts the robot in Leaving with a delay, and
 * StartNext moves one whose delay is over to Moving. MoveRobots then waits, searches a path again
 * or calls Arrive, which puts the robot among those standing in its new area, where it can be
 * picked again.
 */
using ZuzOzidi;

namespace Mirad;

// A robot stands in its area, waits to set off, or walks.
public sealed partial class AutoRobotManager
{
    /// <summary>After walking for this many seconds, a robot is given its destination again.</summary>
    public const float ReMoveTargetPositionInternal = 300;
    /// <summary>
    /// ArrivedSquared is a squared distance: 0.3 means about 0.55 away.
    /// </summary>
    private const float ArrivedSquared = 0.3f, StartSeconds = 1;
    private const int PathTries = 10;

    public void Update(float dt)
    {
        if (_map.Used == 0) return;
        if (_map.Row?.MoveType == MoveType_Random) RobotRandomMove(dt);
        else if (Circles) RobotQueueMove(dt);
    }

    private void RobotRandomMove(float dt) => MoveRobots(dt, IsBusyStrolling);

    private void RobotQueueMove(float dt) => MoveRobots(dt, IsBusyCircling);

    private void MoveRobots(float dt, Func<PointInfo, float, bool> isBusy)
    {
        for (var area = 0; area < MaxAreaPointNum; area++) ThinOut(area);
        StartNext(dt);
        // Backwards, because SetOff and Arrive may remove the robot from the list.
        for (var i = _map.Moving.Count - 1; i >= 0; i--)
        {
            var info = _map.Moving[i];
            if (isBusy(info, dt)) continue;
            if (info.robotPlayer.GetSqrDistance2d(placeInfos[info.pointId]) > ArrivedSquared) SetOff(info);
            else Arrive(info);
        }
    }

    private void ThinOut(int index)
    {
        var standing = _map.Areas[index].areaUsedPoints;
        var (share, leaving) = (GetLimitNumRange(index), GetMoveNumRange(index));
        // A range of 10 to 20 that draws 15, with 60 robots, gives 15 * 60 / 100 = 9, so the area
        // thins out once ten stand there.
        var limit = (int)(Dice.Range((float)share.Least, share.Most) * _map.Used / 100);
        if (limit >= standing.Count) return;
        for (var left = Math.Min(standing.Count, Dice.Range(leaving.Least, leaving.Most + 1)); left > 0; left--)
        {
            var info = standing[Dice.Range(0, standing.Count)];
            if (info.robotPlayer.IsEntityState((uint)EntityState.Idle)) Send(info, Destination(index));
        }
    }

    private int Destination(int area) =>
        Circles ? (area + 1) % MaxAreaPointNum : IsToHideArea(area) ? HideArea : GetMaxVacantAreaIndex(area, false);

    /// <summary>The chance grows each time a robot stays in sight.</summary>
    public bool IsToHideArea(int currentArea)
    {
        if (IsHideArea(currentArea)) return false;
        var hides = Dice.Value < _map.LeaveRate;
        // With a base and a step of 0.1 the chance goes 0.1, 0.2, 0.3 until a robot hides, then
        // back to 0.1.
        _map.LeaveRate = hides ? RobotLeaveBaseRate : _map.LeaveRate + RobotLeaveUpRate;
        return hides;
    }

    /// <summary>The area with the most free points; -1 on a map without areas.</summary>
    public int GetMaxVacantAreaIndex(int excludedIndex, bool containHideArea)
    {
        (var best, var most) = (-1, -1);
        for (var area = 0; area < _map.Areas.Length; area++)
        {
            // Starting at -1 lets an area win even when all are full; Send then finds no point and
            // the robot stays. Of equals the first is taken.
            var free = _map.Areas[area].areaAvailablePoints.Count;
            if (area != excludedIndex && (containHideArea || !IsHideArea(area)) && free > most)
                (best, most) = (area, free);
        }
        return best;
    }

    private void Send(PointInfo info, int destination)
    {
        // Taken before anything changes, so two robots can't head for one point, and a full area
        // leaves the robot where it is.
        if (TakeFreePoint(destination) is not { } point) return;
        var from = info.areaIndex;
        _map.Areas[from].areaUsedPoints.Remove(info);
        // Must run before pointId changes below, since it puts the robot on its old point.
        if (RestsIn(from)) EnableRobotPlayer(info);
        (info.Left, info.areaIndex, info.pointId) = ((from, info.pointId), destination, point);
        // The tour starts again at the first area, and the robot doesn't walk back there.
        if (Circles && IsHideArea(from))
        {
            FreeLastPoint(info);
            PutOnPoint(info);
            Stay(info);
            return;
        }
        // areaIndex is already the destination; GetStartMovingDelayTime needs the area being left.
        info.robotPlayer.CurrentAreaIndex = from;
        info.time = GetStartMovingDelayTime(from);
        _map.Leaving.Add(info);
    }

    private void EnableRobotPlayer(PointInfo info)
    {
        info.robotPlayer.EnableAction(true);
        PutOnPoint(info);
        info.robotPlayer.PlayDefaultAnimation(false);
    }

    /// <summary>Delays the start, so that the robots leaving an area set off one after another.</summary>
    public float GetStartMovingDelayTime(int areaIndex)
    {
        float last = 0;
        foreach (var info in _map.Leaving)
            if (info.robotPlayer.CurrentAreaIndex == areaIndex) last = Math.Max(last, info.time);
        var more = _map.Row!.MoveUpValue is [var least, var most, ..] ? Dice.Range(least, most) : 0;
        // With MoveBaseValue 2 and draws of 3 and 4, the first robot waits 5 seconds and one added
        // right after it 5 + 4 = 9.
        return (last > 0 ? last : _map.Row.MoveBaseValue) + more;
    }

    // Starts one robot a frame, since each needs a path search.
    private void StartNext(float dt)
    {
        foreach (var info in _map.Leaving)
        {
            info.time -= dt;
            if (info.time >= 0) continue;
            // Changing the list inside the loop works only because the method returns right after.
            // Robots further back aren't counted down in this frame.
            _map.Leaving.Remove(info);
            _map.Moving.Add(info);
            // Only now can another robot take the old point.
            FreeLastPoint(info);
            SetOff(info);
            return;
        }
    }

    private void SetOff(PointInfo info)
    {
        // IsBusyStrolling counts this down, IsBusyCircling counts it up.
        info.time = Circles ? 0 : StartSeconds;
        if (info.robotPlayer.FindTargetPos(placeInfos[info.pointId].ToVector2(), PathTries)) return;
        // Gives up: searching again each frame would be slow and would fail again.
        _map.Moving.Remove(info);
        if (Circles) Log.Error("演员无法移动"); // "The actor can't move"
        else Stay(info);
    }

    private static bool IsBusyStrolling(PointInfo info, float dt)
    {
        info.time -= dt;
        return info.time > 0 || info.robotPlayer.IsMoveState();
    }

    private static bool IsBusyCircling(PointInfo info, float dt)
    {
        var robot = info.robotPlayer;
        if (robot.IsJumpState()) return true;
        // A robot that stands still and doesn't jump has arrived or needs a new path; MoveRobots
        // tells which by the distance.
        if (!robot.IsMoveState()) return robot.TryJump();
        info.time += dt;
        return info.time <= ReMoveTargetPositionInternal;
    }

    private void Arrive(PointInfo info)
    {
        _map.Moving.Remove(info);
        // A robot that rests here is switched off where it stopped; EnableRobotPlayer puts it on
        // its point when it leaves.
        if (RestsIn(info.areaIndex)) info.robotPlayer.EnableAction(false);
        else PutOnPoint(info);
        Stay(info);
    }
}
