namespace Mirad.Engine;

/// <summary>Where a ray met a collider. The distance runs from the ray's origin.</summary>
public readonly record struct RayHit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance)
{
    public Transform Transform => Collider.Transform;
}
