namespace Mirad;

/// <summary>A symmetric picture whose sprite only has a half or a quarter of it; or a mirrored one.</summary>
public class ExImage : Image
{
    public enum ExtendType
    {
        None = 0,

        /// <summary>The sprite is the lower half.</summary>
        Half_Vertical = 1,

        /// <summary>The sprite is the left half.</summary>
        Half_Horizontal = 2,

        /// <summary>The sprite is the lower left quarter. Not for sliced pictures.</summary>
        Quarter = 3,
        Flip_Horizontal = 4,
        Flip_Vertical = 5,
    }

    private ExtendType m_extendType;

    public ExtendType extendType { get => m_extendType; set => Set(ref m_extendType, value); }

    /// <summary>How often the sprite is repeated horizontally and vertically.</summary>
    private Vector2 Repeats => m_extendType switch
    {
        ExtendType.Half_Vertical => new(1, 2),
        ExtendType.Half_Horizontal => new(2, 1),
        ExtendType.Quarter => new(2, 2),
        _ => Vector2.One,
    };

    private bool Mirrors => Sprite != null && Kind switch
    {
        ImageKind.Simple => true,
        ImageKind.Sliced => m_extendType != ExtendType.Quarter || Sprite.Border == default,
        _ => false,
    };

    public override void SetNativeSize()
    {
        if (Sprite == null) return;
        RectTransform.AnchorMax = RectTransform.AnchorMin;
        RectTransform.SizeDelta = NativeSize * Repeats;
        MarkAllDirty();
    }

    protected override void FillMesh(CanvasMesh mesh)
    {
        if (!Mirrors)
        {
            base.FillMesh(mesh);
            return;
        }
        var (whole, repeats) = (DrawnRect, Repeats);
        FillRect(mesh, new Rect(whole.X, whole.Y, whole.Width / repeats.x, whole.Height / repeats.y));
        if (repeats.x > 1) MirrorVerts(whole, mesh.AppendCopy(), Axis.Horizontal);
        if (repeats.y > 1) MirrorVerts(whole, mesh.AppendCopy(), Axis.Vertical);
        if (m_extendType == ExtendType.Flip_Horizontal) MirrorVerts(whole, mesh.Vertices, Axis.Horizontal);
        if (m_extendType == ExtendType.Flip_Vertical) MirrorVerts(whole, mesh.Vertices, Axis.Vertical);
    }

    private static void MirrorVerts(Rect rect, Span<CanvasVertex> vertices, Axis axis)
    {
        foreach (ref var vertex in vertices)
            vertex.Position[(int)axis] = 2 * rect.Center[(int)axis] - vertex.Position[(int)axis];
    }
}
