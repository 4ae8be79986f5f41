/*
 * Answers point and overlap tests from the collider's bounds, or from empty ones when there is no
 * collider.
 */
namespace MapElement;

/// <summary>Tested as an axis-aligned box, regardless of its rotation.</summary>
public sealed class TriggerBox(BoxCollider collider) : TriggerVolume(VolumeType.Box)
{
    public Bounds bounds => collider == null ? default : collider.Bounds;

    public override bool Intersect(Vector3 point, out float range)
    {
        var box = bounds;
        // Height doesn't count: a box of 4 by 10 by 6 gives 6, inside or not.
        range = MathF.Max(box.Size.x, box.Size.z);
        return box.Contains(point);
    }

    public override bool Intersect(in Bounds other) => bounds.Intersects(other);

    public override Collider? GetCollider() => collider;
}
