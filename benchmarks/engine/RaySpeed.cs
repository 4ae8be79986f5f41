/*
 * Measures single rays that hit a wavy ground from above. All builds the ground as a grid in a
 * mesh collider, and each call of the action casts one ray at another place. There is no peer.
 */
using Mirad.Engine;
using Mirad.Maths;

namespace Mirad.Benchmarks;

/// <summary>A vertical ray cast on a terrain with 100,000 triangles.</summary>
internal static class RaySpeed
{
    /// <summary>
    /// 223 * 223 cells with two triangles each make 99,458.
    /// </summary>
    private const int Side = 224;

    public static IEnumerable<(string Name, Action Ours, Action Peer)> All()
    {
        using var game = new Game(new GameOptions { DataFolder = Path.Combine(Path.GetTempPath(), "mirad-benchmarks") });
        var vertices = new Vector3[Side * Side];
        for (var i = 0; i < vertices.Length; i++)
            vertices[i] = new(i % Side, MathF.Sin(i % Side * 0.1f) * MathF.Cos(i / Side * 0.1f) * 5f, i / Side);
        var triangles = new List<int>();
        for (var z = 0; z < Side - 1; z++)
            for (var x = 0; x < Side - 1; x++)
                triangles.AddRange([z * Side + x, (z + 1) * Side + x, z * Side + x + 1, z * Side + x + 1, (z + 1) * Side + x,
                    (z + 1) * Side + x + 1]);
        var mesh = new Mesh { Vertices = vertices, Triangles = [.. triangles] };
        new GameObject("ground").Add<MeshCollider>().SharedMesh = mesh;

        var at = 0;
        Ray Next()
        {
            // 7919 shares no factor with 40,000, so every place comes up once before one repeats.
            // The first ray is at x = 129.3, z = 49.7; all stay inside the grid's 0 to 223.
            at = (at + 7919) % (200 * 200);
            return new(new(10.3f + at % 200, 200f, 10.7f + at / 200), Vector3.Down);
        }

        yield return ("ray down on 100,000 triangles", () => Physics.Cast(Next(), 1000f, -1, out _), Comparison.None);
    }
}
