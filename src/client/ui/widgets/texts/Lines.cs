namespace Mirad;

/// <summary>The lines of the text whose mesh is just being made.</summary>
internal static class Lines
{
    /// <summary>Adds the box around the letters from one character up to another, for each line on which some of them stand.</summary>
    /// <param name="vertices">Four for each character.</param>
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

    /// <summary>A spot of the letters' picture that is all white, so that a bar is drawn together with them.</summary>
    public static UvRect Solid => GlyphAtlas.Shared.WhiteUv is var white ? new UvRect(white.x, white.y, white.x, white.y) : default;
}
