namespace Mirad.Engine;

/// <summary>The smallest convex shapes around what pictures show, for masks.</summary>
internal static class ConvexOutline
{
    private const int LeastAlpha = 128;

    /// <summary>The corners of what can be seen of a sprite, in its pixels.</summary>
    public static List<Vector2> Of(Sprite sprite)
    {
        var points = new List<Vector2>();
        int left = (int)sprite.Rect.XMin, right = (int)sprite.Rect.XMax, bottom = (int)sprite.Rect.YMin;
        for (var row = bottom; row < (int)sprite.Rect.YMax; row++)
        {
            int first = left, last = right - 1;
            while (first < right && sprite.Texture.GetPixel(first, row).a < LeastAlpha) first++;
            if (first == right) continue;
            while (sprite.Texture.GetPixel(last, row).a < LeastAlpha) last--;
            foreach (var y in (ReadOnlySpan<int>)[row, row + 1])
            {
                points.Add(new Vector2(first - left, y - bottom));
                points.Add(new Vector2(last + 1 - left, y - bottom));
            }
        }
        return Around(points);
    }

    /// <summary>The points that are corners, clockwise.</summary>
    public static List<Vector2> Around(List<Vector2> points)
    {
        points.Sort(static (a, b) => (a.x, a.y).CompareTo((b.x, b.y)));
        var corners = new List<Vector2>();
        // Over the upper side to the right, and back under the lower one.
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

    /// <summary>Above 0 to the left, below 0 to the right.</summary>
    private static float Turn(Vector2 a, Vector2 b, Vector2 c) => (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
}
