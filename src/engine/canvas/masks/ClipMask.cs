namespace Mirad.Engine;

/// <summary>Cuts off what the graphics below its object draw outside of its outline. What is cut off takes no touches.</summary>
[Needs(typeof(RectTransform))]
public abstract class ClipMask : Behaviour
{
    public RectTransform RectTransform => (RectTransform)Transform;

    /// <summary>Adds the outline's corners in clockwise order, from the rectangle's pivot. It has to be convex.</summary>
    protected internal abstract void AddOutline(List<Vector2> corners);

    /// <summary>The next mask around this one, as its canvas found it.</summary>
    internal ClipMask? Outer { get; set; }

    protected void MarkDirty() => Canvas.MarkTreeDirty(Transform);

    protected override void OnEnabled() => MarkDirty();

    protected override void OnDisabled() => MarkDirty();
}
