/*
 * Makes human figures as skinned models: bones from a table, a body of simple shapes and clips
 * computed from formulas. Plan is the base of it all, as Body and the clips find their bones by
 * the names in it. Body appends geometry to one Shape and switches its current bone before each
 * part. Clips hands pose functions to Moves, which samples them at regular times. In those
 * functions Turn adds to earlier rotations of a bone, while setting Move replaces the earlier
 * offset, so helpers can be layered as long as only the last one to set Move is meant to count.
 */
using Mirad.Maths;
using static Mirad.Sample.Moves;
using static Mirad.Sample.Palette;

namespace Mirad.Sample;

/// <summary>Human characters. They share one skeleton and its clips, and differ in clothes and hair.</summary>
internal static class People
{
    public sealed record Look(Color Robe, Color Trim, Color Hair, bool LongHair = false, bool Armour = false, bool Hat = false, bool Beard = false);

    // Names that begin with "slot_" and "p_m_" are attachment points for weapons, names and effects.
    private static readonly (string Name, string Parent, float X, float Y, float Z)[] Plan =
    [
        ("p_m_origin", "", 0, 0, 0), ("hips", "p_m_origin", 0, 0.74f, 0), ("chest", "hips", 0, 1.0f, 0), ("head", "chest", 0, 1.3f, 0),
        ("arm_L", "chest", -0.2f, 1.2f, 0), ("fore_L", "arm_L", -0.3f, 0.98f, 0), ("hand_L", "fore_L", -0.36f, 0.78f, 0.04f),
        ("arm_R", "chest", 0.2f, 1.2f, 0), ("fore_R", "arm_R", 0.3f, 0.98f, 0), ("hand_R", "fore_R", 0.36f, 0.78f, 0.04f),
        ("leg_L", "hips", -0.1f, 0.7f, 0), ("shin_L", "leg_L", -0.11f, 0.38f, 0), ("leg_R", "hips", 0.1f, 0.7f, 0),
            ("shin_R", "leg_R", 0.11f, 0.38f, 0),
        ("slot_head01", "head", 0, 1.85f, 0), ("slot_hit", "chest", 0, 1.05f, 0), ("slot_abdomen01", "hips", 0, 0.85f, 0),
            ("slot_wing", "chest", 0, 1.15f, -0.16f),
        ("slot_handL01", "hand_L", -0.37f, 0.74f, 0.07f), ("slot_handR01", "hand_R", 0.37f, 0.74f, 0.07f),
        ("slot_footL01", "shin_L", -0.11f, 0.04f, 0), ("slot_footR01", "shin_R", 0.11f, 0.04f, 0),
        ("p_m_center", "p_m_origin", 0, 0.9f, 0), ("slot_origin", "p_m_origin", 0, 0, 0),
    ];

    /// <summary>
    /// Must stay below Plan, because static initialisers run in the order of the text and this one
    /// reads the table. The places in Plan are in model space, not relative to the parent. Hips
    /// have to remain second, since Moves applies the body's offset to the bone at index 1.
    /// </summary>
    public static IReadOnlyList<ModelFile.Bone> Bones { get; } = [.. Plan.Select(bone => new ModelFile.Bone(bone.Name, Number(bone.Parent),
        new(bone.X, bone.Y, bone.Z)))];

    /// <summary>
    /// Returns -1 for a name that isn't in Plan. This is what makes the first bone a root, as its
    /// parent is the empty name; any other name passed in has to match exactly.
    /// </summary>
    private static int Number(string bone) => Array.FindIndex(Plan, other => other.Name == bone);

    /// <summary>
    /// Has bones and clips but no mesh, and includes the eating clips for whoever wears separate
    /// clothes.
    /// </summary>
    public static byte[] Skeleton() => ModelFile.Write(Bones, [], Clips(Feast.AddEating));

    /// <summary>Only the body and its clothes, for an existing skeleton.</summary>
    public static byte[] Clothes(Look look) => ModelFile.Write(Bones, [("body", "figure", Body(look))], []);

    /// <summary>
    /// The extra clips are added after the common ones, so they can build on those by name.
    /// </summary>
    public static byte[] Whole(Look look, Action<Moves>? more = null) => ModelFile.Write(Bones, [("body", "figure", Body(look))], Clips(more));

