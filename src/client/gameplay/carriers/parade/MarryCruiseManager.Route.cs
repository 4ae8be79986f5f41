using VeRazov;

namespace Mirad;

// A parade's route on one map. Positions are in metres from the first way point, along straight lines.
public sealed partial class MarryCruiseManager
{
    private const float CornerDistance = 3;
    private static readonly Vector3 s_outOfSight = new(-1000, -1000, -1000);

    private sealed partial class OfMap
    {
        /// <summary>Empty between stages, and on a map that lacks one of the way points; the carts don't move then.</summary>
        public readonly List<Vector3> Points = [];
        public readonly List<float> Distances = [];
        public readonly Dictionary<float, CCruiseCurvesData> Curves = [];
    }

    /// <summary>The distance of each way point along the route.</summary>
    public IReadOnlyList<float> GetAllWaypointDistance() => _map.Distances;

    /// <summary>The route's curve, shifted to the right by this many metres.</summary>
    public CCruiseCurvesData? GenerateCruiseMoveCurvesData(float horizontalOffset)
    {
        if (_map.Points.Count == 0) return null;
        return _map.Curves.GetValueOrDefault(horizontalOffset)
            ?? (_map.Curves[horizontalOffset] = CarrierUtils.CreateMoveCurveData(_map.Points, horizontalOffset, CornerDistance));
    }

    /// <summary>How far a car has come. The first one is measured from its position; a cart's distance is relative to that.</summary>
    public float CalCuriseDistance(ICruiseInterface c, bool useCalNearestWaypoint)
    {
        if (c is not HeadWeddingCar head) return GetCurrentDistance(c.GetFollowDistance());
        if (_map.Points.Count == 0) return 0;
        var target = head.targetWaypointIndex;
        if (useCalNearestWaypoint || target < 0 || target >= _map.Points.Count)
            target = NextWaypointFrom(head.position);
        var passed = Math.Max(target - 1, 0);
        return _map.Distances[passed] + Vector3.Distance(_map.Points[passed], head.position);
    }

    /// <summary>Places a car on the route, facing along it. Before the start it is hidden, and beyond the end it isn't moved.</summary>
    public void SetPosition(Character c, float curDistance, float horizontalOffset)
    {
        if (_map.Points.Count == 0) return;
        if (curDistance < 0)
        {
            c.SetPosition(s_outOfSight, true);
            return;
        }
        var next = 1;
        while (next < _map.Points.Count && _map.Distances[next] <= curDistance) next++;
        if (next == _map.Points.Count) return;
        var (from, to) = (_map.Points[next - 1], _map.Points[next]);
        var onRoute = Vector3.MoveTowards(to, from, _map.Distances[next] - curDistance);
        c.ResetDirection((to - from).Normalized);
        c.RayCastToGround(onRoute + CarrierUtils.RightOf(from, to) * horizontalOffset);
    }

    private void LayRoute()
    {
        ClearRoute();
        if (Scene.FindRoute(_map.PointIDs) is not { Count: > 1 } points) return;
        _map.Points.AddRange(points);
        _map.Distances.Add(0);
        for (var i = 1; i < points.Count; i++)
            _map.Distances.Add(_map.Distances[^1] + Vector3.Distance(points[i - 1], points[i]));
    }

    private void ClearRoute()
    {
        _map.Points.Clear();
        _map.Distances.Clear();
        _map.Curves.Clear();
    }

    private int NextWaypointFrom(Vector3 position)
    {
        var points = _map.Points;
        var nearest = points.IndexOf(points.MinBy(point => (point - position).LengthSquared));
        var hasPassedIt = nearest + 1 < points.Count && Vector3.Dot(points[nearest] - position, points[nearest + 1] - position) < 0;
        return hasPassedIt ? nearest + 1 : nearest;
    }
}
