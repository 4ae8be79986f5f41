/*
 * Interpolates a segment between two nodes with cubic Hermite weights. Both overloads fetch the
 * segment's ends and their outer neighbours, turn the neighbours into tangents and leave the
 * weighting to the base class.
 */
namespace Curves3D;

/// <summary>Passes through every node. Its third and fourth inputs are the tangents at the two ends of a segment.</summary>
public sealed class HermiteInterpolator() : CurvesInterpolator(
    [
        2, -3, 0, 1,
        -2, 3, 0, 0,
        1, -2, 1, 0,
        1, -1, 0, 0,
    ],
    [0, 1, -1, 2])
{
    public const float DefaultTension = 0.5f;

    public override Vector3 InterpolateVector(double t, int index, bool autoClose, IReadOnlyList<Vector3> points, int derivationOrder)
    {
        var (from, to, before, after) = GetNodeData(points, index, autoClose);
        var (leaving, arriving) = RecalcVectors(from, to, before, after, DefaultTension, DefaultTension);
        return InterpolateVector(t, from, to, leaving, arriving, derivationOrder);
    }

    public override Vector3 InterpolateVector(
        double t, int index, bool autoClose, IReadOnlyList<CurveNode> nodes, int derivationOrder, bool perNodeTension, float tension)
    {
        var (from, to, before, after) = GetNodeData(nodes, index, autoClose);
        var (first, second) = perNodeTension ? (from.tension, to.tension) : (tension, tension);
        var (leaving, arriving) = RecalcVectors(from.Position, to.Position, before.Position, after.Position, first, second);
        return InterpolateVector(t, from.Position, to.Position, leaving, arriving, derivationOrder);
    }

    /// <summary>
    /// Each tangent is the line between a node's two neighbours times its tension, so segments that
    /// meet at a node agree in slope there. For x = 0, 1, 3, 6 and tension 0.5, the segment from 1
    /// to 3 gets (3 - 0) * 0.5 = 1.5 and (6 - 1) * 0.5 = 2.5.
    /// </summary>
    private static (Vector3, Vector3) RecalcVectors(Vector3 from, Vector3 to, Vector3 before, Vector3 after, float fromTension, float toTension) =>
        ((to - before) * fromTension, (after - from) * toTension);
}
