using Mirad.Maths;
using static Mirad.Sample.Palette;

namespace Mirad.Sample;

/// <summary>The faces of people. Talks and the hero's panel show them from near.</summary>
internal static class Faces
{
    private static readonly Vector3 Head = new(0, 1.5f, 0.01f), HeadRadius = new(0.18f, 0.19f, 0.18f);

    public static void Add(Shape body, Color brows)
    {
        body.Ball(Head, HeadRadius, Skin, Skin, 16, 10);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            AddEye(body, side);
            AddStroke(body, brows, 0.007f, OnFace(side * 0.04f, 1.562f), OnFace(side * 0.072f, 1.572f), OnFace(side * 0.104f, 1.563f));
            // Half a smile.
            AddStroke(body, Lips, 0.0055f, OnFace(0, 1.418f), OnFace(side * 0.018f, 1.421f), OnFace(side * 0.034f, 1.43f));
            AddCheek(body, side);
        }
    }

    /// <summary>Around the chin, down to a tip on the chest, with a moustache.</summary>
    public static void AddBeard(Shape body, Color hair)
    {
        body.Ball(new(0, 1.4f, 0.055f), new(0.168f, 0.1f, 0.15f), hair * 0.92f, hair, 12, 7);
        const int Columns = 10;
        (float Height, float Ahead, float Width, float Depth)[] rings =
            [(1.07f, 0.235f, 0.002f, 0.002f), (1.14f, 0.205f, 0.045f, 0.035f), (1.24f, 0.175f, 0.09f, 0.055f), (1.34f, 0.14f, 0.115f, 0.075f),
                (1.43f, 0.12f, 0.09f, 0.07f)];
        body.Sheet(Columns, rings.Length - 1, (column, row) =>
        {
            var (height, ahead, width, depth) = rings[row];
            var (z, x) = MathF.SinCos(MathF.Tau * column / Columns);
            return (new(x * width, height, ahead + z * depth), hair * (1.1f - row * 0.04f));
        });
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            AddStroke(body, hair * 1.12f, 0.018f, new(0, 1.447f, 0.192f), new(side * 0.05f, 1.437f, 0.19f), new(side * 0.1f, 1.4f, 0.16f));
    }

    private static void AddEye(Shape body, int side)
    {
        // Both eyes have their spark on the same side, as from one lamp.
        const float Lamp = -0.008f;
        body.Ball(OnFace(side * 0.07f, 1.5f), new(0.026f, 0.041f, 0.012f), Ink, Ink, 10, 6)
            .Ball(OnFace(side * 0.07f + Lamp, 1.517f, 0.01f), new(0.009f, 0.012f, 0.005f), Color.White, Color.White, 6, 4);
    }

    /// <summary>Red in the middle, and like the skin at its edge.</summary>
    private static void AddCheek(Shape body, int side)
    {
        const int Columns = 10, Rings = 2;
        body.Sheet(Columns, Rings, (column, ring) =>
        {
            var (up, across) = MathF.SinCos(MathF.Tau * column / Columns);
            var share = ring / (float)Rings;
            var place = OnFace(side * 0.108f + across * 0.034f * share, 1.447f + up * 0.024f * share, 0.002f * (1 - share));
            return (place, Color.Lerp(Blush, Skin, share));
        });
    }

    private static void AddStroke(Shape body, Color color, float width, params ReadOnlySpan<Vector3> points)
    {
        for (var i = 1; i < points.Length; i++)
            body.Tube(points[i - 1], points[i], width, i == points.Length - 1 ? width * 0.6f : width, color, color, 5);
    }

    /// <summary>The point of the face at this distance from its middle line and at this height.</summary>
    private static Vector3 OnFace(float x, float y, float ahead = 0)
    {
        var (across, up) = (x / HeadRadius.x, (y - Head.y) / HeadRadius.y);
        return new(x, y, Head.z + HeadRadius.z * MathF.Sqrt(1 - across * across - up * up) + ahead);
    }
}
