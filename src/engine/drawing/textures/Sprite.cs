namespace Mirad.Engine;

/// <summary>A part of a texture, with borders that aren't stretched in sliced images.</summary>
public sealed class Sprite : EngineObject
{
    private List<Vector2>? _outline;

    public Sprite(Texture2D texture, Rect rect, Vector2 pivot, Vector4 border = default, float pixelsPerUnit = 100)
    {
        Texture = texture;
        Rect = rect;
        Pivot = pivot;
        Border = border;
        PixelsPerUnit = pixelsPerUnit;
    }

    /// <summary>A placeholder may get its real texture later; mark the widgets that show the sprite dirty then.</summary>
    public Texture2D Texture
    {
        get;
        set => (field, _outline) = (value, null);
    }

    /// <summary>In pixels of the texture, from its lower left corner.</summary>
    public Rect Rect { get; }

    /// <summary>From 0 to 1 within <see cref="Rect"/>.</summary>
    public Vector2 Pivot { get; }

    /// <summary>Widths in pixels: left, bottom, right, top.</summary>
    public Vector4 Border { get; }

    public float PixelsPerUnit { get; }

    /// <summary>The convex hull of its visible part, in pixels from its lower left corner.</summary>
    internal IReadOnlyList<Vector2> Outline => _outline ??= ConvexOutline.Of(this);

    /// <summary>Texture coordinates of the left, bottom, right and top edge.</summary>
    public Vector4 Uv => new(
        Rect.X / Texture.Width, Rect.Y / Texture.Height,
        (Rect.X + Rect.Width) / Texture.Width, (Rect.Y + Rect.Height) / Texture.Height);
}