    private static Shape Body(Look look)
    {
        var (robe, trim, hair) = (look.Robe, look.Trim, look.Hair);
        var body = new Shape();
        // Geometry added after this call follows the given bone, until the next call. A new part
        // without its own call would move with the part before it.
        void On(string bone) => body.Bone = Number(bone);

        On("hips");
        // Rings run from bottom to top as height, radius and colour. Neighbours only 0.01 apart,
        // such as trim at 0.5 and robe at 0.51, keep the change of colour a sharp edge instead of
        // a long blend.
        body.Turn(default, 12, (0.42f, 0.27f, robe * 0.8f), (0.45f, 0.285f, trim), (0.5f, 0.27f, trim), (0.51f, 0.265f, robe * 0.9f),
            (0.68f, 0.2f, robe), (0.84f, 0.165f, robe), (0.85f, 0.18f, trim), (0.93f, 0.175f, trim), (0.94f, 0.16f, robe),
            // Inside the chest, for who stoops.
            (1.04f, 0.15f, robe), (1.05f, 0.01f, robe));
        On("chest");
        body.Turn(default, 12, (0.92f, 0.155f, robe), (1.08f, 0.19f, robe), (1.2f, 0.17f, robe * 1.05f), (1.26f, 0.1f, trim), (1.3f, 0.07f, Skin),
            (1.36f, 0.065f, Skin));
        if (look.Armour)
            body.Box(new(0, 0.98f, 0.12f), new(0.26f, 0.22f, 0.1f), Steel, 0.9f)
                .Box(new(0, 0.98f, -0.14f), new(0.26f, 0.22f, 0.08f), Steel * 0.9f, 0.9f);

        On("head");
        Faces.Add(body, hair);
        // Light from above, or dark hair would be lost against the night.
        body.Ball(new(0, 1.55f, -0.035f), new(0.2f, 0.195f, 0.185f), hair * 0.85f, hair * 1.5f, 16, 10);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            body.Ball(new(side * 0.165f, 1.45f, 0.03f), new(0.035f, 0.11f, 0.05f), hair * 0.9f, hair, 8, 6);
        // Long hair takes the place of the bun, and a hat leaves it out too, as the bun would
        // stick through it. So the bun appears only when neither is set.
        if (look.LongHair) body.Ball(new(0, 1.32f, -0.17f), new(0.13f, 0.28f, 0.07f), hair * 0.8f, hair, 8, 6);
        else if (!look.Hat)
            body.Ball(new(0, 1.765f, -0.08f), new(0.078f, 0.08f, 0.078f), hair * 1.2f, hair * 1.7f, 10, 7)
                .Ball(new(0, 1.742f, -0.08f), new(0.084f, 0.02f, 0.084f), trim, trim, 10, 6);
        if (look.Beard) Faces.AddBeard(body, hair);
        if (look.Hat)
            body.Turn(new(0, 1.6f, 0), 12, (0, 0.4f, Thatch * 0.8f), (0.03f, 0.4f, Thatch), (0.2f, 0.12f, Thatch * 1.05f), (0.27f, 0.01f, Thatch));

        // Both sides come from the same numbers: side flips x, and mark completes the bone's name.
        // Bones with "_L" lie at negative x in Plan, so -1 belongs to them.
        foreach (var (side, mark) in (ReadOnlySpan<(int, string)>)[(-1, "_L"), (1, "_R")])
        {
            On("arm" + mark);
            // Limbs overlap at the joints, so that bending opens no gap: the upper arm reaches
            // down to 0.96 while the forearm begins at 0.99, and the thigh ends at 0.37 while the
            // shin begins at 0.41.
            body.Tube(new(side * 0.15f, 1.19f, 0), new(side * 0.31f, 0.96f, 0.005f), 0.075f, 0.065f, robe * 1.03f, robe, 8)
                .Ball(new(side * 0.168f, 1.165f, 0), new(0.074f, 0.07f, 0.074f), robe * 1.03f, robe * 1.03f, 8, 6);
            if (look.Armour) body.Ball(new(side * 0.21f, 1.2f, 0), new(0.1f, 0.08f, 0.1f), Steel * 0.85f, Steel, 8, 5);
            On("fore" + mark);
            body.Tube(new(side * 0.295f, 0.99f, 0), new(side * 0.355f, 0.82f, 0.035f), 0.062f, 0.095f, robe, trim, 8);
            On("hand" + mark);
            body.Ball(new(side * 0.365f, 0.77f, 0.05f), new(0.045f, 0.055f, 0.045f), Skin * 0.95f, Skin, 7, 5);
            On("leg" + mark);
            body.Tube(new(side * 0.095f, 0.7f, 0), new(side * 0.11f, 0.37f, 0), 0.095f, 0.075f, robe * 0.95f, robe * 0.95f, 8);
            On("shin" + mark);
            body.Tube(new(side * 0.11f, 0.41f, 0), new(side * 0.11f, 0.08f, 0), 0.078f, 0.06f, Leather, Leather * 0.9f, 8);
            body.Ball(new(side * 0.11f, 0.055f, 0.04f), new(0.065f, 0.06f, 0.12f), Ink, Leather * 0.85f, 8, 5);
        }
        return body;
    }

