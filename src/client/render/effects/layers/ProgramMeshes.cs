/*
 * Turns a mesh type and four numbers into a new mesh. Make picks a builder, which lists corners as
 * pairs of a place and a texture coordinate. Card and Tube pass them to Strip, which derives the
 * triangles from the corners' order, while Disc and Fan index theirs around a centre corner.
 * Nothing is cached here, so the caller owns the result and has to destroy it, as VFXLayerMesh
 * does.
 */
namespace Mirad;

/// <summary>Generates the meshes of mesh layers from a few parameters. All but the tube are flat. Effects are drawn double-sided.</summary>
public static class ProgramMeshes
{
    /// <summary>
    /// With fewer than three sides a tube would enclose nothing, and zero sides would divide by
    /// zero.
    /// </summary>
    private const int DegreesOfASector = 10, MinSides = 3;

    /// <summary>Null for a type that brings its own mesh.</summary>
    public static Mesh? Make(MeshType type, Vector4 p) => type switch
    {
        MeshType.MT_PATCH => Card(halfWidth: p.x / 2, from: -p.y / 2, to: p.y / 2),
        MeshType.MT_RECT_PATCH => Card(halfWidth: p.x, from: 0, to: 2 * p.y),
        MeshType.MT_CYLINDER => Tube(upperRadius: p.x, lowerRadius: p.y, height: p.z, sides: Math.Max((int)p.w, MinSides)),
        MeshType.MT_CIRCLE_PATCH => Disc(radius: p.x),
        MeshType.MT_FAN_PATCH => Fan(radius: p.x, degrees: p.y),
        _ => null,
    };

    /// <summary>Creates a triangle for each three consecutive indices.</summary>
    public static int[] ConvertIndiceListToTriangleList(int[] aIndiceList) =>
        [.. Enumerable.Range(0, Math.Max(aIndiceList.Length - 2, 0)).SelectMany(first => aIndiceList[first..(first + 3)])];

    /// <summary>
    /// With p = (2, 4), MT_PATCH spans x -1 to 1 and z -2 to 2, but MT_RECT_PATCH spans x -2 to 2
    /// and z 0 to 8.
    /// </summary>
    private static Mesh Card(float halfWidth, float from, float to) => Strip(
    [
        (new(-halfWidth, 0, to), new(0, 1)), (new(-halfWidth, 0, from), new(0, 0)),
        (new(halfWidth, 0, to), new(1, 1)), (new(halfWidth, 0, from), new(1, 0)),
    ]);

    private static Mesh Tube(float upperRadius, float lowerRadius, float height, int sides)
    {
        var corners = new List<(Vector3, Vector2)>();
        // Runs once more than there are sides: the last pair repeats the first place with u = 1,
        // so the texture closes at the seam.
        for (var side = 0; side <= sides; side++)
        {
            var around = (float)side / sides;
            var (sin, cos) = MathF.SinCos(MathF.Tau * around);
            corners.Add((new(upperRadius * cos, height, upperRadius * sin), new(around, 0)));
            corners.Add((new(lowerRadius * cos, 0, lowerRadius * sin), new(around, 1)));
        }
        return Strip(corners);
    }

    // Every sector exists twice, because the colours of existing effects were chosen for that.
    private static Mesh Disc(float radius)
    {
        const int Sectors = 360 / DegreesOfASector;
        List<(Vector3, Vector2)> corners = [(Vector3.Zero, new(0.5f, 0.5f))];
        var triangles = new List<int>();
        for (var sector = 1; sector <= Sectors; sector++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * sector / Sectors);
            corners.Add((new(radius * cos, 0, radius * sin), new(cos / 2 + 0.5f, sin / 2 + 0.5f)));
            // Joins the last sector to the first rim corner: 36 % 36 + 1 = 1, as corner 0 is the
            // centre.
            var next = sector % Sectors + 1;
            triangles.AddRange([0, next, sector, next, sector, 0]);
        }
        return Build(corners, [.. triangles]);
    }

    // It opens around the z axis, and the texture is stretched to fit.
    private static Mesh Fan(float radius, float degrees)
    {
        var sectors = (int)MathF.Ceiling(degrees / DegreesOfASector);
        // An angle of zero or less gives an empty mesh, not null, and returns before the division
        // by sectors.
        if (sectors < 1) return new();
        var opening = float.DegreesToRadians(degrees);
        // Extent of the fan in radii. At 60 degrees the half width is sin 30 = 0.5 and the depth
        // 1; at 360 they are 1 and 2, which puts the tip at v = 0.5.
        float halfWidth = degrees < 180 ? MathF.Sin(opening / 2) : 1, depth = degrees > 180 ? 1 - MathF.Cos(opening / 2) : 1;
        var behindTip = (depth - 1) / depth;
        List<(Vector3, Vector2)> corners = [(Vector3.Zero, new(0.5f, behindTip))];
        for (var edge = 0; edge <= sectors; edge++)
        {
            var (sin, cos) = MathF.SinCos(opening / sectors * (edge - sectors / 2));
            corners.Add((new(radius * sin, 0, radius * cos), new(sin / halfWidth / 2 + 0.5f, behindTip + cos / depth)));
        }
        return Build(corners, [.. Enumerable.Range(1, sectors).SelectMany(edge => (int[])[0, edge, edge + 1])]);
    }

    /// <summary>
    /// Four corners give the triangles 0-1-2 and 1-2-3, which face opposite ways, so this relies on
    /// double-sided drawing.
    /// </summary>
    private static Mesh Strip(List<(Vector3, Vector2)> corners) =>
        Build(corners, ConvertIndiceListToTriangleList([.. Enumerable.Range(0, corners.Count)]));

    private static Mesh Build(List<(Vector3 Place, Vector2 Uv)> corners, int[] triangles)
    {
        var mesh = new Mesh
        {
            Vertices = [.. corners.Select(corner => corner.Place)],
            Uv = [.. corners.Select(corner => corner.Uv)],
            Colors = [.. corners.Select(_ => (Color32)Color.White)],
            Triangles = triangles,
        };
        mesh.RecalculateBounds();
        return mesh;
    }
}
