using Mirad.Maths;

namespace Mirad.Sample;

/// <summary>
/// Builds a mesh with vertex colours. Models stand on the ground at y 0 and face +z. Round parts share vertices, so that they are shaded
/// smoothly; flat parts have separate ones.
/// </summary>
public sealed class Shape
{
    /// <summary>A corner follows up to two bones; the second one's share is <see cref="Share"/>.</summary>
    /// <param name="IsSoft">Lit like the ground that it grows on.</param>
    /// <param name="Shines">As bright as its colour, whatever the light.</param>
    public readonly record struct Corner(Vector3 Place, Color Color, int Bone, int SecondBone, float Share, bool IsSoft, bool Shines);

    private readonly List<Corner> _corners = [];
    private readonly List<int> _triangles = [];

    /// <summary>The middles of its lamps, which get a halo when it is dark.</summary>
    public List<Vector3> Lamps { get; init; } = [];

    public IReadOnlyList<Corner> Corners => _corners;
    public IReadOnlyList<int> Triangles => _triangles;

    /// <summary>The bone that the next parts are attached to.</summary>
    public int Bone { get; set; }

    /// <summary>True if the next parts are lit like the ground below them, such as grass.</summary>
    public bool IsSoft { get; set; }

    /// <summary>True if the next parts shine by themselves, such as lanterns.</summary>
    public bool Shines { get; init; }

    /// <summary>Gives a vertex's lightmap coordinates, from the upper left corner. Null without a lightmap.</summary>
    public Func<Vector3, Vector2>? InLightmap { get; set; }

    /// <summary>True if colours keep their alpha. Opaque parts drop it, because darkening a colour lowers it too.</summary>
    public bool IsClear { get; init; }

    private void Add(Vector3 place, Color color) => _corners.Add(new(place, IsClear ? color : color.WithAlpha(1), Bone, 0, 0, IsSoft, Shines));

    /// <summary>A flat face with clockwise winding. Soft ones are seen from both sides, like leaves.</summary>
    public Shape Face(Color color, params ReadOnlySpan<Vector3> corners)
    {
        var first = _corners.Count;
        foreach (var corner in corners) Add(corner, color);
        for (var i = 2; i < corners.Length; i++)
        {
            _triangles.AddRange([first, first + i - 1, first + i]);
            if (IsSoft) _triangles.AddRange([first, first + i, first + i - 1]);
        }
        return this;
    }

    /// <summary>A box on the given middle of its underside; its top may be smaller.</summary>
    public Shape Box(Vector3 foot, Vector3 size, Color color, float top = 1, float turn = 0)
    {
        var rotation = Quaternion.Euler(0, turn, 0);
        Vector3 At(float x, float y, float z)
        {
            var scale = y > 0 ? top : 1;
            return foot + rotation * new Vector3(x * size.x / 2 * scale, y * size.y, z * size.z / 2 * scale);
        }
        Color side = color * 0.94f, dark = color * 0.86f;
        Face(color, At(-1, 1, -1), At(-1, 1, 1), At(1, 1, 1), At(1, 1, -1));
        Face(side, At(-1, 0, -1), At(-1, 1, -1), At(1, 1, -1), At(1, 0, -1));
        Face(side, At(1, 0, 1), At(1, 1, 1), At(-1, 1, 1), At(-1, 0, 1));
        Face(dark, At(-1, 0, 1), At(-1, 1, 1), At(-1, 1, -1), At(-1, 0, -1));
        // What stands on the ground is never seen from below.
        if (foot.y != 0) Face(color * 0.7f, At(-1, 0, 1), At(-1, 0, -1), At(1, 0, -1), At(1, 0, 1));
        return Face(dark, At(1, 0, -1), At(1, 1, -1), At(1, 1, 1), At(1, 0, 1));
    }

