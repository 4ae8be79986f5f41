using Mirad.Maths;

namespace ZuzOzidi;

public sealed partial class Navigator
{
    // How much longer a path over waypoints may be than one over the cells. They are the roads of a map, and people keep to those.
    private const float MaxDetour = 2;

    // Limits the duration of a search, which a frame has to bear. Larger mazes need waypoints.
    private const int MaxCells = 10_000, MaxCellsWithoutWayPoints = 30_000;

    /// <summary>The path between two points, including both; null if there is none.</summary>
    public List<Vector2>? GetPath(Vector2 start, Vector2 end, bool checkDynamic)
    {
        var path = GetPathOverWayPoints(start, end, checkDynamic);
        var maxLength = path is null ? float.PositiveInfinity : Length(path) / MaxDetour;
        if (Vector2.Distance(start, end) >= maxLength || GetPathOverCells(start, end, maxLength, checkDynamic) is not { } shorter) return path;
        Path2dPool.sharedInstance.Free(ref path);
        return shorter;
    }

    private List<Vector2>? GetPathOverWayPoints(Vector2 start, Vector2 end, bool checkDynamic)
    {
        // A map may have only points on which players arrive, without links between them.
        if (m_wayPointPlanner is null) return null;
        int from = m_wayPointWorld!.GetNearestIndexBypos(start, true), to = m_wayPointWorld.GetNearestIndexBypos(end, true);
        if (from == -1 || to == -1) return null;
        m_pathPoints2d.Clear();
        m_pathPoints2d.Add(start);
        if (GetWayPointPath(from, to, m_pathPoints2d, checkDynamic)) return null;
        var path = SmoothPath(m_pathPoints2d, end, checkDynamic);
        if (path?.Count < 2) Path2dPool.sharedInstance.Free(ref path);
        return path;
    }

    private static float Length(List<Vector2> path)
    {
        var length = 0f;
        for (var i = 1; i < path.Count; i++) length += Vector2.Distance(path[i - 1], path[i]);
        return length;
    }

    /// <summary>Null if there is none within the maximum length.</summary>
    private List<Vector2>? GetPathOverCells(Vector2 start, Vector2 end, float maxLength, bool checkDynamic)
    {
        if (m_cellGraph is not { } cells || m_cellPlanner is not { } planner) return null;
        int from = cells.GetCellIndex(start), to = cells.GetCellIndex(end);
        cells.CheckDynamic = checkDynamic;
        if (from == -1 || to == -1 || !cells.IsReachable(from, to)) return null;
        planner.StartANewPlan(from, to);
        planner.Update(float.IsPositiveInfinity(maxLength) ? MaxCellsWithoutWayPoints : MaxCells);
        if (!planner.HasPlanSucceeded()) return null;
        m_pathPoints2d.Clear();
        m_pathPoints2d.Add(start);
        for (var i = planner.Solution.Count - 2; i > 0; i--)
            m_pathPoints2d.Add(Trevan.AStarPlanner.ToVector2_XOZ(cells.GetCellCenter(planner.Solution[i].Index)));
        m_pathPoints2d.Add(end);
        var path = SmoothPath(m_pathPoints2d, end, checkDynamic);
        if (path is not null && Length(path) > maxLength) Path2dPool.sharedInstance.Free(ref path);
        return path;
    }

    /// <summary>Appends the waypoints of the route. True if there is none.</summary>
    private bool GetWayPointPath(int startIndex, int endIndex, List<Vector2> points, bool checkDynamic)
    {
        var (graph, planner) = (m_wayPointWorld!, m_wayPointPlanner!);
        if (graph.IsNodeBlocked(startIndex, checkDynamic) || graph.IsNodeBlocked(endIndex, checkDynamic)) return true;
        graph.CheckDynamic = planner.CheckDynamic = checkDynamic;
        planner.StartANewPlan(startIndex, endIndex);
        while (!planner.HasPlanCompleted()) planner.Update(StepsAtOnce);
        if (!planner.HasPlanSucceeded()) return true;
        for (var i = planner.Solution.Count - 1; i >= 0; i--)
            points.Add(Trevan.AStarPlanner.ToVector2_XOZ(graph.GetPosByIndex(planner.Solution[i].Index)));
        return false;
    }

    /// <summary>Removes all points that a straight line can skip, and ends at <paramref name="end"/>.</summary>
    private List<Vector2>? SmoothPath(List<Vector2> points, Vector2 end, bool checkDynamic)
    {
        var path = Path2dPool.sharedInstance.Allocate(points.Count / 2);
        if (path is null || points.Count < 2) return path;
        path.Add(points[0]);
        for (var anchor = 0; anchor < points.Count - 1;)
        {
            var next = anchor + 1;
            while (next + 1 < points.Count && CanGoDirect(points[anchor], points[next + 1], checkDynamic)) next++;
            path.Add(points[next]);
            anchor = next;
        }

        if (Vector2.Distance(path[^1], end) <= SamePoint) return path;
        if (CanGoDirect(path[^2], end, true))
            path[^1] = end;
        else
            path.Add(end);
        return path;
    }
}
