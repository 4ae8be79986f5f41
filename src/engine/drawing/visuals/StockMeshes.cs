/*
 * Builds simple shapes in code, each as a mesh with a single part. The fixed shapes are made on
 * first read and kept in static fields, while a ball is built anew at each call. The builders fill
 * lists of vertices, normals, texture coordinates and indices in step, with front faces clockwise,
 * and pass them to one method that makes the mesh and its bounds. Flat sheets and cubes write
 * their own triangles; round shapes and the cylinder's wall share a grid helper that relies on
 * their vertex order.
 */
namespace Mirad.Engine;

/// <summary>Primitive meshes.</summary>
public static class StockMeshes
{
    /// <summary>
    /// Users of a shape share one instance, so a change to its arrays shows wherever it is drawn.
    /// </summary>
    private static Mesh? _cube, _skyCube, _quad, _sphere, _cylinder, _capsule, _plane;

    /// <summary>1 m wide.</summary>
    public static Mesh Of(PrimitiveShape shape) => shape switch
    {
        PrimitiveShape.Sphere => Sphere,
        PrimitiveShape.Capsule => Capsule,
        PrimitiveShape.Cylinder => Cylinder,
        PrimitiveShape.Cube => Cube,
        PrimitiveShape.Plane => Plane,
        _ => Quad,
    };

    public static Mesh Cube => _cube ??= MakeCube(0.5f, false);

    /// <summary>Visible from the inside, from -1 to 1.</summary>
    internal static Mesh SkyCube => _skyCube ??= MakeCube(1, true);

    /// <summary>1 m wide, facing -z.</summary>
    public static Mesh Quad => _quad ??= Flat("quad", 1, new Vector3(1, 0, 0), new Vector3(0, 1, 0));

    /// <summary>10 m wide, facing up.</summary>
    public static Mesh Plane => _plane ??= Flat("plane", 10, new Vector3(10, 0, 0), new Vector3(0, 0, 10));

    /// <summary>1 m in diameter.</summary>
    public static Mesh Sphere => _sphere ??= MakeRound("sphere", 0, 24, 16);

    /// <summary>Creates a sphere, 1 m in diameter, with this many segments around and from pole to pole.</summary>
    public static Mesh Ball(int around, int upwards) => MakeRound("ball", 0, around, upwards);

    /// <summary>1 m in diameter, 2 m high.</summary>
    public static Mesh Capsule => _capsule ??= MakeRound("capsule", 0.5f, 24, 16);

    /// <summary>1 m in diameter, 2 m high.</summary>
    public static Mesh Cylinder => _cylinder ??= MakeCylinder(24);

    /// <summary>
    /// Spans a sheet centred on the origin by two edge vectors. It has one more vertex than cells
    /// in each direction: 10 cells give 121 vertices and 200 triangles.
    /// </summary>
    private static Mesh Flat(string name, int cells, Vector3 across, Vector3 along)
    {
        // The order of the cross product decides the facing: y cross x gives -z for the quad, z
        // cross x gives +y for the plane.
        Vector3 corner = (across + along) * -0.5f, normal = Vector3.Cross(along, across).Normalized;
        List<Vector3> vertices = [];
        List<Vector2> uv = [];
        List<int> triangles = [];
        for (var row = 0; row <= cells; row++)
            for (var column = 0; column <= cells; column++)
            {
                var at = new Vector2((float)column / cells, (float)row / cells);
                vertices.Add(corner + across * at.x + along * at.y);
                uv.Add(at);
                // The last row and column only close the cells before them and start none of their
                // own.
                if (row == cells || column == cells) continue;
                int first = row * (cells + 1) + column, above = first + cells + 1;
                triangles.AddRange([first, above, above + 1, above + 1, first + 1, first]);
            }
        return Make(name, vertices, [.. vertices.Select(_ => normal)], uv, triangles);
    }

    /// <summary>
    /// Each face gets four vertices of its own, 24 in all, because corners shared between faces
    /// could not hold a separate normal for each.
    /// </summary>
    private static Mesh MakeCube(float half, bool inside)
    {
        List<Vector3> vertices = [], normals = [];
        List<Vector2> uv = [];
        List<int> triangles = [];
        ReadOnlySpan<Vector3> faces = [Vector3.Right, Vector3.Left, Vector3.Up, Vector3.Down, Vector3.Forward, Vector3.Back];
        foreach (var face in faces)
        {
            // The up vector must not be parallel to the face's direction, or the cross product
            // below would be zero and the face would collapse.
            var up = MathF.Abs(face.y) > 0.5f ? Vector3.Forward : Vector3.Up;
            var right = Vector3.Cross(face, up);
            var first = vertices.Count;
            for (var corner = 0; corner < 4; corner++)
            {
                // Corners run lower left, upper left, upper right, lower right, which is clockwise
                // seen from outside.
                float x = corner is 0 or 1 ? -1 : 1, y = corner is 0 or 3 ? -1 : 1;
                vertices.Add((face + right * x + up * y) * half);
                normals.Add(inside ? -face : face);
                uv.Add(new Vector2(x * 0.5f + 0.5f, y * 0.5f + 0.5f));
            }
            // Swapping two indices in each triangle reverses the winding, so that the front is
            // seen from within, matching the flipped normals.
            triangles.AddRange(inside
                ? [first, first + 2, first + 1, first, first + 3, first + 2]
                : [first, first + 1, first + 2, first, first + 2, first + 3]);
        }
        return Make(inside ? "sky" : "cube", vertices, normals, uv, triangles);
    }