    /// <summary>
    /// Lies along z with the grip around the origin and the point at 1.1. The two triangles of the
    /// point have the same corners in opposite order, so one faces up and the other down.
    /// </summary>
    public static byte[] Sword() => ModelFile.Write(("figure", new Shape()
        .Tube(new(0, 0, -0.14f), new(0, 0, 0.1f), 0.022f, 0.022f, Leather, Leather, 6)
        .Ball(new(0, 0, -0.16f), new(0.035f, 0.035f, 0.035f), Gold, Gold, 6, 4)
        .Box(new(0, -0.03f, 0.11f), new(0.24f, 0.06f, 0.045f), Gold)
        .Face(Steel, new(-0.045f, 0, 0.13f), new(-0.04f, 0, 0.95f), new(0, 0.014f, 0.95f), new(0, 0.018f, 0.13f))
        .Face(Steel * 1.12f, new(0, 0.018f, 0.13f), new(0, 0.014f, 0.95f), new(0.04f, 0, 0.95f), new(0.045f, 0, 0.13f))
        .Face(Steel * 0.9f, new(0, -0.018f, 0.13f), new(0, -0.014f, 0.95f), new(-0.04f, 0, 0.95f), new(-0.045f, 0, 0.13f))
        .Face(Steel, new(0.045f, 0, 0.13f), new(0.04f, 0, 0.95f), new(0, -0.014f, 0.95f), new(0, -0.018f, 0.13f))
        .Face(Steel * 1.1f, new(-0.04f, 0, 0.95f), new(0, 0, 1.1f), new(0.04f, 0, 0.95f))
        .Face(Steel, new(0.04f, 0, 0.95f), new(0, 0, 1.1f), new(-0.04f, 0, 0.95f))));

