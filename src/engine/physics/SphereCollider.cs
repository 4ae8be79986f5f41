/*
 * Caches a world-space centre and radius in UpdateShape, which ray casts and trigger overlaps then
 * test through Segment.
 */
namespace Mirad.Engine;

public sealed class SphereCollider : Collider
{
    private Vector3 _center, _worldCenter;
    private float _radius = 0.5f, _worldRadius;

    public Vector3 Center { get => _center; set { _center = value; MarkChanged(); } }

    /// <summary>Multiplied by the largest scale of its object.</summary>
    public float Radius { get => _radius; set { _radius = value; MarkChanged(); } }

    private protected override Bounds UpdateShape(in Matrix4x4 world)
    {
        _worldCenter = world.MultiplyPoint(_center);
        _worldRadius = _radius * LargestScale(world);
        // Bounds takes the full size: radius 0.5 at scale 2 gives 1 in the world and a box 2 wide.
        return new(_worldCenter, Vector3.One * (2f * _worldRadius));
    }

    private protected override bool CastShape(Ray ray, ref ShapeHit nearest) => Segment.CastSphere(ray, _worldCenter, _worldRadius, ref nearest);

    internal override bool Overlaps(Vector3 from, Vector3 to, float radius)
    {
        // Triggers call this without going through Cast, so it refreshes the cached sphere itself.
        Update();
        var reach = radius + _worldRadius;
        return (Segment.ClosestPoint(from, to, _worldCenter) - _worldCenter).LengthSquared <= reach * reach;
    }
}
