namespace Mirad.Engine;

public enum ImageKind
{
    /// <summary>Stretched over the rectangle.</summary>
    Simple = 0,

    /// <summary>The borders keep their width; only the area between them is stretched.</summary>
    Sliced = 1,

    /// <summary>Repeated at its own size.</summary>
    Tiled = 2,

    /// <summary>Shown up to <see cref="Image.FillAmount"/>: bars and cool-downs.</summary>
    Filled = 3,
}

public enum FillMethod
{
    Horizontal = 0,
    Vertical = 1,

    /// <summary>Clockwise from the top, like a clock's hand.</summary>
    Radial = 4,
}

/// <summary>Shows a sprite, or a plain rectangle without one.</summary>
public class Image : Graphic
{
    /// <summary>Inset at the mirrored edge of a half sprite, in texture coordinates; else its neighbour in the atlas bleeds in as a seam.</summary>
    private const float SeamInset = 0.002f;

    private Sprite? _sprite;
    private ImageKind _kind;
    private FillMethod _fillMethod;
    private float _fillAmount = 1;
    private bool _fillReversed;
    private bool _keepAspect;
    private bool _fillsCentre = true;

    public Sprite? Sprite
    {
        get => _sprite;
        set
        {
            if (ReferenceEquals(_sprite, value)) return;
            _sprite = value;
            MarkAllDirty();
        }
    }

    public ImageKind Kind
    {
        get => _kind;
        set => Set(ref _kind, value);
    }

    public FillMethod FillMethod
    {
        get => _fillMethod;
        set => Set(ref _fillMethod, value);
    }

    /// <summary>0 to 1.</summary>
    public float FillAmount
    {
        get => _fillAmount;
        set => Set(ref _fillAmount, Numbers.Clamp01(value));
    }

    /// <summary>Fills from the right, from the top or counter-clockwise.</summary>
    public bool FillReversed
    {
        get => _fillReversed;
        set => Set(ref _fillReversed, value);
    }

    /// <summary>Fits the picture into the rectangle instead of distorting it.</summary>
    public bool KeepAspect
    {
        get => _keepAspect;
        set => Set(ref _keepAspect, value);
    }

    /// <summary>When off, a sliced image only draws its frame.</summary>
    public bool FillsCentre
    {
        get => _fillsCentre;
        set => Set(ref _fillsCentre, value);
    }

    public override Texture? Texture => _sprite == null ? null : _sprite.Texture;

    /// <summary>The sprite's size in canvas units.</summary>
    public Vector2 NativeSize => _sprite == null ? Vector2.Zero : _sprite.Rect.Size * UnitsPerPixel;

    private float UnitsPerPixel => 100 / _sprite!.PixelsPerUnit;

    public override void SetNativeSize()
    {
        if (_sprite != null)
            RectTransform.SizeDelta = NativeSize - (RectTransform.AnchorMax - RectTransform.AnchorMin)
                * (RectTransform.Parent is RectTransform parent ? parent.Rect.Size : Vector2.Zero);
    }

    /// <summary>The part of the rectangle that the picture fills.</summary>
    protected Rect DrawnRect => _sprite != null && _keepAspect && _kind is ImageKind.Simple or ImageKind.Filled
        ? Shrink(RectTransform.Rect, _sprite.Rect.Size)
        : RectTransform.Rect;

    /// <summary>The sprite's texture coordinates.</summary>
    protected UvRect SpriteUv => _sprite != null && _sprite.Uv is var edges ? new UvRect(edges.x, edges.y, edges.z, edges.w) : UvRect.Full;

