namespace Mirad;

/// <summary>Underlines the text on the same object.</summary>
public sealed class TextUnderline : MeshModifier
{
    private readonly List<Rect> _lines = [];

    /// <summary>True for a solid bar, false for the font's underscore, stretched.</summary>
    public bool hardLine;
    public float lineSize = 2;
    public Color lineColor = Color.White;
    public Vector3 offset;

    public override void Modify(CanvasMesh mesh)
    {
        if (Get<Text>() is not { } text) return;
        _lines.Clear();
        Lines.Boxes(Text.Generator.Vertices, 0, int.MaxValue, _lines);
        var uv = hardLine ? Lines.Solid : Underscore(text);
        foreach (var line in _lines) GenQuad(mesh, line.XMin, line.XMax, uv, line.YMin);
    }

    private void GenQuad(CanvasMesh mesh, float start, float end, UvRect uv, float ypos) =>
        mesh.AddRect(start + offset.x, ypos + offset.y - lineSize, end + offset.x, ypos + offset.y, uv, lineColor);

    // Uses only the middle column of the glyph, because its soft ends would become visible when stretched.
    private static UvRect Underscore(Text text)
    {
        var pixels = Math.Max(1, (int)MathF.Round(text.Size * text.PixelsPerUnit));
        if (!GlyphAtlas.Shared.TryGet(text.Font, pixels, text.Style, '_', out var glyph)) return Lines.Solid;
        var middle = (glyph.UvLeft + glyph.UvRight) / 2;
        return new UvRect(middle, glyph.UvBottom, middle, glyph.UvTop);
    }
}
