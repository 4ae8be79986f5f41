namespace Mirad.Engine;

/// <summary>A rectangle in normalised device coordinates, from -1 to 1.</summary>
internal struct ScreenCover(float left, float bottom, float right, float top)
{
    public float Left = left, Bottom = bottom, Right = right, Top = top;

    public static ScreenCover Nothing => new(float.MaxValue, float.MaxValue, float.MinValue, float.MinValue);

    public static ScreenCover Everything => new(float.MinValue, float.MinValue, float.MaxValue, float.MaxValue);

    /// <summary>Extends it by a corner in clip space. A corner behind the camera extends it to everything.</summary>
    public void Include(Vector4 corner)
    {
        if (corner.w <= 0)
        {
            this = Everything;
            return;
        }
        float x = corner.x / corner.w, y = corner.y / corner.w;
        Include(new ScreenCover(x, y, x, y));
    }

    public void Include(in ScreenCover other)
    {
        Left = MathF.Min(Left, other.Left);
        Bottom = MathF.Min(Bottom, other.Bottom);
        Right = MathF.Max(Right, other.Right);
        Top = MathF.Max(Top, other.Top);
    }

    public readonly bool Overlaps(in ScreenCover other) =>
        Left < other.Right && other.Left < Right && Bottom < other.Top && other.Bottom < Top;
}
