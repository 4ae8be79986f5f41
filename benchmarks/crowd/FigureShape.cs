/*
 * Builds a skinned, vertex-coloured figure from simple solids. Make creates an empty shape, adds
 * the parts through Turn, Ball and Tube, and lets Finish turn the collected lists into a mesh.
 * Each solid notes the current vertex count, appends its rings through Add and then calls Grid to
 * join them with triangles. This works only if a solid adds its rings from the bottom up, with one
 * vertex more per ring than it has columns.
 */
using Mirad.Engine;
using Mirad.Maths;

namespace Mirad.Benchmarks;

/// <summary>
/// A character of about 1.6 m and 1,100 triangles. Each part is skinned to one bone, except the robe, which is
/// shared by the hips and legs.
/// </summary>
internal sealed class FigureShape
{
    /// <summary>Bones by name, with their parent and rest position.</summary>
    public static readonly (string Name, string Parent, Vector3 Place)[] Bones =
    [
        ("hips", "", new(0, 0.62f, 0)),
        ("chest", "hips", new(0, 0.86f, 0)),
        ("head", "chest", new(0, 1.1f, 0)),
        ("arm_L", "chest", new(-0.17f, 1.02f, 0)), ("hand_L", "arm_L", new(-0.29f, 0.8f, 0)),
        ("arm_R", "chest", new(0.17f, 1.02f, 0)), ("hand_R", "arm_R", new(0.29f, 0.8f, 0)),
        ("leg_L", "hips", new(-0.09f, 0.58f, 0)), ("foot_L", "leg_L", new(-0.1f, 0.14f, 0)),
        ("leg_R", "hips", new(0.09f, 0.58f, 0)), ("foot_R", "leg_R", new(0.1f, 0.14f, 0)),
    ];

    /// <summary>
    /// Vertices, colours and weights run in parallel: Add appends one entry to each, so the same
    /// index describes the same vertex in all three. Triangles hold indices into them.
    /// </summary>
    private readonly List<Vector3> _vertices = [];
    private readonly List<Color32> _colors = [];
    private readonly List<BoneWeight> _weights = [];
    private readonly List<int> _triangles = [];

