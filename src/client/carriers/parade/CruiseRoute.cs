using Mirad;

namespace VeRazov;

/// <summary>The way of a parade over one map. Places on it are metres from its first way point, along straight lines.</summary>
public sealed class CruiseRoute
{
    private const float CornerDistance = 3;

    private static readonly Vector3 s_outOfSight = new(-1000, -1000, -1000);

    private readonly List<Vector3> _points;
    private readonly List<float> m_allWaypointsDistance = [0];
    private readonly Dictionary<float, CCruiseCurvesData> m_curvesDatas = [];

    public CruiseRoute(List<Vector3> points)
    {
        _points = points;
        for (int i = 1; i < points.Count; i++) m_allWaypointsDistance.Add(m_allWaypointsDistance[^1] + Vector3.Distance(points[i - 1], points[i]));
    }

    public IReadOnlyList<Vector3> Points => _points;

    /// <summary>How far along the route each way point lies.</summary>
    public IReadOnlyList<float> Distances => m_allWaypointsDistance;

    /// <summary>The curve so many metres to the right of the route.</summary>
    public CCruiseCurvesData CurveAt(float horizontalOffset) => m_curvesDatas.GetValueOrDefault(horizontalOffset)
        ?? (m_curvesDatas[horizontalOffset] = CarrierUtils.CreateMoveCurveData(_points, horizontalOffset, CornerDistance));

    /// <summary>How far somebody has come who is heading for a way point; one that the route doesn't have is guessed.</summary>
    public float DistanceOf(Vector3 position, int target)
    {
        if (target < 0 || target >= _points.Count) target = NextFrom(position);
        int passed = Math.Max(target - 1, 0);
        return m_allWaypointsDistance[passed] + Vector3.Distance(_points[passed], position);
    }

    /// <summary>Puts a car on the route, facing along it. Before the start it is out of sight, and beyond the end it stays where it is.</summary>
    public void Place(Character car, float distance, float horizontalOffset)
    {
        if (distance < 0)
        {
            car.SetPosition(s_outOfSight, true);
            return;
        }
        int next = 1;
        while (next < _points.Count && m_allWaypointsDistance[next] <= distance) next++;
        if (next == _points.Count) return;
        var (from, to) = (_points[next - 1], _points[next]);
        car.ResetDirection((to - from).Normalized);
        car.RayCastToGround(Vector3.MoveTowards(to, from, m_allWaypointsDistance[next] - distance) + CarrierUtils.RightOf(from, to) * horizontalOffset);
    }

    private int NextFrom(Vector3 position)
    {
        int nearest = _points.IndexOf(_points.MinBy(point => (point - position).LengthSquared));
        bool hasPassedIt = nearest + 1 < _points.Count && Vector3.Dot(_points[nearest] - position, _points[nearest + 1] - position) < 0;
        return hasPassedIt ? nearest + 1 : nearest;
    }
}
