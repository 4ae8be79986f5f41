namespace Mirad.Engine;

/// <summary>Shows a texture outside of any atlas: icons, backgrounds and render targets.</summary>
public class RawImage : Graphic
{
    private Texture? _picture;
    private Rect _uvRect = new(0, 0, 1, 1);
    private bool _crops;

    /// <summary>Null draws nothing.</summary>
    public Texture? Picture
    {
        get => _picture;
        set
        {
            if (ReferenceEquals(_picture, value)) return;
            _picture = value;
            MarkMaterialDirty();
            MarkVerticesDirty();
        }
    }

    /// <summary>The part of the texture to show. Values outside of 0 to 1 repeat a repeating texture.</summary>
    public Rect UvRect
    {
        get => _uvRect;
        set
        {
            _uvRect = value;
            MarkVerticesDirty();
        }
    }

    /// <summary>Crops the picture instead of distorting it: for backgrounds that fill any window.</summary>
    public bool Crops
    {
        get => _crops;
        set
        {
            _crops = value;
            MarkVerticesDirty();
        }
    }

    public override Texture? Texture => _picture == null ? null : _picture;

    public override void SetNativeSize()
    {
        if (_picture == null) return;
        RectTransform.AnchorMax = RectTransform.AnchorMin;
        RectTransform.SizeDelta = new Vector2(_picture.Width * _uvRect.Width, _picture.Height * _uvRect.Height);
    }

    protected override void FillMesh(CanvasMesh mesh)
    {
        if (_picture == null) return;
        var rect = RectTransform.Rect;
        var part = _crops ? Crop(rect.Size) : _uvRect;
        mesh.AddRect(rect.XMin, rect.YMin, rect.XMax, rect.YMax, new UvRect(part.XMin, part.YMin, part.XMax, part.YMax), Color);
    }

    /// <summary>The centre of the shown part, cropped to the rectangle's aspect ratio.</summary>
    private Rect Crop(Vector2 size)
    {
        var wide = size.x * _uvRect.Height * _picture!.Height / Math.Max(1, size.y * _uvRect.Width * _picture.Width);
        var kept = _uvRect.Size * (wide > 1 ? new Vector2(1, 1 / wide) : new Vector2(wide, 1));
        return new Rect(_uvRect.Center - kept * 0.5f, kept);
    }
}
