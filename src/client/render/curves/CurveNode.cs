namespace Curves3D;

public sealed class CurveNode(Vector3 position, float tension)
{
    public Vector3 Position = position;

    /// <summary>Only used by Hermite curves with a separate tension for each node.</summary>
    public float tension = tension;

    public CurveNode() : this(Vector3.Zero, 0) { }

    public CurveNode(CurvesNodeScript node) : this(node.Position, node.tension) { }
}
