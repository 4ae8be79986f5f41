namespace Mirad;

/// <summary>The mesh of round pictures.</summary>
internal static class Disc
{
    public const int DefaultSegments = 20;

    private const int MinSegments = 3;

    /// <summary>Adds a triangle fan around the pivot, as wide as the rectangle.</summary>
    /// <param name="uv">The part of the texture that would fill the whole rectangle.</param>
    public static void Fill(CanvasMesh mesh, Vector2 size, Rect uv, Color32 color, int segments)
    {
        if (size.x <= 0 || size.y <= 0) return;
        segments = Math.Max(segments, MinSegments);
        var uvPerUnit = new Vector2(uv.Width / size.x, uv.Height / size.y);
        mesh.AddVertex(new CanvasVertex(Vector3.Zero, uv.Center, color));
        for (var i = 1; i <= segments; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau / segments * i);
            var point = new Vector2(cos, sin) * (size.x / 2);
            mesh.AddVertex(new CanvasVertex(point, uv.Center + point * uvPerUnit, color));
            mesh.AddTriangle(0, i, i % segments + 1);
        }
    }

    /// <summary>Sets the rectangle's height to its width.</summary>
    public static void Square(RectTransform rect)
    {
        var size = rect.Rect.Size;
        if (!Numbers.Approximately(size.x, size.y)) rect.SizeDelta += new Vector2(0, size.x - size.y);
    }
}