    private static IReadOnlyList<ModelFile.Clip> Clips(Action<Moves>? more)
    {
        var moves = new Moves(Bones);
        moves.Add("idle", 2.6f, Stand);
        moves.Add("idle_city", 2.6f, (pose, time) =>
        {
            Stand(pose, time);
            LowerSword(pose);
        });
        moves.Add("walk", 0.9f, (pose, time) => Stride(pose, time, 24, 26, 3));
        moves.Add("run", 0.62f, (pose, time) => Stride(pose, time, 42, 48, 12));
        moves.Add("attack_1", 0.6f, (pose, time) => Swing(pose, time, 1));
        moves.Add("attack_2", 0.6f, (pose, time) => Swing(pose, time, -1));
        moves.Add("attack_3", 0.9f, (pose, time) =>
        {
            // Two overlapping waves: the arms go up around 0.3 of the clip and come down around
            // 0.55. The right arm is at 5 - 170 = -165 degrees at 0.3. At 0.55 strike is 1 and
            // raise has sunk to 0.07, which leaves about -78.
            float raise = Bump(time, 0.3f, 0.3f), strike = Bump(time, 0.55f, 0.25f);
            pose.Move = new(0, raise * 0.35f - strike * 0.03f, strike * 0.1f);
            Arms(pose, 5, 10, 20);
            pose.Turn("arm_R", -170 * raise - 70 * strike).Turn("arm_L", -150 * raise - 60 * strike).Turn("chest", -18 * raise + 32 * strike)
                .Turn("hand_R", 70 * strike);
            pose.Turn("leg_R", -40 * raise).Turn("shin_R", 60 * raise).Turn("leg_L", 20 * raise - 30 * strike)
                .Turn("shin_L", 30 * raise + 30 * strike);
        });
        moves.Add("attack_whirl", 1.1f, (pose, time) =>
        {
            // Whole turns, so the figure ends facing as it began. Keys are about 65 degrees apart
            // here; from 180 on, playback would take the shorter way round and spin backwards.
            const int Turns = 3;
            // Goes up to 1 by 0.12 of the clip, holds, and is back at 0 at the end, so the spread
            // arms and legs fade in and out while the turning goes on evenly.
            var reach = Rise(time, 0, 0.12f) - Rise(time, 0.85f, 1);
            pose.Move = new(0, -0.03f * reach, 0);
            Arms(pose, 4, 10 + 65 * reach, 20 - 12 * reach);
            pose.Turn("hips", 0, -360 * Turns * time).Turn("chest", 8 * reach).Turn("hand_R", 80 * reach, 0, 90 * reach);
            pose.Turn("leg_L", -8 * reach, 0, -14 * reach).Turn("leg_R", 14 * reach, 0, 14 * reach).Turn("shin_R", 20 * reach);
        });
        moves.Add("hit_1", 0.4f, (pose, time) => Flinch(pose, time, -1));
        moves.Add("hit_2", 0.4f, (pose, time) => Flinch(pose, time, 1));
        moves.Add("dead", 1.1f, (pose, time) =>
        {
            // Reaches 1 at three quarters of the clip and stays there, so the body lies still for
            // the rest.
            var fall = Rise(time, 0, 0.75f);
            pose.Move = new(0, -0.56f * fall, -0.1f * fall);
            pose.Turn("hips", -86 * fall, 0, 6 * fall).Turn("head", 10 * fall, 25 * fall);
            Arms(pose, -20 * fall, 10 + 45 * fall, 14);
            pose.Turn("leg_L", -12 * fall, 0, -8 * fall).Turn("leg_R", -25 * fall).Turn("shin_R", 40 * fall).Turn("hand_R", 110 * fall);
        });
        moves.Add("standup", 0.9f, (pose, time) =>
        {
            // The reverse of the fall, from 1 to 0. The offsets -0.56 and -0.1 and the tilt of -86
            // are those in which "dead" ends, so a change there has to be made here too, or the
            // body jumps between the clips.
            var lie = 1 - Rise(time, 0.1f, 1);
            pose.Move = new(0, -0.56f * lie, -0.1f * lie);
            pose.Turn("hips", -86 * lie).Turn("leg_R", -30 * Bump(time, 0.5f, 0.5f)).Turn("shin_R", 60 * Bump(time, 0.5f, 0.5f));
            Arms(pose, 4, 8 + 30 * lie, 14);
            pose.Turn("hand_R", 90 * lie);
        });
        moves.Add("show_1", 1.6f, (pose, time) =>
        {
            var greet = Bump(time, 0.5f, 0.5f);
            Arms(pose, 4, 8, 14);
            // The forearm waves nearly five times in the clip, as 30 / Tau is 4.8. Multiplying by
            // greet lets the waving start and stop at zero.
            pose.Turn("arm_R", -120 * greet, 0, 20 * greet).Turn("fore_R", -30 * greet, 0, MathF.Sin(time * 30) * 18 * greet)
                .Turn("head", 0, 0, 6 * greet);
        });
        // Three clips that join up: this one ends at depth 1 and reach 0, "gather" begins and ends
        // there because its sine is 0 at both ends, and "rise" starts from it.
        moves.Add("stoop", 0.3f, (pose, time) => Stoop(pose, Rise(time, 0, 1), 0));
        moves.Add("gather", 0.8f, (pose, time) => Stoop(pose, 1, MathF.Sin(time * MathF.Tau)));
        moves.Add("rise", 0.3f, (pose, time) => Stoop(pose, 1 - Rise(time, 0, 1), 0));
        AddRiding(moves);
        AddFlying(moves);
        // Also looks the known clip up by name, so it must come after the Add that makes it.
        moves.Also("idle", "idle_3", "idle_4", "born", "show_VictoryLoopIdle").Also("run", "run_city").Also("hit_1", "hit_fly")
            .Also("show_1", "show_2");
        more?.Invoke(moves);
        return moves.Clips;
    }

