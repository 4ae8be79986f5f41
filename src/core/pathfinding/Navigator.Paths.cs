using Mirad.Maths;

namespace ZuzOzidi;

public sealed partial class Navigator
{
    /// <summary>The way between two points, both included; null when there is none.</summary>
    public List<Vector2>? GetPath(Vector2 start, Vector2 end, bool checkDynamic)
    {
        if (m_wayPointWorld is not { } graph || m_wayPointPlanner is null) return null;
        int from = graph.GetNearestIndexBypos(start, true), to = graph.GetNearestIndexBypos(end, true);
        if (from == -1 || to == -1) return null;

        m_pathPoints2d.Clear();
        m_pathPoints2d.Add(start);
        if (GetWayPointPath(from, to, m_pathPoints2d, checkDynamic)) return null;
        var path = SmoothPath(m_pathPoints2d, end, checkDynamic);
        if (path?.Count < 2) Path2dPool.sharedInstance.Free(ref path);
        return path;
    }

    /// <summary>Adds the waypoints of the route to the points. True when there is no route.</summary>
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

    /// <summary>Leaves out every point that can be passed by in a straight line, and ends at <paramref name="end"/>.</summary>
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
