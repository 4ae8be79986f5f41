namespace Mirad;

/// <summary>Helpers for the lines of the text whose mesh is being built.</summary>
internal static class Lines
{
    /// <summary>Adds the bounds of a range of characters, one rectangle per line.</summary>
    /// <param name="vertices">Four per character.</param>
    public static void Boxes(ReadOnlySpan<CanvasVertex> vertices, int start, int end, List<Rect> boxes)
    {
        foreach (var line in Text.Generator.Lines)
        {
            Vector2 min = Vector2.One * float.MaxValue, max = -min;
            for (var i = Math.Max(start, line.Start); i < Math.Min(end, line.End); i++)
            {
                Vector2 lowerLeft = vertices[4 * i + 3].Position, upperRight = vertices[4 * i + 1].Position;
                if (lowerLeft.x < upperRight.x)
                    (min, max) = (Vector2.Min(min, lowerLeft), Vector2.Max(max, upperRight));
            }
            if (min.x < max.x) boxes.Add(new Rect(min, max - min));
        }
    }

    /// <summary>The white pixel of the glyph atlas, so that a bar can be batched with the text.</summary>
    public static UvRect Solid => GlyphAtlas.Shared.WhiteUv is var white ? new UvRect(white.x, white.y, white.x, white.y) : default;
}