    private static void AddRiding(Moves moves)
    {
        // The lean swings in a full wave, from 0.5 to 3.5 degrees at rest and from 11 to 25 at a
        // run, and so repeats without a jump.
        moves.Add("idle_mount", 2.2f, (pose, time) => Sit(pose, 2 + MathF.Sin(time * MathF.Tau) * 1.5f));
        moves.Add("run_mount", 0.5f, (pose, time) => Sit(pose, 18 - MathF.Sin(time * MathF.Tau) * 7));

        static void Sit(Moves.Pose pose, float lean)
        {
            Arms(pose, -28, -8, 45);
            // The head turns back by as much as the chest leans, so the rider keeps looking ahead.
            // The legs spread by 52 degrees to either side, and the shins turn 30 back inwards.
            pose.Turn("chest", lean).Turn("head", -lean).Turn("leg_L", -42, 0, -52).Turn("leg_R", -42, 0, 52).Turn("shin_L", 42, 0, 30)
                .Turn("shin_R", 42, 0, -30);
        }
    }

    private static void AddFlying(Moves moves)
    {
        moves.Add("idle_fly", 2, (pose, time) =>
        {
            Hover(pose, time, 4);
            LowerSword(pose);
        });
        moves.Add("run_fly", 1, (pose, time) => Hover(pose, time, 38));
        // Ends while still about a quarter crouched: at time 1 the bump stands at 1 - 0.4 / 0.6 =
        // 0.33, softened to 0.26. In "jump3" the narrower width of 0.4 brings it back to 0.
        moves.Add("jump1", 0.25f, (pose, time) => Crouch(pose, Bump(time, 0.6f, 0.6f)));
        moves.Add("jump3", 0.4f, (pose, time) => Crouch(pose, Bump(time, 0.6f, 0.4f)));
        moves.Also("run_fly", "fly_roll").Also("idle_fly", "jump2");

        static void Hover(Moves.Pose pose, float time, float lean)
        {
            pose.Move = new(0, 0.28f + MathF.Sin(time * MathF.Tau) * 0.05f, 0);
            Arms(pose, 8 + lean / 2, 18, 16);
            // Tilting the hips tilts the whole body, so the head turns back by four fifths: with a
            // lean of 38 it stays about 8 degrees down.
            pose.Turn("hips", lean).Turn("head", -lean * 0.8f).Turn("leg_L", -22).Turn("shin_L", 55).Turn("leg_R", 4).Turn("shin_R", 14);
        }

        static void Crouch(Moves.Pose pose, float depth)
        {
            pose.Move = new(0, -0.13f * depth, 0);
            Arms(pose, 35 * depth, 12, 20);
            pose.Turn("chest", 25 * depth).Turn("leg_L", -50 * depth).Turn("leg_R", -50 * depth).Turn("shin_L", 90 * depth)
                .Turn("shin_R", 90 * depth);
        }
    }

    private static void Stand(Moves.Pose pose, float time)
    {
        // One full wave per clip, equal at time 0 and 1, which lets the clip loop.
        var breath = MathF.Sin(time * MathF.Tau);
        pose.Move = new(0, breath * 0.006f, 0);
        Arms(pose, 4 + breath * 2, -8, 14);
        pose.Turn("chest", breath * 1.5f).Turn("head", -breath, MathF.Sin(time * MathF.Tau) * 4);
    }

    /// <summary>Who talks to people in the city doesn't point the sword at them.</summary>
    private static void LowerSword(Moves.Pose pose) => pose.Turn("hand_R", 38);

