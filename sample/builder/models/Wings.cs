/*
 * Builds a model of two feathered wings, with its clips, as the bytes of one model file. Make
 * fills one shape by calling AddWing for each side, and Beat poses the wing bones for the clips.
 * Both depend on Bones: AddWing takes a bone's index in it, 2 or 3, and Beat uses the names.
 */
using Mirad.Maths;
using static Mirad.Sample.Palette;

namespace Mirad.Sample;

/// <summary>A pair of wings, with the origin between the shoulders.</summary>
internal static class Wings
{
    private const int Feathers = 9;

    private static readonly ModelFile.Bone[] Bones =
        [new("root", -1, default), new("spine", 0, default), new("wing_L", 1, new(-0.04f, 0, 0)), new("wing_R", 1, new(0.04f, 0, 0))];

    public static byte[] Make()
    {
        var shape = new Shape();
        AddWing(shape, 2, -1);
        AddWing(shape, 3, 1);
        // The game cycles through these: folded, spreading, spread, folding.
        var moves = new Moves(Bones)
            .Add("idle", 2, (pose, time) => Beat(pose, time, 0))
            .Add("idle_3", 1, (pose, time) => Beat(pose, time, Moves.Rise(time, 0, 1)))
            .Add("show", 1.4f, (pose, time) => Beat(pose, time, 1))
            .Add("idle_4", 1, (pose, time) => Beat(pose, time, 1 - Moves.Rise(time, 0, 1)));
        // The game draws this material after the effects. Bodies that shared it would cover those in front of them.
        return ModelFile.Write(Bones, [("feathers", "feathers", shape)], moves.Clips);
    }

    private static void AddWing(Shape shape, int bone, int side)
    {
        shape.Bone = bone;
        Vector3 shoulder = new(side * 0.04f, 0, -0.03f), wrist = new(side * 0.52f, 0.42f, -0.06f);
        shape.Tube(shoulder, wrist, 0.05f, 0.035f, Gold, Glow, 6);
        for (var i = 0; i < Feathers; i++)
        {
            var share = i / (Feathers - 1f);
            // The feathers fan out from 80 degrees below the horizontal, for the first, to 20
            // above it, for the last (80 - 1 * 100).
            var (down, outward) = MathF.SinCos((80 - share * 100) * MathF.PI / 180);
            // From the seventh feather on, all sit on the wrist, as 0.2 + 0.75 * 1.1 is over 1.
            // The small steps in depth keep overlapping feathers out of one plane.
            var quill = Vector3.Lerp(shoulder, wrist, MathF.Min(1, 0.2f + share * 1.1f)) + new Vector3(0, 0, -0.004f * i);
            var length = new Vector3(side * outward, -down, 0) * (0.42f + share * 0.34f);
            var width = new Vector3(side * down, outward, 0) * 0.075f;
            var color = Color.Lerp(Color.White, Glow, share * share * 0.7f) * (i % 2 == 0 ? 1 : 0.93f);
            Vector3 one = quill + length * 0.65f + width, other = quill + length * 0.65f - width;
            // Twice, with the corners in opposite order, so that a feather has a face to either
            // side.
            shape.Face(color, quill, one, quill + length, other).Face(color, quill, other, quill + length, one);
        }
    }

    private static void Beat(Moves.Pose pose, float time, float spread)
    {
        var beat = MathF.Sin(time * MathF.Tau);
        // Folded, back swings between 16 and 40 degrees; spread, between 0 and 24. Opposite signs
        // below mirror the two sides.
        float back = 28 - 16 * spread + beat * 12, up = 14 * spread + beat * 4;
        pose.Turn("wing_L", 0, -back, -up).Turn("wing_R", 0, back, up);
    }
}
