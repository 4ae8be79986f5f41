namespace Curves3D;

public sealed class CurveNode(Vector3 position, float tension)
{
    public Vector3 Position = position;

    /// <summary>Counts only on a Hermite curve that asks for the tension of each node.</summary>
    public float tension = tension;

    public CurveNode() : this(Vector3.Zero, 0) { }

    public CurveNode(CurvesNodeScript node) : this(node.Position, node.tension) { }
}