    /// <summary>
    /// The common base for both arms. Away has opposite signs because the arms mirror each other,
    /// while swing and bend are the same for both. Turns added to these bones by the caller come on
    /// top.
    /// </summary>
    private static void Arms(Moves.Pose pose, float swing, float away, float bend)
        => pose.Turn("arm_L", swing, 0, -away).Turn("arm_R", swing, 0, away).Turn("fore_L", -bend).Turn("fore_R", -bend);

    private static void Stride(Moves.Pose pose, float time, float legs, float arms, float lean)
    {
        var (swing, height) = MathF.SinCos(time * MathF.Tau);
        // The height of the body runs from 0.01 when the legs pass each other to -0.02 when they
        // are furthest apart, twice per clip because of Abs.
        pose.Move = new(0, MathF.Abs(height) * 0.03f - 0.02f, 0);
        // Legs and head hang on the tilted hips, so the lean is subtracted from them again. In
        // "walk" at time 0.25 the legs are at 24 - 3 = 21 and -24 - 3 = -27. Chest and arms turn
        // against hips and legs.
        pose.Turn("hips", lean, swing * 6).Turn("chest", 0, swing * -10).Turn("head", -lean, swing * 5);
        // A knee bends while its leg comes forward.
        pose.Turn("leg_L", swing * legs - lean).Turn("leg_R", -swing * legs - lean).Turn("shin_L", MathF.Max(0, -height) * legs * 1.8f + 6)
            .Turn("shin_R", MathF.Max(0, height) * legs * 1.8f + 6);
        pose.Turn("arm_L", -swing * arms, 0, -8).Turn("arm_R", swing * arms, 0, 8).Turn("fore_L", -30 - legs * 0.8f)
            .Turn("fore_R", -30 - legs * 0.8f);
    }

    private static void Swing(Moves.Pose pose, float time, int side)
    {
        // The arm is drawn back around 0.22 and strikes around 0.5. The strike starts from 0 just
        // where the drawing back peaks, so one flows into the other, and both are over by 0.78.
        float back = Bump(time, 0.22f, 0.25f), strike = Bump(time, 0.5f, 0.28f);
        Arms(pose, 4, 10, 20);
        pose.Move = new(0, -0.05f * strike, 0.12f * strike);
        // Side mirrors only the turning about y, since the sword stays in the right hand. Hips and
        // chest first turn one way, then through to the other with the blow.
        pose.Turn("hips", 0, side * (25 * back - 10 * strike)).Turn("chest", 8 * strike, side * (35 * back - 20 * strike));
        // The blow from the left has to turn the right arm inwards, or it ends beside its target.
        pose.Turn("arm_R", -100 * back - 80 * strike, side * 40 * back + (side * 20 - 40) * strike, 30 * back)
            .Turn("fore_R", -50 * back + 15 * strike).Turn("hand_R", 70 * strike);
        pose.Turn("leg_L", -28 * strike).Turn("shin_L", 25 * strike).Turn("leg_R", 22 * strike);
    }

    private static void Stoop(Moves.Pose pose, float depth, float reach)
    {
        pose.Move = new(0, -0.13f * depth, 0);
        // Reach moves the hands against each other: at 1 the right arm is at -52 and the left at
        // -78, at -1 they are at -88 and -42. Depth scales everything, so 0 gives the rest pose.
        pose.Turn("chest", 38 * depth).Turn("arm_R", (-70 + 18 * reach) * depth).Turn("arm_L", (-60 - 18 * reach) * depth);
        pose.Turn("leg_L", -55 * depth).Turn("shin_L", 85 * depth).Turn("leg_R", -40 * depth).Turn("shin_R", 85 * depth);
    }

    private static void Flinch(Moves.Pose pose, float time, int side)
    {
        // Peaks early, at 0.3, and is gone by 0.65, so the rest of the clip shows only the basic
        // stance of the arms.
        var hurt = Bump(time, 0.3f, 0.35f);
        Arms(pose, 4 - 30 * hurt, 10 + 20 * hurt, 20);
        pose.Move = new(0, 0, -0.08f * hurt);
        pose.Turn("chest", -20 * hurt, side * 16 * hurt).Turn("head", 14 * hurt, side * 10 * hurt);
    }
}
