namespace Mirad.Engine;

/// <summary>The result of a ray cast. The distance is measured from the ray's origin.</summary>
public readonly record struct RayHit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance)
{
    public Transform Transform => Collider.Transform;
}
