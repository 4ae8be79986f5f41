namespace Mirad.Engine;

/// <summary>The nearest hit so far; shapes further away are ignored.</summary>
internal struct ShapeHit(float length)
{
    public float Distance = length;
    public Vector3 Normal;
}