    /// <summary>A roof with its ridge along x and the gables closed in the walls' colour. Its eaves bend up a little at the ends.</summary>
    public Shape Roof(Vector3 foot, Vector3 size, Color tiles, Color gable, float lift = 0.25f)
    {
        float x = size.x / 2, z = size.z / 2;
        Vector3 P(float px, float py, float pz) => foot + new Vector3(px, py, pz);
        Color ridge = tiles * 0.8f, under = tiles * 0.55f;
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            // Three strips, the outer ones rising to the corners.
            Span<float> steps = [-x, -x * 0.6f, x * 0.6f, x];
            for (var i = 0; i < 3; i++)
            {
                var (l, r) = (steps[i], steps[i + 1]);
                var (ll, rl) = (i == 0 ? lift : 0, i == 2 ? lift : 0);
                Vector3 lowL = P(l, ll, side * z), lowR = P(r, rl, side * z), midL = P(l, size.y * 0.36f + ll * 0.3f, side * z * 0.52f),
                    midR = P(r, size.y * 0.36f + rl * 0.3f, side * z * 0.52f);
                Vector3 topL = P(l * 0.94f, size.y + ll * 0.4f, 0), topR = P(r * 0.94f, size.y + rl * 0.4f, 0);
                if (side < 0)
                {
                    Face(tiles, lowL, midL, midR, lowR);
                    Face(tiles * 1.07f, midL, topL, topR, midR);
                    Face(under, lowR, midR, midL, lowL).Face(under, midR, topR, topL, midL);
                    Face(ridge, lowR, lowR - new Vector3(0, 0.14f, -0.05f), lowL - new Vector3(0, 0.14f, -0.05f), lowL);
                }
                else
                {
                    Face(tiles, lowR, midR, midL, lowL);
                    Face(tiles * 1.07f, midR, topR, topL, midL);
                    Face(under, lowL, midL, midR, lowR).Face(under, midL, topL, topR, midR);
                    Face(ridge, lowL, lowL - new Vector3(0, 0.14f, 0.05f), lowR - new Vector3(0, 0.14f, 0.05f), lowR);
                }
            }
        }
        Face(gable, P(-x * 0.9f, 0, z * 0.8f), P(-x * 0.9f, size.y * 0.92f, 0), P(-x * 0.9f, 0, -z * 0.8f));
        Face(gable, P(x * 0.9f, 0, -z * 0.8f), P(x * 0.9f, size.y * 0.92f, 0), P(x * 0.9f, 0, z * 0.8f));
        return Box(P(0, size.y - 0.08f, 0), new(size.x * 0.98f, 0.22f, 0.3f), ridge);
    }

    /// <summary>A surface of revolution about the vertical axis: heights with radius and colour, from the bottom up.</summary>
    public Shape Turn(Vector3 foot, int columns, params ReadOnlySpan<(float Height, float Radius, Color Color)> rings)
    {
        var first = _corners.Count;
        foreach (var (height, radius, color) in rings)
        {
            for (var column = 0; column <= columns; column++)
            {
                var (z, x) = MathF.SinCos(MathF.Tau * column / columns);
                Add(foot + new Vector3(x * radius, height, z * radius), color);
            }
        }
        return Grid(first, columns, rings.Length - 1);
    }

    /// <param name="dents">How far the surface is from being even, and how it is dented.</param>
    public Shape Ball(Vector3 center, Vector3 radius, Color low, Color high, int columns = 9, int rows = 6, float dents = 0, int seed = 0)
    {
        var first = _corners.Count;
        for (var row = 0; row <= rows; row++)
        {
            for (var column = 0; column <= columns; column++)
            {
                var (height, ring) = MathF.SinCos(MathF.PI * ((float)row / rows - 0.5f));
                var (z, x) = MathF.SinCos(MathF.Tau * column / columns);
                var at = new Vector3(x * ring, height, z * ring);
                var size = 1 + dents * MathF.Sin(at.x * 5 + seed) * MathF.Cos(at.z * 4 + seed * 1.7f) * MathF.Sin(at.y * 4 + seed * 0.6f + 1);
                Add(center + Vector3.Scale(at, radius) * size, Color.Lerp(low, high, height * 0.5f + 0.5f));
            }
        }
        return Grid(first, columns, rows);
    }

    /// <summary>A round limb between two points.</summary>
    public Shape Tube(Vector3 from, Vector3 to, float fromRadius, float toRadius, Color fromColor, Color toColor, int columns = 7)
    {
        var way = to - from;
        var turn = Quaternion.FromTo(Vector3.Up, way);
        var first = _corners.Count;
        foreach (var (share, radius) in (ReadOnlySpan<(float, float)>)[(0, fromRadius * 0.5f), (0.06f, fromRadius), (0.94f, toRadius),
            (1, toRadius * 0.5f)])
        {
            for (var column = 0; column <= columns; column++)
            {
                var (z, x) = MathF.SinCos(MathF.Tau * column / columns);
                Add(from + way * share + turn * new Vector3(x * radius, 0, z * radius), Color.Lerp(fromColor, toColor, share));
            }
        }
        return Grid(first, columns, 3);
    }

    private Shape Grid(int first, int columns, int rows)
    {
        for (var row = 0; row < rows; row++)
        {
            for (var column = 0; column < columns; column++)
            {
                int at = first + row * (columns + 1) + column, above = at + columns + 1;
                _triangles.AddRange([at, above, above + 1, above + 1, at + 1, at]);
            }
        }
        return this;
    }

    /// <summary>A surface over a grid of points, such as ground.</summary>
    public Shape Sheet(int columns, int rows, Func<int, int, (Vector3 Place, Color Color)> at)
    {
        var first = _corners.Count;
        for (var row = 0; row <= rows; row++)
        {
            for (var column = 0; column <= columns; column++)
            {
                var (place, color) = at(column, row);
                Add(place, color);
            }
        }
        return Grid(first, columns, rows);
    }

    /// <summary>Adds another shape to this one.</summary>
    public Shape Add(Shape other, Vector3 place, float turn = 0, float size = 1)
    {
        var first = _corners.Count;
        var rotation = Quaternion.Euler(0, turn, 0);
        foreach (var corner in other._corners)
            _corners.Add(corner with { Place = place + rotation * corner.Place * size });
        foreach (var index in other._triangles) _triangles.Add(first + index);
        foreach (var lamp in other.Lamps) Lamps.Add(place + rotation * lamp * size);
        return this;
    }

    public bool HasShine => _corners.Exists(corner => corner.Shines);

    /// <summary>Only what shines, or only the rest. The two have different materials.</summary>
    public Shape Part(bool shines)
    {
        var (part, numbers) = (new Shape { IsClear = IsClear, InLightmap = InLightmap }, new int[_corners.Count]);
        for (var i = 0; i < _corners.Count; i++)
        {
            if (_corners[i].Shines != shines) continue;
            numbers[i] = part._corners.Count;
            part._corners.Add(_corners[i]);
        }
        part._triangles.AddRange(_triangles.Where(index => _corners[index].Shines == shines).Select(index => numbers[index]));
        return part;
    }

    /// <summary>The vertex normals.</summary>
    public Vector3[] Normals()
    {
        var normals = new Vector3[_corners.Count];
        for (var i = 0; i < _triangles.Count; i += 3)
        {
            var (a, b, c) = (_triangles[i], _triangles[i + 1], _triangles[i + 2]);
            var across = Vector3.Cross(_corners[b].Place - _corners[a].Place, _corners[c].Place - _corners[a].Place);
            (normals[a], normals[b], normals[c]) = (normals[a] + across, normals[b] + across, normals[c] + across);
        }
        for (var i = 0; i < normals.Length; i++)
            normals[i] = _corners[i].IsSoft || normals[i].LengthSquared < 1e-12f ? Vector3.Up : normals[i].Normalized;
        return normals;
    }
}
