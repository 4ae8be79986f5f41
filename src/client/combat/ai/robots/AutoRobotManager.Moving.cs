using ZuzOzidi;

namespace Mirad;

// A robot stands in its area, waits to set off, or walks.
public sealed partial class AutoRobotManager
{
    /// <summary>After walking for this many seconds, a robot is given its destination again.</summary>
    public const float ReMoveTargetPositionInternal = 300;
    private const float ArrivedSquared = 0.3f, StartSeconds = 1;
    private const int PathTries = 10;

    public void Update(float dt)
    {
        if (m_totalUsedRobotNum == 0) return;
        if (m_data?.MoveType == MoveType_Random) RobotRandomMove(dt);
        else if (Circles) RobotQueueMove(dt);
    }

    private void RobotRandomMove(float dt) => MoveRobots(dt, IsBusyStrolling);

    private void RobotQueueMove(float dt) => MoveRobots(dt, IsBusyCircling);

    private void MoveRobots(float dt, Func<PointInfo, float, bool> isBusy)
    {
        for (int area = 0; area < MaxAreaPointNum; area++) ThinOut(area);
        StartNext(dt);
        for (int i = m_movingRobotInfo.Count - 1; i >= 0; i--)
        {
            var info = m_movingRobotInfo[i];
            if (isBusy(info, dt)) continue;
            if (info.robotPlayer.GetSqrDistance2d(placeInfos[info.pointId]) > ArrivedSquared) SetOff(info);
            else Arrive(info);
        }
    }

    private void ThinOut(int index)
    {
        var standing = m_areaPoints[index].areaUsedPoints;
        var (share, leaving) = (GetLimitNumRange(index), GetMoveNumRange(index));
        int limit = (int)(Dice.Range((float)share.Least, share.Most) * m_totalUsedRobotNum / 100);
        if (limit >= standing.Count) return;
        for (int left = Math.Min(standing.Count, Dice.Range(leaving.Least, leaving.Most + 1)); left > 0; left--)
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
        bool hides = Dice.Value < m_leaveRate;
        m_leaveRate = hides ? RobotLeaveBaseRate : m_leaveRate + RobotLeaveUpRate;
        return hides;
    }

    /// <summary>The area with the most free points; -1 on a map without areas.</summary>
    public int GetMaxVacantAreaIndex(int excludedIndex, bool containHideArea)
    {
        (int best, int most) = (-1, -1);
        for (int area = 0; area < m_areaPoints.Length; area++)
        {
            int free = m_areaPoints[area].areaAvailablePoints.Count;
            if (area != excludedIndex && (containHideArea || !IsHideArea(area)) && free > most)
                (best, most) = (area, free);
        }
        return best;
    }

    private void Send(PointInfo info, int destination)
    {
        if (TakeFreePoint(destination) is not { } point) return;
        int from = info.areaIndex;
        m_areaPoints[from].areaUsedPoints.Remove(info);
        m_areaPoints[from].areaAvailablePoints.Add(info.pointId);
        if (RestsIn(from)) EnableRobotPlayer(info);
        (info.areaIndex, info.pointId) = (destination, point);
        // The tour starts again at the first area, and the robot doesn't walk back there.
        if (Circles && IsHideArea(from))
        {
            PutOnPoint(info);
            Stay(info);
            return;
        }
        info.robotPlayer.CurrentAreaIndex = from;
        info.time = GetStartMovingDelayTime(from);
        m_toMovingRobotInfo.Add(info);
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
        foreach (var info in m_toMovingRobotInfo)
            if (info.robotPlayer.CurrentAreaIndex == areaIndex) last = Math.Max(last, info.time);
        float more = m_data!.MoveUpValue is [var least, var most, ..] ? Dice.Range(least, most) : 0;
        return (last > 0 ? last : m_data.MoveBaseValue) + more;
    }

    // Starts one robot a frame, since each needs a path search.
    private void StartNext(float dt)
    {
        foreach (var info in m_toMovingRobotInfo)
        {
            info.time -= dt;
            if (info.time >= 0) continue;
            m_toMovingRobotInfo.Remove(info);
            m_movingRobotInfo.Add(info);
            SetOff(info);
            return;
        }
    }

    private void SetOff(PointInfo info)
    {
        info.time = Circles ? 0 : StartSeconds;
        if (info.robotPlayer.FindTargetPos(placeInfos[info.pointId].ToVector2(), PathTries)) return;
        // Gives up: searching again each frame would be slow and would fail again.
        m_movingRobotInfo.Remove(info);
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
        if (!robot.IsMoveState()) return robot.TryJump();
        info.time += dt;
        return info.time <= ReMoveTargetPositionInternal;
    }

    private void Arrive(PointInfo info)
    {
        m_movingRobotInfo.Remove(info);
        if (RestsIn(info.areaIndex)) info.robotPlayer.EnableAction(false);
        else PutOnPoint(info);
        Stay(info);
    }
}
