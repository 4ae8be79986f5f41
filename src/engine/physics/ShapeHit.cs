namespace Mirad.Engine;

/// <summary>The nearest hit so far: a shape only counts in front of it.</summary>
internal struct ShapeHit(float length)
{
    public float Distance = length;
    public Vector3 Normal;
}
