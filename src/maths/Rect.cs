/*
 * Stores an axis-aligned rectangle as a corner and a size, and derives the edges, centre and
 * corner points from these four numbers on each access. The edge setters change the size, while
 * Position and Center move the rectangle without resizing it. Negative sizes are stored as given,
 * and Contains and Overlaps then compare against edges in swapped order.
 */
using System.Globalization;

namespace Mirad.Maths;

/// <summary>X and Y are the lower left corner.</summary>
public struct Rect : IEquatable<Rect>
{
    public Rect(float x, float y, float width, float height)
    {
        X = x;
        Y = y;
        Width = width;
        Height = height;
    }

    public Rect(Vector2 position, Vector2 size) : this(position.x, position.y, size.x, size.y) { }

    public static Rect Zero => default;
    /// <summary>
    /// The edges are not sorted: xMin 4 and xMax 1 give a Width of -3.
    /// </summary>
    public static Rect FromEdges(float xMin, float yMin, float xMax, float yMax) => new(xMin, yMin, xMax - xMin, yMax - yMin);

    public float X { get; set; }
    public float Y { get; set; }
    public float Width { get; set; }
    public float Height { get; set; }

    /// <summary>Setting an edge doesn't move the opposite one.</summary>
    public float XMin { readonly get => X; set { Width += X - value; X = value; } }
    /// <summary>
    /// Height must change first because it needs the old Y. With Y 2 and Height 3, setting 4 gives
    /// Height 1, and YMax stays 5.
    /// </summary>
    public float YMin { readonly get => Y; set { Height += Y - value; Y = value; } }
    public float XMax { readonly get => X + Width; set => Width = value - X; }
    public float YMax { readonly get => Y + Height; set => Height = value - Y; }

    public Vector2 Position { readonly get => new(X, Y); set { X = value.x; Y = value.y; } }
    public Vector2 Size { readonly get => new(Width, Height); set { Width = value.x; Height = value.y; } }
    public Vector2 Center
    {
        readonly get => new(X + Width * 0.5f, Y + Height * 0.5f);
        // Uses the current size, so set Size before Center when changing both.
        set { X = value.x - Width * 0.5f; Y = value.y - Height * 0.5f; }
    }
    public readonly Vector2 Min => new(X, Y);
    public readonly Vector2 Max => new(XMax, YMax);

    /// <summary>Includes the lower and left edges, excludes the others.</summary>
    public readonly bool Contains(Vector2 point) => point.x >= X && point.x < XMax && point.y >= Y && point.y < YMax;

    /// <summary>
    /// The comparisons are strict, so rectangles that only share an edge don't overlap: with X from
    /// 0 to 2 and from 2 to 4, 2 &lt; 2 fails.
    /// </summary>
    public readonly bool Overlaps(Rect other) => other.XMax > X && other.X < XMax && other.YMax > Y && other.Y < YMax;

    public static Vector2 NormalizedToPoint(Rect rect, Vector2 normalized) =>
        new(Numbers.Lerp(rect.X, rect.XMax, normalized.x), Numbers.Lerp(rect.Y, rect.YMax, normalized.y));

    /// <summary>
    /// Reverses NormalizedToPoint: X maps to 0 and XMax to 1, as long as the rectangle has a size
    /// on that axis.
    /// </summary>
    public static Vector2 PointToNormalized(Rect rect, Vector2 point) =>
        new(Numbers.InverseLerp(rect.X, rect.XMax, point.x), Numbers.InverseLerp(rect.Y, rect.YMax, point.y));

    public static bool operator ==(Rect a, Rect b) => a.Equals(b);
    public static bool operator !=(Rect a, Rect b) => !a.Equals(b);

    /// <summary>
    /// Exact, unlike == on the vectors. float.Equals also treats NaN as equal to NaN, so a
    /// rectangle can always be found again as a dictionary key.
    /// </summary>
    public readonly bool Equals(Rect other) => X.Equals(other.X) && Y.Equals(other.Y) && Width.Equals(other.Width) && Height.Equals(other.Height);
    public override readonly bool Equals(object? obj) => obj is Rect other && Equals(other);
    public override readonly int GetHashCode() => HashCode.Combine(X, Y, Width, Height);
    public override readonly string ToString() =>
        string.Create(CultureInfo.InvariantCulture, $"(x {X:0.##}, y {Y:0.##}, {Width:0.##} × {Height:0.##})");
}
