namespace Mirad.Engine;

/// <summary>An upright capsule, the shape of characters.</summary>
public sealed class CapsuleCollider : Collider
{
    public Vector3 Center { get; set; }
    public float Radius { get; set; } = 0.5f;

    /// <summary>With both caps.</summary>
    public float Height { get; set; } = 2f;
}