    /// <summary>Adds the convex hull of the visible picture, clockwise.</summary>
    public void AddOutline(List<Vector2> corners)
    {
        var rect = DrawnRect;
        var (pixels, seen) = _sprite == null ? (Vector2.One, [Vector2.Zero, Vector2.Up, Vector2.One, Vector2.Right])
            : (_sprite.Rect.Size, _sprite.Outline);
        var border = _kind == ImageKind.Sliced && _sprite != null ? Vector4.Max(_sprite.Border, Vector4.Zero) : Vector4.Zero;
        corners.AddRange(ConvexOutline.Around([.. seen.Select(pixel => new Vector2(
            MapPixel(pixel.x, pixels.x, border.x, border.z, rect.XMin, rect.XMax),
                MapPixel(pixel.y, pixels.y, border.y, border.w, rect.YMin, rect.YMax)))]));
    }

    // The borders keep their width; the area between them is stretched.
    private float MapPixel(float pixel, float pixels, float low, float high, float from, float to)
    {
        var scale = low + high > 0 ? Math.Min(UnitsPerPixel, (to - from) / (low + high)) : 0;
        if (pixel < low) return from + pixel * scale;
        if (pixel > pixels - high) return to - (pixels - pixel) * scale;
        return Numbers.Lerp(from + low * scale, to - high * scale, pixels > low + high ? (pixel - low) / (pixels - low - high) : 0);
    }

    protected override void FillMesh(CanvasMesh mesh) => FillRect(mesh, DrawnRect);

    /// <summary>Draws the picture into the given rectangle.</summary>
    protected void FillRect(CanvasMesh mesh, Rect rect)
    {
        var uv = SpriteUv;
        switch (_kind)
        {
            case ImageKind.Sliced when _sprite != null && _sprite.Border != default:
                FillSliced(mesh, rect, uv);
                break;
            case ImageKind.Tiled when _sprite != null:
                FillTiled(mesh, rect, uv);
                break;
            case ImageKind.Filled when _fillMethod == FillMethod.Radial:
                FillRadial(mesh, rect, uv);
                break;
            case ImageKind.Filled:
                FillPart(mesh, rect, uv);
                break;
            default:
                mesh.AddRect(rect.XMin, rect.YMin, rect.XMax, rect.YMax, uv, Color);
                break;
        }
    }

    private static Rect Shrink(Rect rect, Vector2 picture)
    {
        var scale = Math.Min(rect.Width / picture.x, rect.Height / picture.y);
        return new Rect(rect.Center - picture * (scale / 2), picture * scale);
    }

    private void FillSliced(CanvasMesh mesh, Rect rect, UvRect uv)
    {
        // A border of -1 marks the edge at which a half sprite is mirrored.
        var border = Vector4.Max(_sprite!.Border, Vector4.Zero);
        var pixels = _sprite.Rect.Size;
        // Borders shrink if the rectangle is smaller than they are.
        var scaleX = Math.Min(UnitsPerPixel, rect.Width / Math.Max(1, border.x + border.z));
        var scaleY = Math.Min(UnitsPerPixel, rect.Height / Math.Max(1, border.y + border.w));
        ReadOnlySpan<float> x = [rect.XMin, rect.XMin + border.x * scaleX, rect.XMax - border.z * scaleX, rect.XMax];
        ReadOnlySpan<float> y = [rect.YMin, rect.YMin + border.y * scaleY, rect.YMax - border.w * scaleY, rect.YMax];
        float perX = (uv.Right - uv.Left) / pixels.x, perY = (uv.Top - uv.Bottom) / pixels.y;
        float right = _sprite.Border.z < 0 ? SeamInset : border.z * perX, top = _sprite.Border.w < 0 ? SeamInset : border.w * perY;
        ReadOnlySpan<float> u = [uv.Left, uv.Left + border.x * perX, uv.Right - right, uv.Right];
        ReadOnlySpan<float> v = [uv.Bottom, uv.Bottom + border.y * perY, uv.Top - top, uv.Top];
        for (var row = 0; row < 3; row++)
        {
            for (var column = 0; column < 3; column++)
            {
                if (x[column + 1] > x[column] && y[row + 1] > y[row] && (_fillsCentre || (row, column) != (1, 1)))
                    mesh.AddRect(x[column], y[row], x[column + 1], y[row + 1], new UvRect(u[column], v[row], u[column + 1], v[row + 1]), Color);
            }
        }
    }

