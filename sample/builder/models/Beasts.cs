/*
 * Builds the model file of a four-legged beast from a Look: a skeleton, one mesh and its
 * animations. Make takes the bones from Plan, the mesh from Body and the movements from Clips, and
 * hands them to ModelFile. Body picks a hound or a boar, then adds the saddle and the legs that
 * both share. The shape's Bone is state that carries over from call to call: set it before adding
 * the parts that shall move with that bone. Coordinates are those of a beast of size 1, with z
 * pointing forwards, and scaling comes last.
 */
using Mirad.Maths;
using static Mirad.Sample.Moves;
using static Mirad.Sample.Palette;

namespace Mirad.Sample;

/// <summary>Four-legged monsters and mounts.</summary>
internal static class Beasts
{
    /// <param name="Size">Scale relative to a wolf with a shoulder height of 0.9 m.</param>
    /// <param name="IsFierce">With knitted brows, slit eyes and fangs.</param>
    /// <param name="Mane">Its colour, or null without one.</param>
    public sealed record Look(Color Fur, Color Belly, float Size = 1, bool IsBoar = false, bool IsFierce = false, Color? Mane = null,
        bool Saddle = false);

    /// <summary>
    /// Positions are measured from the model's origin and not from the parent. A bone's index here
    /// is its number in the mesh and the file, and parents stand before their children. The mesh
    /// methods repeat these positions as plain numbers, so a joint moved here must be moved there
    /// too.
    /// </summary>
    private static readonly (string Name, string Parent, float X, float Y, float Z)[] Plan =
    [
        ("p_m_origin", "", 0, 0, 0), ("body", "p_m_origin", 0, 0.72f, 0), ("neck", "body", 0, 0.84f, 0.42f), ("head", "neck", 0, 0.98f, 0.62f),
            ("jaw", "head", 0, 0.92f, 0.7f), ("tail", "body", 0, 0.78f, -0.5f),
        ("front_L", "body", -0.15f, 0.66f, 0.32f), ("fore_L", "front_L", -0.15f, 0.34f, 0.34f), ("front_R", "body", 0.15f, 0.66f, 0.32f),
            ("fore_R", "front_R", 0.15f, 0.34f, 0.34f),
        ("back_L", "body", -0.15f, 0.66f, -0.38f), ("hind_L", "back_L", -0.15f, 0.34f, -0.42f), ("back_R", "body", 0.15f, 0.66f, -0.38f),
            ("hind_R", "back_R", 0.15f, 0.34f, -0.42f),
        ("slot_head01", "head", 0, 1.35f, 0.6f), ("slot_hit", "body", 0, 0.75f, 0.2f), ("slot_abdomen01", "body", 0, 0.6f, 0),
            ("p_m_center", "p_m_origin", 0, 0.7f, 0), ("slot_origin", "p_m_origin", 0, 0, 0),
        // The position of the rider's feet if it stood.
        ("slot_zuoqi", "body", 0, 0.58f, -0.08f),
    ];

    /// <summary>
    /// Gives -1 for a name that isn't in the plan. The root relies on this: its empty parent name
    /// becomes -1, but so does a misspelt bone, without an error.
    /// </summary>
    private static int Number(string bone) => Array.FindIndex(Plan, other => other.Name == bone);

    /// <summary>
    /// Bones, mesh and clips are each given the size separately; they must agree, or the mesh would
    /// no longer fit its joints.
    /// </summary>
    public static byte[] Make(Look look)
    {
        ModelFile.Bone[] bones = [.. Plan.Select(bone => new ModelFile.Bone(bone.Name, Number(bone.Parent),
            new Vector3(bone.X, bone.Y, bone.Z) * look.Size))];
        return ModelFile.Write(bones, [("body", "figure", Body(look))], Clips(bones, look.Size));
    }

    /// <summary>
    /// The parts are added at size 1 and the finished beast is copied once at its scale, so that no
    /// part needs to know the size.
    /// </summary>
    private static Shape Body(Look look)
    {
        var beast = new Shape();
        if (look.IsBoar) AddBoar(beast, look);
        else AddHound(beast, look);
        if (look.Saddle) AddSaddle(beast);
        AddLegs(beast, look);
        return look.Size == 1 ? beast : new Shape().Add(beast, default, 0, look.Size);
    }

