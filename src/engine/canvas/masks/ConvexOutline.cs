namespace Mirad.Engine;

/// <summary>Convex hulls of the visible parts of sprites, for masks.</summary>
internal static class ConvexOutline
{
    private const int MinAlpha = 128;

    /// <summary>The hull of a sprite's opaque pixels, in pixels.</summary>
    public static List<Vector2> Of(Sprite sprite)
    {
        var points = new List<Vector2>();
        int left = (int)sprite.Rect.XMin, right = (int)sprite.Rect.XMax, bottom = (int)sprite.Rect.YMin;
        for (var row = bottom; row < (int)sprite.Rect.YMax; row++)
        {
            int first = left, last = right - 1;
            while (first < right && sprite.Texture.GetPixel(first, row).a < MinAlpha) first++;
            if (first == right) continue;
            while (sprite.Texture.GetPixel(last, row).a < MinAlpha) last--;
            foreach (var y in (ReadOnlySpan<int>)[row, row + 1])
            {
                points.Add(new Vector2(first - left, y - bottom));
                points.Add(new Vector2(last + 1 - left, y - bottom));
            }
        }
        return Around(points);
    }

    /// <summary>The convex hull of the points, clockwise.</summary>
    public static List<Vector2> Around(List<Vector2> points)
    {
        points.Sort(static (a, b) => (a.x, a.y).CompareTo((b.x, b.y)));
        var corners = new List<Vector2>();
        // The upper side from left to right, then the lower side back.
        foreach (var _ in (ReadOnlySpan<bool>)[true, false])
        {
            var start = corners.Count;
            foreach (var point in points)
            {
                while (corners.Count >= start + 2 && Turn(corners[^2], corners[^1], point) >= 0)
                    corners.RemoveAt(corners.Count - 1);
                corners.Add(point);
            }
            // The last corner of this side is also the first of the next.
            if (corners.Count > 0) corners.RemoveAt(corners.Count - 1);
            points.Reverse();
        }
        return corners;
    }

    /// <summary>Positive for a left turn, negative for a right turn.</summary>
    private static float Turn(Vector2 a, Vector2 b, Vector2 c) => (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
}
