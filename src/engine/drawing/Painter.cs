namespace Mirad.Engine;

/// <summary>Immediate draws outside of the scene: full-screen passes, copies, clears. A null target means the window.</summary>
public static class Painter
{
    private static readonly int _taps01 = Shader.PropertyId("_Taps01");
    private static readonly int _taps23 = Shader.PropertyId("_Taps23");
    private static readonly Material _copy = new(ShaderCatalogue.Copy), _copyDepth = new(ShaderCatalogue.CopyDepth);
    private static readonly PropertyBlock _taps = new();
    private static readonly DrawList _list = new();

    public static void Clear(RenderTexture? target, bool color, bool depth, Color background)
    {
        var view = ViewOf(target);
        view.ClearColor = color;
        view.ClearDepth = depth;
        view.Background = background;
        _list.Begin(Matrix4x4.Identity, view.Width, view.Height);
        Hardware.Current.Renderer.Draw(view, _list);
    }

    /// <summary>Draws the source over the whole target. Without a material it is a plain copy; pass -1 draws all passes.</summary>
    public static void Copy(Texture source, RenderTexture? target, Material? material = null, int pass = -1) =>
        Draw(target, material != null ? material : _copy, new Rect(0, 0, 1, 1), pass, source, null);

    /// <summary>Copies the depth buffer of a source of the same size, and no colours.</summary>
    public static void CopyDepth(RenderTexture source, RenderTexture? target) =>
        Draw(target, _copyDepth, new Rect(0, 0, 1, 1), -1, source.Depth, null);

    /// <summary>A copy with up to four samples per pixel, each offset by this many pixels of the source.</summary>
    public static void CopyTaps(Texture source, RenderTexture? target, Material material, ReadOnlySpan<Vector2> offsets)
    {
        Vector2 Offset(int index, ReadOnlySpan<Vector2> from) => from.Length == 0 ? default : from[Math.Min(index, from.Length - 1)];
        Vector2 a = Offset(0, offsets), b = Offset(1, offsets), c = Offset(2, offsets), d = Offset(3, offsets);
        _taps.Set(_taps01, new Vector4(a.x, a.y, b.x, b.y));
        _taps.Set(_taps23, new Vector4(c.x, c.y, d.x, d.y));
        Draw(target, material, new Rect(0, 0, 1, 1), -1, source, _taps);
    }

    /// <summary>Draws the material's texture into a part of the target, given from 0 to 1.</summary>
    public static void Quad(RenderTexture? target, Material material, Rect part, int pass = -1) =>
        Draw(target, material, part, pass, null, null);

    /// <summary>Reads the pixels of a target, or of the window as drawn so far.</summary>
    public static Texture2D Read(RenderTexture? source)
    {
        var view = ViewOf(source);
        var picture = new Texture2D(view.Width, view.Height) { Name = "picture" };
        Hardware.Current.Renderer.Read(source, 0, 0, view.Width, view.Height, picture.Bytes);
        picture.Changed();
        return picture;
    }

    private static void Draw(RenderTexture? target, Material material, Rect part, int pass, Texture? texture, PropertyBlock? properties)
    {
        var view = ViewOf(target);
        _list.Begin(view.Projection, view.Width, view.Height, pass: pass);
        var corners = _list.AddVertices(4, out var first);
        for (var i = 0; i < 4; i++)
        {
            var uv = new Vector2(i < 2 ? 0 : 1, i is 0 or 3 ? 0 : 1);
            corners[i] = new StreamVertex { Position = Rect.NormalizedToPoint(part, uv), Uv = uv, Color = new Color32(255, 255, 255, 255) };
        }
        _list.AddTriangles(QuadIndices.For(1), first, material, texture, default, ScreenCover.Everything, properties);
        _list.Finish();
        Hardware.Current.Renderer.Draw(view, _list);
    }

    private static DrawView ViewOf(RenderTexture? target) => new()
    {
        View = Matrix4x4.Identity, Projection = Matrix4x4.Orthographic(0, 1, 0, 1, -1, 1), Target = target,
        Width = target != null ? target.Width : Hardware.Current.Window.Width,
        Height = target != null ? target.Height : Hardware.Current.Window.Height,
    };
}