    /// <summary>
    /// Reads Mane and IsFierce, which have no effect on a boar.
    /// </summary>
    private static void AddHound(Shape beast, Look look)
    {
        var (fur, belly) = (look.Fur, look.Belly);
        beast.Bone = Number("body");
        beast.Ball(new(0, 0.76f, 0.22f), new(0.25f, 0.27f, 0.36f), belly, fur, 12, 8)
            .Ball(new(0, 0.73f, -0.25f), new(0.21f, 0.22f, 0.36f), belly, fur * 0.95f, 12, 8);
        beast.Bone = Number("tail");
        beast.Tube(new(0, 0.8f, -0.48f), new(0, 0.58f, -0.98f), 0.09f, 0.05f, fur, belly, 8);
        beast.Bone = Number("neck");
        beast.Tube(new(0, 0.78f, 0.34f), new(0, 1.0f, 0.62f), 0.2f, 0.14f, fur, fur * 1.05f, 10);
        if (look.Mane is { } mane) AddMane(beast, mane);

        beast.Bone = Number("head");
        beast.Ball(new(0, 1.02f, 0.68f), new(0.155f, 0.15f, 0.18f), fur * 0.95f, fur * 1.08f, 12, 8)
            .Tube(new(0, 0.98f, 0.76f), new(0, 0.95f, 0.98f), 0.095f, 0.06f, belly, belly, 9)
            .Ball(new(0, 0.95f, 0.97f), new(0.06f, 0.058f, 0.03f), belly, belly, 9, 6)
            .Ball(new(0, 0.98f, 1), new(0.035f, 0.03f, 0.03f), Ink, Ink, 7, 5);
        // The side mirrors x: -1 is the left, as in the bones that end in _L.
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            AddEar(beast, fur, side, tipHeight: 1.3f);
            Vector3 eye = new(side * 0.085f, 1.06f, 0.82f);
            if (look.IsFierce)
            {
                // The pupil is four times as high as wide, which makes the slit. It is set forward
                // by 0.018 so that it stands out of the eyeball, which is 0.02 deep.
                beast.Ball(eye, new(0.026f, 0.028f, 0.02f), Gold, Gold, 8, 5)
                    .Ball(eye + new Vector3(side * 0.006f, 0, 0.018f), new(0.006f, 0.024f, 0.006f), Ink, Ink, 5, 4);
                AddBrow(beast, fur * 0.5f, new(0, 1.07f, 0.85f), new(side * 0.112f, 1.108f, 0.775f));
                // A fang, tapering downwards from the upper lip. It belongs to the head, so it
                // stays in place when the jaw opens.
                beast.Tube(new(side * 0.045f, 0.94f, 0.945f), new(side * 0.05f, 0.86f, 0.955f), 0.015f, 0.003f, Plaster, Color.White, 6);
            }
            else
                beast.Ball(eye, new(0.025f, 0.032f, 0.022f), Ink, Ink, 8, 6)
                    .Ball(eye + new Vector3(side * 0.008f, 0.012f, 0.016f), new(0.008f, 0.01f, 0.007f), Color.White, Color.White, 6, 4);
        }
        beast.Bone = Number("jaw");
        beast.Tube(new(0, 0.92f, 0.72f), new(0, 0.89f, 0.93f), 0.065f, 0.04f, belly * 0.85f, belly * 0.9f, 8)
            .Ball(new(0, 0.89f, 0.925f), new(0.04f, 0.038f, 0.02f), belly * 0.9f, belly * 0.9f, 8, 5);
    }

    /// <summary>Its weight is in its shoulders, and it carries its head low.</summary>
    private static void AddBoar(Shape beast, Look look)
    {
        var (fur, belly) = (look.Fur, look.Belly);
        beast.Bone = Number("body");
        beast.Ball(new(0, 0.78f, 0.2f), new(0.27f, 0.33f, 0.38f), belly, fur, 12, 8)
            .Ball(new(0, 0.7f, -0.26f), new(0.22f, 0.24f, 0.35f), belly, fur * 0.95f, 12, 8);
        const int Bristles = 9;
        for (var i = 0; i < Bristles; i++)
        {
            // Runs from 0 at the shoulders to 1 at the rump, hence the division by one less than
            // the count. The roots follow the falling back: 1.09 m high at the first bristle, 1.04
            // at the middle one and 0.89 at the last, while the bristles get shorter.
            var back = i / (Bristles - 1f);
            Vector3 root = new(0, 1.09f - 0.2f * back * back, 0.3f - 0.75f * back);
            beast.Tube(root, root + new Vector3(0, 0.11f - 0.05f * back, -0.08f), 0.035f, 0.004f, fur * 0.6f, Ink, 4);
        }
        beast.Bone = Number("tail");
        beast.Tube(new(0, 0.8f, -0.56f), new(0, 0.62f, -0.7f), 0.025f, 0.015f, fur, fur, 6);
        beast.Bone = Number("neck");
        beast.Tube(new(0, 0.82f, 0.36f), new(0, 0.82f, 0.66f), 0.25f, 0.16f, fur, fur, 10);

        beast.Bone = Number("head");
        beast.Ball(new(0, 0.82f, 0.7f), new(0.16f, 0.165f, 0.2f), fur * 0.95f, fur * 1.08f, 12, 8)
            .Tube(new(0, 0.8f, 0.78f), new(0, 0.73f, 1.06f), 0.125f, 0.075f, fur, fur * 1.2f, 9)
            .Ball(new(0, 0.73f, 1.065f), new(0.082f, 0.075f, 0.025f), Snout * 0.9f, Snout, 10, 6);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            // The boar's head is lower than the hound's, so the ear's roots drop by 0.18 to 0.95 m
            // at the inner corner; the tip's height is absolute and isn't lowered with them.
            AddEar(beast, fur, side, tipHeight: 1.1f, lower: 0.18f);
            beast.Ball(new(side * 0.028f, 0.735f, 1.088f), new(0.013f, 0.02f, 0.008f), Ink, Ink, 6, 4)
                .Ball(new(side * 0.1f, 0.862f, 0.843f), new(0.018f, 0.018f, 0.018f), Gold, Gold, 7, 5);
            AddBrow(beast, Ink, new(0, 0.87f, 0.89f), new(side * 0.125f, 0.91f, 0.8f));
            Vector3 lip = new(side * 0.07f, 0.7f, 0.96f), bend = new(side * 0.145f, 0.72f, 1.02f), tip = new(side * 0.16f, 0.85f, 1.05f);
            // The tusk is two tubes with a ball at the bend, slightly thicker than they are there,
            // which hides the joint.
            beast.Tube(lip, bend, 0.026f, 0.022f, Plaster, Plaster, 7).Ball(bend, new(0.024f, 0.024f, 0.024f), Plaster, Plaster, 7, 5)
                .Tube(bend, tip, 0.022f, 0.004f, Plaster, Color.White, 7);
        }
        beast.Bone = Number("jaw");
        beast.Tube(new(0, 0.72f, 0.76f), new(0, 0.67f, 0.97f), 0.08f, 0.05f, fur * 0.8f, fur * 0.9f, 8);
    }

    /// <summary>Three rows of tufts around the neck that point back.</summary>
    private static void AddMane(Shape beast, Color mane)
    {
        const int Tufts = 9;
        // The vector up is at right angles to along (0.24 * 0.28 - 0.28 * 0.24 = 0), so that up
        // and the x axis span a circle around the sloping neck.
        Vector3 neck = new(0, 0.76f, 0.32f), along = new(0, 0.24f, 0.28f), up = new Vector3(0, 0.28f, -0.24f).Normalized;
        for (var row = 0; row < 3; row++)
        {
            for (var i = 0; i < Tufts; i++)
            {
                // Every second row stands in the gaps of the first.
                var (side, top) = MathF.SinCos((i + row % 2 * 0.5f) * MathF.Tau / Tufts);
                var outwards = new Vector3(side, 0, 0) + up * top;
                var root = neck + along * (0.15f + row * 0.35f) + outwards * (0.17f - row * 0.02f);
                // Tufts on top are longer than those at the throat: 0.38 against about 0.22 m in
                // the first row. Subtracting the neck's direction below makes them lean back to
                // the body.
                var length = 0.3f + 0.08f * top - row * 0.03f;
                beast.Tube(root, root + (outwards * 0.75f - along.Normalized).Normalized * length, 0.085f, 0.004f, mane * 0.78f, mane, 5);
            }
        }
    }

    /// <summary>
    /// Adds to the bone that is set, so the caller must have chosen the head. Each triangle is
    /// added in both windings, so that the thin ear can be seen from either side.
    /// </summary>
    private static void AddEar(Shape beast, Color fur, int side, float tipHeight, float lower = 0)
    {
        Vector3 inner = new(side * 0.04f, 1.13f - lower, 0.64f), outer = new(side * 0.14f, 1.1f - lower, 0.62f),
            tip = new(side * 0.12f, tipHeight, 0.6f), back = new(side * 0.09f, 1.1f - lower, 0.56f);
        beast.Face(fur * 0.8f, inner, tip, outer).Face(fur * 0.8f, outer, tip, inner).Face(fur * 0.7f, outer, tip, back)
            .Face(fur * 0.7f, back, tip, outer);
    }

    /// <summary>The two meet above the nose, which looks angry.</summary>
    private static void AddBrow(Shape beast, Color color, Vector3 inner, Vector3 outer) => beast.Tube(inner, outer, 0.02f, 0.014f, color, color, 6);

    /// <summary>
    /// Sits on the body bone, like the rider's slot in the plan, so that both follow the same
    /// movement.
    /// </summary>
    private static void AddSaddle(Shape beast)
    {
        beast.Bone = Number("body");
        beast.Ball(new(0, 0.8f, -0.05f), new(0.265f, 0.215f, 0.22f), Gold, Cloth, 10, 6)
            .Ball(new(0, 0.98f, -0.06f), new(0.13f, 0.05f, 0.16f), Leather, Leather, 8, 5);
    }

    /// <summary>
    /// The knee's z is that of the lower bone in the plan. The upper tube ends at 0.33 m and the
    /// lower one starts at 0.37 m, around the joint at 0.34 m; this overlap keeps the leg closed
    /// when it bends.
    /// </summary>
    private static void AddLegs(Shape beast, Look look)
    {
        var (fur, belly) = (look.Fur, look.Belly);
        foreach (var (upper, lower, x, z, bend) in (ReadOnlySpan<(string, string, float, float, float)>)
            [("front_L", "fore_L", -0.15f, 0.32f, 0.34f), ("front_R", "fore_R", 0.15f, 0.32f, 0.34f), ("back_L", "hind_L", -0.15f, -0.38f, -0.42f),
                ("back_R", "hind_R", 0.15f, -0.38f, -0.42f)])
        {
            beast.Bone = Number(upper);
            beast.Tube(new(x, 0.72f, z), new(x, 0.33f, bend), 0.12f, 0.07f, fur, fur * 0.9f, 7);
            beast.Bone = Number(lower);
            beast.Tube(new(x, 0.37f, bend), new(x, 0.05f, z), 0.065f, 0.05f, fur * 0.9f, belly * 0.9f, 7)
                .Ball(new(x, 0.035f, z + 0.04f), new(0.065f, 0.04f, 0.09f), belly * 0.7f, belly * 0.9f, 7, 4);
        }
    }

    /// <summary>
    /// The formulas take time as the share of the clip, from 0 to 1, and turns in degrees. Idle,
    /// walk and run use whole periods of sine and cosine, so that they end in the pose they began
    /// with and can loop.
    /// </summary>
    private static IReadOnlyList<ModelFile.Clip> Clips(ModelFile.Bone[] bones, float size)
    {
        var moves = new Moves(bones, size);
        moves.Add("idle", 2.2f, (pose, time) =>
        {
            var breath = MathF.Sin(time * MathF.Tau);
            pose.Move = new(0, breath * 0.008f, 0);
            pose.Turn("neck", 4 + breath * 3).Turn("head", -breath * 2, MathF.Sin(time * MathF.Tau + 1) * 8)
                .Turn("tail", 0, MathF.Sin(time * MathF.Tau * 2) * 14);
        });
        moves.Add("walk", 0.9f, (pose, time) => Trot(pose, time, 22));
        moves.Add("run", 0.5f, (pose, time) =>
        {
            var (swing, height) = MathF.SinCos(time * MathF.Tau);
            pose.Move = new(0, 0.03f + height * 0.07f, 0);
            pose.Turn("body", swing * 8).Turn("neck", -swing * 10 + 8).Turn("tail", 35);
            // In the gallop the front legs swing together and the back legs against them. The 10
            // degrees between left and right keep each pair from moving as one.
            pose.Turn("front_L", swing * 42).Turn("front_R", swing * 42 - 10).Turn("back_L", -swing * 42).Turn("back_R", -swing * 42 + 10);
            pose.Turn("fore_L", 18 - height * 22).Turn("fore_R", 18 - height * 22).Turn("hind_L", 18 + height * 22).Turn("hind_R", 18 + height * 22);
        });
        moves.Add("attack_1", 0.7f, (pose, time) =>
        {
            float back = Bump(time, 0.25f, 0.25f), bite = Bump(time, 0.52f, 0.22f);
            pose.Move = new(0, bite * 0.12f, bite * 0.35f - back * 0.12f);
            // The jaw follows the drawing back and not the bite, so it opens before the lunge and
            // closes during it.
            pose.Turn("body", back * 6 - bite * 14).Turn("neck", -back * 20 + bite * 22).Turn("jaw", 34 * back).Turn("front_L", -40 * bite)
                .Turn("front_R", -40 * bite).Turn("back_L", 20 * bite).Turn("back_R", 20 * bite);
        });
        moves.Add("hit_1", 0.35f, (pose, time) =>
        {
            var hurt = Bump(time, 0.3f, 0.35f);
            pose.Move = new(0, -0.05f * hurt, -0.1f * hurt);
            pose.Turn("neck", 20 * hurt, 20 * hurt).Turn("head", 10 * hurt);
        });
        // The fall ends at 0.7 of the clip, and the beast then lies still.
        moves.Add("dead", 1, (pose, time) => Fall(pose, Rise(time, 0, 0.7f)));
        moves.Add("jifei", 0.9f, (pose, time) =>
        {
            Fall(pose, Rise(time, 0, 0.8f));
            // The arc peaks at 0.8 m when time is 0.4 and lands at 0.8. Without the limit it would
            // go on below the ground, to -1 m at the end.
            var flight = Math.Min(time / 0.8f, 1);
            // Added after Fall, which overwrites Move.
            pose.Move += new Vector3(0, 0.8f * 4 * flight * (1 - flight), 0);
        });
        // Starts from a complete fall, the pose in which the clip dead ends, and runs it
        // backwards.
        moves.Add("standup", 0.7f, (pose, time) => Fall(pose, 1 - Rise(time, 0.1f, 1)));
        // Gives finished clips further names, so the clips named first must have been added above.
        moves.Also("idle", "born", "idle_3", "idle_4").Also("attack_1", "attack_2", "attack_3").Also("hit_1", "hit_2", "hit_fly");
        return moves.Clips;
    }

    /// <summary>
    /// Poses the beast between standing at 0 and lying on its side at 1. The sinking is squared and
    /// lags behind the roll: at 0.5 it has turned 42 of 84 degrees but sunk just 0.125 of 0.5 m.
    /// </summary>
    private static void Fall(Moves.Pose pose, float fall)
    {
        // It rolls over its legs first.
        pose.Move = new(0, -0.5f * fall * fall, 0);
        pose.Turn("body", 0, 0, 84 * fall).Turn("neck", 0, 10 * fall, 0).Turn("front_L", -18 * fall).Turn("front_R", 16 * fall)
            .Turn("back_L", 20 * fall).Turn("back_R", -12 * fall);
    }

    /// <summary>
    /// Diagonal legs move together: front left with back right. The body bobs twice in each cycle,
    /// once for each pair. Reach is the largest swing in degrees.
    /// </summary>
    private static void Trot(Moves.Pose pose, float time, float reach)
    {
        var (swing, height) = MathF.SinCos(time * MathF.Tau);
        pose.Move = new(0, MathF.Abs(height) * 0.02f, 0);
        pose.Turn("front_L", swing * reach).Turn("back_R", swing * reach).Turn("front_R", -swing * reach).Turn("back_L", -swing * reach)
            .Turn("neck", 6).Turn("tail", 0, swing * 10);
        // A lower leg folds in the half of the cycle in which its upper leg comes forwards, which
        // lifts the foot. At time 0.5, height is -1: fore_L and hind_R are bent by the full reach,
        // the other two are straight.
        pose.Turn("fore_L", MathF.Max(0, -height) * reach).Turn("hind_R", MathF.Max(0, -height) * reach).Turn("fore_R", MathF.Max(0, height) * reach)
            .Turn("hind_L", MathF.Max(0, height) * reach);
    }
}
