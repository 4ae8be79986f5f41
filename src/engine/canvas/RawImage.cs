namespace Mirad.Engine;

/// <summary>Shows a texture that belongs to no atlas: icons, backdrops and what a camera has drawn.</summary>
public class RawImage : Graphic
{
    private Texture? _picture;
    private Rect _uvRect = new(0, 0, 1, 1);

    /// <summary>Null shows nothing.</summary>
    public Texture? Picture
    {
        get => _picture;
        set
        {
            if (ReferenceEquals(_picture, value))
                return;
            _picture = value;
            MarkMaterialDirty();
            MarkVerticesDirty();
        }
    }

    /// <summary>The part of the texture to show. Beyond 0 to 1 it repeats, when the texture does.</summary>
    public Rect UvRect
    {
        get => _uvRect;
        set
        {
            _uvRect = value;
            MarkVerticesDirty();
        }
    }

    public override Texture? Texture => _picture == null ? null : _picture;

    public override void SetNativeSize()
    {
        if (_picture == null)
            return;
        RectTransform.AnchorMax = RectTransform.AnchorMin;
        RectTransform.SizeDelta = new Vector2(_picture.Width * _uvRect.Width, _picture.Height * _uvRect.Height);
    }

    protected override void FillMesh(CanvasMesh mesh)
    {
        if (_picture == null)
            return;
        var rect = RectTransform.Rect;
        mesh.AddRect(rect.XMin, rect.YMin, rect.XMax, rect.YMax, new UvRect(_uvRect.XMin, _uvRect.YMin, _uvRect.XMax, _uvRect.YMax), Color);
    }
}
