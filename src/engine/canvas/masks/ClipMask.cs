namespace Mirad.Engine;

/// <summary>Clips the graphics below its object to an outline. Clipped parts take no touches.</summary>
[Needs(typeof(RectTransform))]
public abstract class ClipMask : Behaviour
{
    public RectTransform RectTransform => (RectTransform)Transform;

    /// <summary>Adds the outline's corners clockwise, relative to the pivot. The outline has to be convex.</summary>
    protected internal abstract void AddOutline(List<Vector2> corners);

    /// <summary>The next mask above this one.</summary>
    internal ClipMask? Outer { get; set; }

    protected void MarkDirty() => Canvas.MarkTreeDirty(Transform);

    protected override void OnEnabled() => MarkDirty();

    protected override void OnDisabled() => MarkDirty();
}
