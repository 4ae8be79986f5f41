/*
 * Builds the scenery around the origin: light, fog, sky, ground and 130 scattered objects. Make
 * sets the render settings, creates the meshes once and puts them into the world through Place.
 * HeightAt is the single source of the terrain's shape, used both for the ground's vertices and
 * for standing objects on it. Ground, Tree and Stone each compute vertices, colours and triangles
 * and pass them to Finish.
 */
using Mirad.Engine;
using Mirad.Maths;

namespace Mirad.Benchmarks;

/// <summary>A meadow with a round square in the centre, trees, stones and fog.</summary>
internal static class Landscape
{
    /// <summary>
    /// Side length of the ground, which reaches from -60 to 60 on both axes.
    /// </summary>
    private const float Size = 120;

    public static float HeightAt(float x, float z)
    {
        var away = MathF.Sqrt(x * x + z * z);
        var hills = MathF.Sin(x * 0.11f) * MathF.Cos(z * 0.13f) * 1.6f + MathF.Sin(x * 0.05f + z * 0.07f) * 2.2f + 1.5f;
        // Flat up to 15 from the centre, half the hills' height at 26 and all of it from 37 on.
        // Figures near the origin can therefore stand at height 0.
        return hills * Math.Clamp((away - 15) / 22, 0, 1);
    }

    public static void Make()
    {
        RenderSettings.Fog = true;
        (RenderSettings.FogColor, RenderSettings.FogStart, RenderSettings.FogEnd) = (new Color(0.8f, 0.87f, 0.9f), 16, 62);
        RenderSettings.AmbientColor = new Color(0.58f, 0.6f, 0.68f);
        RenderSettings.Skybox = new Material(Shader.Find("Carvane/Environment/Skybox")!) { Color = new Color(0.42f, 0.66f, 0.9f) };

        var sun = new GameObject("sun").Add<Light>();
        sun.Transform.EulerAngles = new Vector3(48, 145, 0);
        sun.Color = new Color(1, 0.95f, 0.84f);

        var lit = new Material(Shader.Find("Carvane/NoLit/Diffuse")!);
        Place("ground", Ground(), lit, Vector3.Zero, 1, 0);
        Mesh tree = Tree(new Color(0.56f, 0.78f, 0.42f)), blossom = Tree(new Color(1, 0.76f, 0.8f)), stone = Stone();
        // The fixed seed gives the same meadow on every run, which keeps measurements and pictures
        // comparable. One more or one less draw in the loop moves all later objects.
        var dice = new Random(7);
        for (var i = 0; i < 130; i++)
        {
            // Distances run from 15 to 57, outside the flat centre and inside the ground's edge at
            // 60.
            float angle = dice.NextSingle() * MathF.Tau, away = 15 + dice.NextSingle() * 42;
            var (z, x) = MathF.SinCos(angle);
            // Sunk by 0.1, so that the foot does not hover where the ground slopes.
            var place = new Vector3(x * away, HeightAt(x * away, z * away) - 0.1f, z * away);
            // Stones win over blossoms: 35 is divisible by both 5 and 7 and becomes a stone. The
            // 130 objects are 26 stones, 15 blossoming trees and 89 green ones.
            var mesh = i % 5 == 0 ? stone : i % 7 == 0 ? blossom : tree;
            Place(mesh.Name, mesh, lit, place, 0.8f + dice.NextSingle() * 0.7f, dice.NextSingle() * 360);
        }
    }

    private static void Place(string name, Mesh mesh, Material material, Vector3 position, float size, float turn)
    {
        var made = new GameObject(name);
        made.Transform.Position = position;
        made.Transform.EulerAngles = new Vector3(0, turn, 0);
        made.Transform.LocalScale = Vector3.One * size;
        // Objects of one kind share a mesh, and all share one material, so a change to either
        // shows on every one of them.
        made.Add<MeshFilter>().SharedMesh = mesh;
        made.Add<MeshRenderer>().SharedMaterial = material;
    }