    /// <summary>A sphere, 1 m in diameter, with its halves moved apart.</summary>
    private static Mesh MakeRound(string name, float apart, int columns, int rows)
    {
        List<Vector3> vertices = [], normals = [];
        List<Vector2> uv = [];
        List<int> triangles = [];
        for (var row = 0; row <= rows; row++)
            for (var column = 0; column <= columns; column++)
            {
                // The angle runs from -90 degrees at the bottom pole to 90 at the top. With 16
                // rows, row 8 is the equator, with height 0 and ring 1.
                var (height, ring) = MathF.SinCos(MathF.PI * ((float)row / rows - 0.5f));
                var (z, x) = MathF.SinCos(MathF.Tau * column / columns);
                var normal = new Vector3(x * ring, height, z * ring);
                normals.Add(normal);
                // With 16 rows and 0.5 apart, rows 0 to 7 move down and rows 8 to 16 up, so the
                // poles land at -1 and 1. The grid strip between rows 7 and 8 stretches into the
                // capsule's wall.
                vertices.Add(normal * 0.5f + Vector3.Up * (row * 2 < rows ? -apart : apart));
                uv.Add(new Vector2((float)column / columns, (float)row / rows));
            }
        AddGrid(triangles, columns, rows);
        return Make(name, vertices, normals, uv, triangles);
    }

    /// <summary>
    /// The wall comes first, as two rings at heights -1 and 1, then the two caps. The caps repeat
    /// the rim's positions because their normals point along the axis instead of outwards.
    /// </summary>
    private static Mesh MakeCylinder(int columns)
    {
        List<Vector3> vertices = [], normals = [];
        List<Vector2> uv = [];
        List<int> triangles = [];
        for (var row = 0; row <= 1; row++)
            for (var column = 0; column <= columns; column++)
            {
                var (z, x) = MathF.SinCos(MathF.Tau * column / columns);
                vertices.Add(new Vector3(x * 0.5f, row * 2 - 1, z * 0.5f));
                normals.Add(new Vector3(x, 0, z));
                uv.Add(new Vector2((float)column / columns, row));
            }
        AddGrid(triangles, columns, 1);
        for (var side = -1; side <= 1; side += 2)
        {
            // Index of the cap's centre; its rim follows directly. With 24 columns the centres are
            // 50 and 76.
            var middle = vertices.Count;
            vertices.Add(Vector3.Up * side);
            normals.Add(Vector3.Up * side);
            uv.Add(new Vector2(0.5f, 0.5f));
            for (var column = 0; column <= columns; column++)
            {
                var (z, x) = MathF.SinCos(MathF.Tau * column / columns);
                vertices.Add(new Vector3(x * 0.5f, side, z * 0.5f));
                normals.Add(Vector3.Up * side);
                uv.Add(new Vector2(x * 0.5f + 0.5f, z * 0.5f + 0.5f));
                // The closing rim vertex is still needed by the previous triangle, but starts none
                // itself.
                if (column == columns) break;
                int from = middle + 1 + column, to = from + 1;
                // Seen from above, the rim runs anticlockwise, so the top cap takes it backwards
                // and the bottom cap forwards to be clockwise from outside.
                triangles.AddRange(side > 0 ? [middle, to, from] : [middle, from, to]);
            }
        }
        return Make("cylinder", vertices, normals, uv, triangles);
    }

    /// <summary>
    /// Expects the vertices row by row from index 0, with columns + 1 in each row. The extra column
    /// repeats the first position with a texture coordinate of 1, so the texture doesn't run
    /// backwards across the seam.
    /// </summary>
    private static void AddGrid(List<int> triangles, int columns, int rows)
    {
        for (var row = 0; row < rows; row++)
            for (var column = 0; column < columns; column++)
            {
                // With 24 columns, cell 0 of row 1 has first = 25 and above = 50.
                int first = row * (columns + 1) + column, above = first + columns + 1;
                triangles.AddRange([first, above, above + 1, above + 1, first + 1, first]);
            }
    }

    private static Mesh Make(string name, List<Vector3> vertices, List<Vector3> normals, List<Vector2> uv, List<int> triangles)
    {
        // Assigning the vertices doesn't update the bounds, so they are computed afterwards;
        // renderers take their world box from them.
        var mesh = new Mesh { Name = name, Vertices = [.. vertices], Normals = [.. normals], Uv = [.. uv], Triangles = [.. triangles] };
        mesh.RecalculateBounds();
        return mesh;
    }
}