    /// <param name="robe">The colour, which differs between characters.</param>
    public static Mesh Make(Color robe, Color hair)
    {
        // A new instance per call, so the lists start empty and figures share no vertices.
        var shape = new FigureShape();
        Color skin = new(1, 0.86f, 0.76f), trim = Color.Lerp(robe, Color.White, 0.62f), dark = new(0.22f, 0.2f, 0.28f);

        // The robe: wide at the hem, narrow at the belt, with a light sash and a collar.
        shape.Turn(14,
        [
            (0.3f, 0.235f, robe * 0.82f, "legs"), (0.34f, 0.25f, robe * 0.9f, "legs"), (0.5f, 0.2f, robe, "hips"), (0.64f, 0.145f, robe, "hips"),
            (0.66f, 0.15f, trim, "hips"), (0.73f, 0.145f, trim, "hips"), (0.74f, 0.14f, robe, "chest"), (0.92f, 0.165f, robe, "chest"),
            (1.03f, 0.13f, robe, "chest"), (1.06f, 0.075f, trim, "chest"), (1.12f, 0.06f, skin, "chest"),
        ], 0.8f);

        shape.Ball(new(0, 1.3f, 0.005f), new(0.185f, 0.19f, 0.18f), "head", skin, 14, 10);
        // The hair: a cap that leaves the face free, a bun and two locks.
        shape.Ball(new(0, 1.34f, -0.035f), new(0.205f, 0.2f, 0.19f), "head", hair, 14, 8);
        shape.Ball(new(0, 1.52f, -0.08f), new(0.075f, 0.075f, 0.075f), "head", hair * 1.15f, 8, 6);
        shape.Ball(new(-0.165f, 1.22f, 0.05f), new(0.035f, 0.13f, 0.05f), "head", hair, 6, 6);
        shape.Ball(new(0.165f, 1.22f, 0.05f), new(0.035f, 0.13f, 0.05f), "head", hair, 6, 6);
        // Left and right differ only in the sign of x. The suffix chosen here must complete a name
        // in Bones, such as "arm_L".
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            var mark = side < 0 ? "_L" : "_R";
            shape.Ball(new(side * 0.07f, 1.285f, 0.176f), new(0.02f, 0.034f, 0.012f), "head", dark, 6, 5);
            // Sleeves get wider towards the hand.
            shape.Tube(new(side * 0.15f, 1.0f, 0), new(side * 0.3f, 0.78f, 0), 0.055f, 0.085f, "arm" + mark, robe, trim, 8);
            shape.Ball(new(side * 0.315f, 0.75f, 0), new(0.042f, 0.05f, 0.042f), "hand" + mark, skin, 7, 5);
            shape.Tube(new(side * 0.09f, 0.55f, 0), new(side * 0.1f, 0.12f, 0), 0.07f, 0.05f, "leg" + mark, trim * 0.85f, trim * 0.85f, 7);
            shape.Ball(new(side * 0.1f, 0.06f, 0.035f), new(0.06f, 0.06f, 0.1f), "foot" + mark, dark * 1.4f, 8, 5);
        }
        return shape.Finish();
    }

    /// <summary>Rings around the vertical axis: height, radius, colour and bone.</summary>
    private void Turn(int columns, (float Height, float Radius, Color Color, string Bone)[] rings, float depth)
    {
        // The part's vertices follow those of earlier parts, so Grid needs the index at which they
        // begin.
        var first = _vertices.Count;
        // Rings must be listed from the lowest up, because Grid takes the next ring as the upper
        // one. Two rings close together, as at 0.64 and 0.66, keep the change from robe to sash
        // short.
        foreach (var (height, radius, color, bone) in rings)
            for (var column = 0; column <= columns; column++)
            {
                // SinCos returns the sine first, hence z before x. The last column repeats the
                // position of the first and closes the ring: 14 columns make 15 vertices.
                var (z, x) = MathF.SinCos(MathF.Tau * column / columns);
                Add(new(x * radius, height, z * radius * depth), color, bone);
            }
        Grid(first, columns, rings.Length - 1);
    }

    private void Ball(Vector3 center, Vector3 radius, string bone, Color color, int columns, int rows)
    {
        var first = _vertices.Count;
        for (var row = 0; row <= rows; row++)
            for (var column = 0; column <= columns; column++)
            {
                // Rows run from the lower pole to the upper one. With 10 rows, row 0 gives height
                // -1 and ring 0, row 5 gives 0 and 1, row 10 gives 1 and 0. At a pole all columns
                // fall on one point.
                var (height, ring) = MathF.SinCos(MathF.PI * ((float)row / rows - 0.5f));
                var (z, x) = MathF.SinCos(MathF.Tau * column / columns);
                Add(center + Vector3.Scale(new(x * ring, height, z * ring), radius), color, bone);
            }
        Grid(first, columns, rows);
    }

    private void Tube(Vector3 top, Vector3 bottom, float topRadius, float bottomRadius, string bone, Color color, Color edge, int columns)
    {
        var down = bottom - top;
        // The rings are laid out for a tube that hangs straight down; this rotation tilts them to
        // the real direction.
        var turn = Quaternion.FromTo(Vector3.Down, down);
        var first = _vertices.Count;
        const int rings = 4;
        // Counts down, so that the bottom ring is added first as Grid expects. Counting up would
        // turn the triangles the other way round.
        for (var ring = rings; ring >= 0; ring--)
            for (var column = 0; column <= columns; column++)
            {
                var way = (float)ring / rings;
                // The top ring is drawn in to 0.6 of its radius. A sleeve therefore has 0.033 at
                // the top, 0.07 halfway and 0.085 at the hand.
                var radius = Numbers.Lerp(topRadius, bottomRadius, way) * (ring == 0 ? 0.6f : 1);
                var (z, x) = MathF.SinCos(MathF.Tau * column / columns);
                Add(top + down * way + turn * new Vector3(x * radius, 0, z * radius), ring == rings ? edge : color, bone);
            }
        Grid(first, columns, rings);
    }

    private void Add(Vector3 position, Color color, string bone)
    {
        _vertices.Add(position);
        // Alpha is set to 1 here, whatever the shading factors in Make did to it.
        _colors.Add(color.WithAlpha(1));
        // "legs" is not a bone but a mark for vertices shared by three bones. Every other name
        // gets the full weight of its own bone.
        _weights.Add(bone == "legs" ? BetweenLegs(position.x) : new BoneWeight { Bone0 = Number(bone), Weight0 = 1 });
    }

    /// <summary>The hem follows both legs, each side mostly its own.</summary>
    private static BoneWeight BetweenLegs(float x)
    {
        // The hips hold half the weight and the legs divide the other half by x. In the middle
        // each leg gets 0.25, at x = 0.12 the right one gets 0.375 and the left 0.125, and from
        // 0.24 outwards one leg has all 0.5. The sum stays 1.
        var right = Math.Clamp(x / 0.24f * 0.5f + 0.5f, 0, 1) * 0.5f;
        return new BoneWeight
        {
            Bone0 = Number("hips"), Weight0 = 0.5f, Bone1 = Number("leg_R"), Weight1 = right, Bone2 = Number("leg_L"), Weight2 = 0.5f - right,
        };
    }

    /// <summary>
    /// The position in Bones is the bone's number in the weights, and Finish writes bind poses and
    /// names in the same order. The name must exist there, since FindIndex returns -1 otherwise.
    /// </summary>
    private static byte Number(string bone) => (byte)Array.FindIndex(Bones, b => b.Name == bone);

    private void Grid(int first, int columns, int rows)
    {
        for (var row = 0; row < rows; row++)
            for (var column = 0; column < columns; column++)
            {
                // A ring is columns + 1 vertices long. With first 0 and 14 columns, row 1 and
                // column 2 give 17, and 32 above it; the cell becomes triangles 17, 32, 33 and 33,
                // 18, 17.
                int at = first + row * (columns + 1) + column, above = at + columns + 1;
                _triangles.AddRange([at, above, above + 1, above + 1, at + 1, at]);
            }
    }

    private Mesh Finish()
    {
        // A bind pose only subtracts the bone's place, so the places in Bones are measured from
        // the figure's origin, not from the parent, and bones have no rotation at rest.
        var mesh = new Mesh
        {
            Name = "figure", Vertices = [.. _vertices], Colors = [.. _colors], BoneWeights = [.. _weights], Triangles = [.. _triangles],
            BindPoses = [.. Bones.Select(b => Matrix4x4.Translate(-b.Place))], BoneNames = [.. Bones.Select(b => b.Name)],
        };
        mesh.RecalculateNormals();
        mesh.RecalculateBounds();
        return mesh;
    }
}