    private static Mesh Ground()
    {
        const int cells = 72;
        // 72 cells need 73 vertices on a side, 5,329 in all.
        var vertices = new Vector3[(cells + 1) * (cells + 1)];
        var colors = new Color32[vertices.Length];
        List<int> triangles = [];
        Color meadow = new(0.6f, 0.74f, 0.46f), deep = new(0.42f, 0.6f, 0.42f), paving = new(0.86f, 0.8f, 0.7f);
        for (var row = 0; row <= cells; row++)
            for (var column = 0; column <= cells; column++)
            {
                float x = ((float)column / cells - 0.5f) * Size, z = ((float)row / cells - 0.5f) * Size;
                var at = row * (cells + 1) + column;
                vertices[at] = new Vector3(x, HeightAt(x, z), z);
                // The product of sines lies between -1 and 1 and is moved to between 0 and 1, so
                // the darker green takes at most 0.7 of the mix.
                var patches = MathF.Sin(x * 0.45f + MathF.Sin(z * 0.3f) * 2) * MathF.Sin(z * 0.4f) * 0.5f + 0.5f;
                var color = Color.Lerp(meadow, deep, patches * 0.7f);
                // Paving up to 10.5 from the centre, then a blend into grass that ends at 12.7,
                // still on the flat part.
                colors[at] = Color.Lerp(paving, color, Math.Clamp((MathF.Sqrt(x * x + z * z) - 10.5f) / 2.2f, 0, 1));
                // The last row and column have vertices but start no cell. Without this, indices
                // would run past the array or join the end of one row to the start of the next.
                if (row == cells || column == cells) continue;
                var above = at + cells + 1;
                triangles.AddRange([at, above, above + 1, above + 1, at + 1, at]);
            }
        return Finish("ground", vertices, colors, triangles);
    }

    private static Mesh Tree(Color leaves)
    {
        List<Vector3> vertices = [];
        List<Color32> colors = [];
        List<int> triangles = [];
        var ball = StockMeshes.Ball(11, 7);
        Add(StockMeshes.Cylinder, new(0, 0.8f, 0), new(0.22f, 0.85f, 0.22f), new Color(0.5f, 0.38f, 0.3f), new Color(0.6f, 0.46f, 0.36f));
        Add(ball, new(0, 2.1f, 0), new(2, 1.7f, 2), leaves * 0.78f, leaves);
        Add(ball, new(0.45f, 2.8f, 0.2f), new(1.4f, 1.3f, 1.4f), leaves * 0.9f, leaves * 1.12f);
        Add(ball, new(-0.4f, 2.6f, -0.3f), new(1.3f, 1.1f, 1.3f), leaves * 0.86f, leaves * 1.06f);
        return Finish("tree", [.. vertices], [.. colors], triangles);

        void Add(Mesh part, Vector3 place, Vector3 size, Color low, Color high)
        {
            // A part's indices count from its own first vertex, so they are shifted by the
            // vertices already collected.
            var first = vertices.Count;
            foreach (var vertex in part.Vertices)
            {
                vertices.Add(place + Vector3.Scale(vertex, size));
                // Shades from low at y = -0.5 to high at y = 0.5, measured in the part's own mesh
                // before scaling.
                colors.Add(Color.Lerp(low, high, vertex.y + 0.5f).WithAlpha(1));
            }
            foreach (var index in part.Triangles) triangles.Add(first + index);
        }
    }

    private static Mesh Stone()
    {
        var ball = StockMeshes.Ball(9, 6);
        var vertices = new Vector3[ball.Vertices.Length];
        for (var i = 0; i < vertices.Length; i++)
        {
            var at = ball.Vertices[i];
            // Shrinks or swells each vertex by a factor between 0.55 and 1.05. It depends on the
            // position alone, so vertices that coincide on the ball move together and no crack
            // opens.
            var dent = 0.8f + 0.25f * MathF.Sin(at.x * 7 + 1) * MathF.Sin(at.z * 6) * MathF.Cos(at.y * 5);
            vertices[i] = Vector3.Scale(at, new(1.2f, 0.9f, 1)) * dent;
        }
        return Finish("stone", vertices, [.. vertices.Select(v => (Color32)(new Color(0.66f, 0.66f, 0.68f) * (0.85f + v.y * 0.4f)).WithAlpha(1))],
            [.. ball.Triangles]);
    }

    private static Mesh Finish(string name, Vector3[] vertices, Color32[] colors, List<int> triangles)
    {
        var mesh = new Mesh { Name = name, Vertices = vertices, Colors = colors, Triangles = [.. triangles] };
        // Normals and bounds are computed from the vertices and triangles, so these must be set
        // first.
        mesh.RecalculateNormals();
        mesh.RecalculateBounds();
        return mesh;
    }
}
