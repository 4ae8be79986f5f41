using VeRazov;

namespace Mirad;

// A parade's route on one map. Positions are in metres from the first way point, along straight lines.
public sealed partial class MarryCruiseManager
{
    private const float CornerDistance = 3;
    private static readonly Vector3 s_outOfSight = new(-1000, -1000, -1000);

    /// <summary>Empty between stages, and on a map that lacks one of the way points; the carts don't move then.</summary>
    private readonly List<Vector3> m_cruiseWaypoints = [];

    private readonly List<float> m_allWaypointsDistance = [];
    private readonly Dictionary<float, CCruiseCurvesData> m_curvesDatas = [];

    /// <summary>The distance of each way point along the route.</summary>
    public IReadOnlyList<float> GetAllWaypointDistance() => m_allWaypointsDistance;

    /// <summary>The route's curve, shifted to the right by this many metres.</summary>
    public CCruiseCurvesData? GenerateCruiseMoveCurvesData(float horizontalOffset)
    {
        if (m_cruiseWaypoints.Count == 0) return null;
        return m_curvesDatas.GetValueOrDefault(horizontalOffset)
            ?? (m_curvesDatas[horizontalOffset] = CarrierUtils.CreateMoveCurveData(m_cruiseWaypoints, horizontalOffset, CornerDistance));
    }

    /// <summary>How far a car has come. The first one is measured from its position; a cart's distance is relative to that.</summary>
    public float CalCuriseDistance(ICruiseInterface c, bool useCalNearestWaypoint)
    {
        if (c is not HeadWeddingCar head) return GetCurrentDistance(c.GetFollowDistance());
        if (m_cruiseWaypoints.Count == 0) return 0;
        int target = head.targetWaypointIndex;
        if (useCalNearestWaypoint || target < 0 || target >= m_cruiseWaypoints.Count)
            target = NextWaypointFrom(head.position);
        int passed = Math.Max(target - 1, 0);
        return m_allWaypointsDistance[passed] + Vector3.Distance(m_cruiseWaypoints[passed], head.position);
    }

    /// <summary>Places a car on the route, facing along it. Before the start it is hidden, and beyond the end it isn't moved.</summary>
    public void SetPosition(Character c, float curDistance, float horizontalOffset)
    {
        if (m_cruiseWaypoints.Count == 0) return;
        if (curDistance < 0)
        {
            c.SetPosition(s_outOfSight, true);
            return;
        }
        int next = 1;
        while (next < m_cruiseWaypoints.Count && m_allWaypointsDistance[next] <= curDistance) next++;
        if (next == m_cruiseWaypoints.Count) return;
        var (from, to) = (m_cruiseWaypoints[next - 1], m_cruiseWaypoints[next]);
        var onRoute = Vector3.MoveTowards(to, from, m_allWaypointsDistance[next] - curDistance);
        c.ResetDirection((to - from).Normalized);
        c.RayCastToGround(onRoute + CarrierUtils.RightOf(from, to) * horizontalOffset);
    }

    private void LayRoute()
    {
        ClearRoute();
        if (Scene.FindRoute(m_currentCruiseWaypointIDs) is not { Count: > 1 } points) return;
        m_cruiseWaypoints.AddRange(points);
        m_allWaypointsDistance.Add(0);
        for (int i = 1; i < points.Count; i++)
            m_allWaypointsDistance.Add(m_allWaypointsDistance[^1] + Vector3.Distance(points[i - 1], points[i]));
    }

    private void ClearRoute()
    {
        m_cruiseWaypoints.Clear();
        m_allWaypointsDistance.Clear();
        m_curvesDatas.Clear();
    }

    private int NextWaypointFrom(Vector3 position)
    {
        var points = m_cruiseWaypoints;
        int nearest = points.IndexOf(points.MinBy(point => (point - position).LengthSquared));
        bool hasPassedIt = nearest + 1 < points.Count && Vector3.Dot(points[nearest] - position, points[nearest + 1] - position) < 0;
        return hasPassedIt ? nearest + 1 : nearest;
    }
}
