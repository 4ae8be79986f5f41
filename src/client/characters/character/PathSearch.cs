/*
 * Turns a start and a goal into a list of points to walk, using the navigator's rays, grid cells
 * and path search. Find picks a reachable end point, then Direct builds a straight line or Planned
 * asks the navigator for a route. Both cut the path where it meets the target circle, which stays
 * centred on the requested goal even when the end point was moved. The struct keeps no state
 * between calls, and the caller owns the returned list.
 */
using Common;
using Mirad.Maths;
using ZuzOzidi;

namespace VeRazov;

/// <summary>
/// Finds a character's path to a point. A point in a blocked area is first moved to free ground:
/// towards the character, otherwise towards the far side; otherwise the character only steps aside.
/// </summary>
internal readonly struct PathSearch(Navigator navigator, bool checkDynamicBlock)
{
    /// <summary>
    /// Compared with squared lengths, so it stands for a distance of about 0.003.
    /// </summary>
    private const float Zero = 1e-5f;
    private const float SidewaysCells = 3;

    /// <returns>A list from the pool of paths; null when there is no path.</returns>
    public List<Vector2>? Find(Vector2 start, Vector2 goal, float targetRadius)
    {
        var center = goal;
        // The sum is NaN or infinite as soon as one coordinate is, so one test covers both.
        if (!float.IsFinite(goal.x + goal.y)) return null;
        if (!IsBlocked(goal)) return Go(start, goal, center, targetRadius);

        // Nothing is free beyond the map, and a search that begins far away would take very long.
        goal = start + Vector2.ClampLength(goal - start, navigator.Get2DSize().Length);
        var hit = Vector2.Zero;
        var startFree = !IsBlocked(start);
        if (!startFree || !navigator.Raycast2d(start, goal, out hit, checkDynamicBlock))
            return Go(start, goal, center, targetRadius);
        if ((hit - start).LengthSquared > Zero)
        {
            var before = StepToward(hit, start);
            // A point in the character's own cell would bring it no nearer, so the next fallback
            // is tried instead.
            if (!SameCell(before, start)) return Direct(start, before, center, targetRadius);
        }

        if (!navigator.RaycastToFreeGround(goal, start, out hit, checkDynamicBlock) || (hit - goal).LengthSquared <= Zero)
            return Go(start, goal, center, targetRadius);
        // Continues past the hit, away from the goal, by at most half a cell: with cells of 1,
        // goal (10, 0) and hit (8, 0) give (7.5, 0).
        var beyond = hit + (hit - goal).Normalized * Math.Min((hit - goal).Length, navigator.cellSize / 2);
        if (!SameCell(beyond, start)) return Planned(start, beyond, center, targetRadius);

        return Sideways(start, goal);
    }

    private List<Vector2>? Go(Vector2 start, Vector2 goal, Vector2 center, float radius) =>
        navigator.CanGoDirect(start, goal, checkDynamicBlock) ? Direct(start, goal, center, radius) : Planned(start, goal, center, radius);

    private static List<Vector2>? Direct(Vector2 start, Vector2 end, Vector2 center, float radius)
    {
        if (radius > 0)
        {
            // A straight line that misses the circle gives no path, whereas Planned keeps a route
            // that misses it whole.
            if (!Meets(center, radius, start, end, out var edge)) return null;
            end = edge;
        }
        return TwoPoints(start, end);
    }

    private List<Vector2>? Planned(Vector2 start, Vector2 goal, Vector2 center, float radius)
    {
        var route = navigator.GetPath(start, goal, checkDynamicBlock);
        if (route == null) return null;
        if (route.Count < 2)
        {
            // The rejected list is still owned here, so it goes back to the pool.
            Path2dPool.sharedInstance.Free(ref route);
            return null;
        }
        for (var i = 1; radius > 0 && i < route.Count; i++)
        {
            if (!Meets(center, radius, route[i - 1], route[i], out var edge)) continue;
            route[i] = edge;
            // Dropping the rest also ends the loop: a cut at index 2 of 5 points removes 2 and
            // leaves 3, so the next index is out of range.
            route.RemoveRange(i + 1, route.Count - i - 1);
        }
        return route;
    }

    private List<Vector2>? Sideways(Vector2 start, Vector2 goal)
    {
        var way = goal - start;
        if (way.LengthSquared <= Zero) return null;
        way = way.Normalized;
        // The direction turned by 90 degrees: for way (1, 0) and cells of 0.5 the step is (0,
        // 1.5). The opposite side is tried second.
        var step = new Vector2(-way.y, way.x) * (navigator.cellSize * SidewaysCells);
        if (!navigator.Raycast2d(start, start + step, out _, checkDynamicBlock)) return TwoPoints(start, start + step);
        if (!navigator.Raycast2d(start, start - step, out _, checkDynamicBlock)) return TwoPoints(start, start - step);
        return null;
    }

    private static List<Vector2> TwoPoints(Vector2 start, Vector2 end)
    {
        var path = Path2dPool.sharedInstance.Allocate(2)!;
        path.Add(start);
        path.Add(end);
        return path;
    }

    // Half a cell, so that the path ends clear of the wall.
    private Vector2 StepToward(Vector2 from, Vector2 to)
    {
        var way = to - from;
        // The minimum keeps a short way from overshooting its target.
        return from + way.Normalized * Math.Min(way.Length, navigator.cellSize / 2);
    }

    private bool IsBlocked(Vector2 point) => navigator.IsBlocked(point.x, point.y, checkDynamicBlock);

    private bool SameCell(Vector2 a, Vector2 b) => navigator.GetCellIndex(a.x, a.y) == navigator.GetCellIndex(b.x, b.y);

    private static bool Meets(Vector2 center, float radius, Vector2 from, Vector2 to, out Vector2 edge)
    {
        var hits = Math2d.Intersect_LineSegment_Circle(new Math2d.Circle(center, radius), new Math2d.LineSegment(from, to));
        var meets = hits is { Length: > 0 };
        edge = meets ? hits![0] : default;
        return meets;
    }
}