    private void FillTiled(CanvasMesh mesh, Rect rect, UvRect uv)
    {
        var tile = NativeSize;
        // Tiles are enlarged where a tiny one on a large area would make a huge mesh.
        const float maxTiles = 100;
        tile = Vector2.Max(tile, rect.Size / maxTiles);
        for (var y = rect.YMin; y < rect.YMax - 0.01f; y += tile.y)
        {
            for (var x = rect.XMin; x < rect.XMax - 0.01f; x += tile.x)
            {
                float right = Math.Min(x + tile.x, rect.XMax), top = Math.Min(y + tile.y, rect.YMax);
                var part = uv with
                {
                    Right = Numbers.Lerp(uv.Left, uv.Right, (right - x) / tile.x),
                    Top = Numbers.Lerp(uv.Bottom, uv.Top, (top - y) / tile.y),
                };
                mesh.AddRect(x, y, right, top, part, Color);
            }
        }
    }

    private void FillPart(CanvasMesh mesh, Rect rect, UvRect uv)
    {
        if (_fillAmount <= 0) return;
        float from = _fillReversed ? 1 - _fillAmount : 0, to = _fillReversed ? 1 : _fillAmount;
        if (_fillMethod == FillMethod.Horizontal)
        {
            uv = uv with { Left = Numbers.Lerp(uv.Left, uv.Right, from), Right = Numbers.Lerp(uv.Left, uv.Right, to) };
            mesh.AddRect(Numbers.Lerp(rect.XMin, rect.XMax, from), rect.YMin, Numbers.Lerp(rect.XMin, rect.XMax, to), rect.YMax, uv, Color);
            return;
        }
        uv = uv with { Bottom = Numbers.Lerp(uv.Bottom, uv.Top, from), Top = Numbers.Lerp(uv.Bottom, uv.Top, to) };
        mesh.AddRect(rect.XMin, Numbers.Lerp(rect.YMin, rect.YMax, from), rect.XMax, Numbers.Lerp(rect.YMin, rect.YMax, to), uv, Color);
    }

    /// <summary>A triangle fan around the centre, from the top over each passed corner to the hand's direction.</summary>
    private void FillRadial(CanvasMesh mesh, Rect rect, UvRect uv)
    {
        if (_fillAmount <= 0) return;
        var centre = Add(new Vector2(0.5f, 0.5f));
        var before = Add(new Vector2(0.5f, 1));
        for (var corner = 0; corner < 4 && _fillAmount > (2 * corner + 1) / 8f; corner++)
        {
            // Corners in clockwise order from the upper right.
            Fan(new Vector2(corner < 2 ? 1 : 0, corner is 0 or 3 ? 1 : 0));
        }
        var (sin, cos) = MathF.SinCos(_fillAmount * 2 * MathF.PI);
        var reach = 0.5f / Math.Max(MathF.Abs(sin), MathF.Abs(cos));
        Fan(new Vector2(0.5f + sin * reach, 0.5f + cos * reach));

        void Fan(Vector2 point)
        {
            var next = Add(point);
            if (_fillReversed)
                mesh.AddTriangle(centre, next, before);
            else
                mesh.AddTriangle(centre, before, next);
            before = next;
        }

        int Add(Vector2 point)
        {
            if (_fillReversed) point.x = 1 - point.x;
            return mesh.AddVertex(new CanvasVertex(
                Rect.NormalizedToPoint(rect, point),
                new Vector2(Numbers.Lerp(uv.Left, uv.Right, point.x), Numbers.Lerp(uv.Bottom, uv.Top, point.y)),
                Color));
        }
    }

    protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        MarkVerticesDirty();
    }
}
