using Mirad.Maths;
using static Mirad.Sample.Moves;
using static Mirad.Sample.Palette;

namespace Mirad.Sample;

/// <summary>Four-legged monsters and mounts.</summary>
internal static class Beasts
{
    /// <param name="Size">Scale relative to a wolf with a shoulder height of 0.9 m.</param>
    public sealed record Look(Color Fur, Color Belly, float Size = 1, bool Tusks = false, bool Mane = false, bool Saddle = false);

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

    private static int Number(string bone) => Array.FindIndex(Plan, other => other.Name == bone);

    public static byte[] Make(Look look)
    {
        ModelFile.Bone[] bones = [.. Plan.Select(bone => new ModelFile.Bone(bone.Name, Number(bone.Parent),
            new Vector3(bone.X, bone.Y, bone.Z) * look.Size))];
        return ModelFile.Write(bones, [("body", "figure", Body(look))], Clips(bones, look.Size));
    }

    private static Shape Body(Look look)
    {
        var (fur, belly) = (look.Fur, look.Belly);
        var beast = new Shape();
        void On(string bone) => beast.Bone = Number(bone);

        On("body");
        beast.Ball(new(0, 0.76f, 0.22f), new(0.25f, 0.27f, 0.36f), belly, fur, 10, 7)
            .Ball(new(0, 0.73f, -0.25f), new(0.21f, 0.22f, 0.36f), belly, fur * 0.95f, 10, 7);
        if (look.Saddle)
            beast.Ball(new(0, 0.8f, -0.05f), new(0.265f, 0.215f, 0.22f), Gold, Cloth, 10, 6)
                .Ball(new(0, 0.98f, -0.06f), new(0.13f, 0.05f, 0.16f), Leather, Leather, 8, 5);
        On("neck");
        beast.Tube(new(0, 0.78f, 0.34f), new(0, 1.0f, 0.62f), 0.2f, 0.14f, fur, fur * 1.05f, 9);
        if (look.Mane) beast.Ball(new(0, 0.95f, 0.4f), new(0.27f, 0.3f, 0.2f), fur * 0.6f, fur * 0.8f, 9, 6, 0.2f, 4);
        On("head");
        beast.Ball(new(0, 1.02f, 0.68f), new(0.155f, 0.15f, 0.18f), fur * 0.95f, fur * 1.08f, 10, 7)
            .Tube(new(0, 0.98f, 0.76f), new(0, 0.95f, 0.98f), 0.095f, 0.06f, belly, belly, 8)
            .Ball(new(0, 0.98f, 1), new(0.035f, 0.03f, 0.03f), Ink, Ink, 6, 4);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            beast.Ball(new(side * 0.085f, 1.06f, 0.82f), new(0.02f, 0.024f, 0.02f), Gold, Gold, 6, 4);
            Vector3 inner = new(side * 0.04f, 1.13f, 0.64f), outer = new(side * 0.14f, 1.1f, 0.62f),
                tip = new(side * 0.12f, look.Tusks ? 1.2f : 1.3f, 0.6f), back = new(side * 0.09f, 1.1f, 0.56f);
            beast.Face(fur * 0.8f, inner, tip, outer).Face(fur * 0.8f, outer, tip, inner).Face(fur * 0.7f, outer, tip, back)
                .Face(fur * 0.7f, back, tip, outer);
            if (look.Tusks)
                beast.Tube(new(side * 0.07f, 0.9f, 0.93f), new(side * 0.11f, 1.04f, 1), 0.022f, 0.008f, Plaster, Plaster, 6);
        }
        On("jaw");
        beast.Tube(new(0, 0.92f, 0.72f), new(0, 0.89f, 0.93f), 0.065f, 0.04f, belly * 0.85f, belly * 0.9f, 7);
        On("tail");
        beast.Tube(new(0, 0.8f, -0.48f), new(0, look.Tusks ? 0.72f : 0.58f, look.Tusks ? -0.68f : -0.98f), look.Tusks ? 0.03f : 0.09f, look.Tusks
            ? 0.02f : 0.05f, fur, belly, 7);
        foreach (var (upper, lower, x, z, bend) in (ReadOnlySpan<(string, string, float, float, float)>)
            [("front_L", "fore_L", -0.15f, 0.32f, 0.34f), ("front_R", "fore_R", 0.15f, 0.32f, 0.34f), ("back_L", "hind_L", -0.15f, -0.38f, -0.42f),
                ("back_R", "hind_R", 0.15f, -0.38f, -0.42f)])
        {
            On(upper);
            beast.Tube(new(x, 0.72f, z), new(x, 0.33f, bend), 0.12f, 0.07f, fur, fur * 0.9f, 7);
            On(lower);
            beast.Tube(new(x, 0.37f, bend), new(x, 0.05f, z), 0.065f, 0.05f, fur * 0.9f, belly * 0.9f, 7)
                .Ball(new(x, 0.035f, z + 0.04f), new(0.065f, 0.04f, 0.09f), belly * 0.7f, belly * 0.9f, 7, 4);
        }
        return look.Size == 1 ? beast : new Shape().Add(beast, default, 0, look.Size);
    }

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
            pose.Turn("front_L", swing * 42).Turn("front_R", swing * 42 - 10).Turn("back_L", -swing * 42).Turn("back_R", -swing * 42 + 10);
            pose.Turn("fore_L", 18 - height * 22).Turn("fore_R", 18 - height * 22).Turn("hind_L", 18 + height * 22).Turn("hind_R", 18 + height * 22);
        });
        moves.Add("attack_1", 0.7f, (pose, time) =>
        {
            float back = Bump(time, 0.25f, 0.25f), bite = Bump(time, 0.52f, 0.22f);
            pose.Move = new(0, bite * 0.12f - back * 0.08f, bite * 0.35f - back * 0.12f);
            pose.Turn("body", back * 6 - bite * 14).Turn("neck", -back * 20 + bite * 22).Turn("jaw", 34 * back).Turn("front_L", -40 * bite)
                .Turn("front_R", -40 * bite).Turn("back_L", 20 * bite).Turn("back_R", 20 * bite);
        });
        moves.Add("hit_1", 0.35f, (pose, time) =>
        {
            var hurt = Bump(time, 0.3f, 0.35f);
            pose.Move = new(0, -0.05f * hurt, -0.1f * hurt);
            pose.Turn("neck", 20 * hurt, 20 * hurt).Turn("head", 10 * hurt);
        });
        moves.Add("dead", 1, (pose, time) => Fall(pose, Rise(time, 0, 0.7f)));
        moves.Add("jifei", 0.9f, (pose, time) =>
        {
            Fall(pose, Rise(time, 0, 0.8f));
            var flight = Math.Min(time / 0.8f, 1);
            pose.Move += new Vector3(0, 0.8f * 4 * flight * (1 - flight), 0);
        });
        moves.Add("standup", 0.7f, (pose, time) => Fall(pose, 1 - Rise(time, 0.1f, 1)));
        moves.Also("idle", "born", "idle_3", "idle_4").Also("attack_1", "attack_2", "attack_3").Also("hit_1", "hit_2", "hit_fly");
        return moves.Clips;
    }

    private static void Fall(Moves.Pose pose, float fall)
    {
        // It rolls over its legs first.
        pose.Move = new(0, -0.5f * fall * fall, 0);
        pose.Turn("body", 0, 0, 84 * fall).Turn("neck", 0, 10 * fall, 0).Turn("front_L", -18 * fall).Turn("front_R", 16 * fall)
            .Turn("back_L", 20 * fall).Turn("back_R", -12 * fall);
    }

    private static void Trot(Moves.Pose pose, float time, float reach)
    {
        var (swing, height) = MathF.SinCos(time * MathF.Tau);
        pose.Move = new(0, MathF.Abs(height) * 0.02f, 0);
        pose.Turn("front_L", swing * reach).Turn("back_R", swing * reach).Turn("front_R", -swing * reach).Turn("back_L", -swing * reach)
            .Turn("neck", 6).Turn("tail", 0, swing * 10);
        pose.Turn("fore_L", MathF.Max(0, -height) * reach).Turn("hind_R", MathF.Max(0, -height) * reach).Turn("fore_R", MathF.Max(0, height) * reach)
            .Turn("hind_L", MathF.Max(0, height) * reach);
    }
}
