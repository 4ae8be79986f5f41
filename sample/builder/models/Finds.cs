/*
 * Builds one model file per method: shapes are filled, clips are added to a Moves over the same
 * bones, and ModelFile.Write turns both into bytes. Parts written under "glow" are kept in shapes
 * apart from those under "figure". A shape's Bone is a position in the bones array given to Write,
 * and it applies to what is added after it is set. Spring has neither bones nor clips.
 */
using Mirad.Maths;
using static Mirad.Sample.Moves;
using static Mirad.Sample.Palette;

namespace Mirad.Sample;

/// <summary>Objects to pick up, and springs.</summary>
internal static class Finds
{
    /// <summary>
    /// Both bones are at the origin, so whatever hangs from "top" leans from the ground and not
    /// from its own middle. Chest and Moth take bones from here for their own skeletons.
    /// </summary>
    private static readonly ModelFile.Bone[] Bones = [new("foot", -1, default), new("top", 0, default)];

    public static byte[] Herb()
    {
        var (leaves, bells) = (new Shape { Bone = 1 }, new Shape { Bone = 1 });
        for (var i = 0; i < 7; i++)
        {
            // Steps of 137.5 degrees keep the seven stems at least 32.5 degrees apart: 0, 137.5,
            // 275, then 52.5, 190, 327.5 and 105. Later stems are also lower and reach further
            // out, from a height of 0.95 down to 0.53.
            var way = Quaternion.Euler(0, i * 137.5f, 0);
            var tip = way * new Vector3(0, 0.95f - i * 0.07f, 0.08f + i * 0.06f);
            leaves.Tube(default, tip, 0.03f, 0.015f, Moss, Leaf, 5)
                .Ball(way * new Vector3(0.1f, 0.1f, 0.28f), new(0.17f, 0.05f, 0.17f), Moss, Leaf, 6, 3);
            bells.Ball(tip, new(0.09f, 0.11f, 0.09f), Water, Plaster, 7, 4);
        }
        var moves = new Moves(Bones);
        // Sine on one axis and cosine on the other make the top circle instead of swinging to and
        // fro, and the circle closes at time 1.
        moves.Add("idle", 3, (pose, time) => pose.Turn("top", MathF.Sin(time * MathF.Tau) * 3, 0, MathF.Cos(time * MathF.Tau) * 4));
        moves.Add("open", 0.6f, (pose, time) => pose.Turn("top", 70 * Rise(time, 0, 1)));
        return ModelFile.Write(Bones, [("leaves", "figure", leaves), ("bells", "glow", bells)], moves.Clips);
    }

    /// <summary>A paper lantern, which lies in the grass until it follows a player.</summary>
    public static byte[] Lantern()
    {
        var frame = new Shape { Bone = 1 }.Turn(default, 8, (0, 0.01f, DarkTimber), (0, 0.11f, DarkTimber), (0.06f, 0.12f, Gold))
            .Turn(new(0, 0.42f, 0), 8, (0, 0.12f, Gold), (0.05f, 0.15f, DarkTimber), (0.14f, 0.01f, DarkTimber));
        // The paper spans heights 0.02 to 0.46, so it runs into the base, which ends at 0.06, and
        // the cap, which starts at 0.42, and leaves no gap.
        var paper = new Shape { Bone = 1 }.Ball(new(0, 0.24f, 0), new(0.2f, 0.22f, 0.2f), Cloth, Glow, 10, 6);
        var moves = new Moves(Bones);
        moves.Add("idle", 2.4f, (pose, time) => pose.Turn("top", 0, time * 360, MathF.Sin(time * MathF.Tau) * 5));
        moves.Add("open", 0.6f, Sink);
        // Two whole turns, so the clip ends facing the way it began.
        moves.Add("show_1", 0.6f, (pose, time) => pose.Turn("top", 0, Rise(time, 0, 1) * 720));
        return ModelFile.Write(Bones, [("frame", "figure", frame), ("paper", "glow", paper)], moves.Clips);
    }

    // It already follows the player, while what lay there stays for another second.
    private static void Sink(Pose pose, float time) => pose.Move = new(0, -0.8f * Rise(time, 0, 1), 0);

    /// <summary>A ring of stones around shining water.</summary>
    public static byte[] Spring(Color water)
    {
        var stones = new Shape();
        for (var i = 0; i < 11; i++)
        {
            // Neighbours are about 0.70 apart and each stone is 0.72 across, so the ring has no
            // gaps. Fewer or smaller stones would open it and show the pool's edge, which lies
            // under them at 1.2.
            var place = Quaternion.Euler(0, i * 360f / 11, 0) * new Vector3(0, 0.1f, 1.25f);
            stones.Ball(place, new(0.36f, 0.22f + i % 3 * 0.05f, 0.36f), Rock * 0.75f, Stone, 7, 4, 0.2f, i);
        }
        var pool = new Shape().Turn(default, 16, (-0.3f, 1.2f, water), (0.14f, 1.2f, water * 0.8f), (0.16f, 0.01f, water));
        return ModelFile.Write(("figure", stones), ("glow", pool));
    }

    /// <summary>A chest whose lid turns about its rear edge.</summary>
    public static byte[] Chest()
    {
        // The pivot's z is half the box's depth of 0.76, so it must follow that size. Shapes are
        // placed in model space and not from their bone, which is why the lid's boxes below have
        // their full height.
        ModelFile.Bone[] bones = [Bones[0], new("lid", 0, new(0, 0.55f, -0.38f))];
        var box = new Shape().Box(new(0, 0.28f, 0), new(1.15f, 0.54f, 0.76f), Timber).Box(new(0, 0.06f, 0), new(1.22f, 0.1f, 0.82f), Gold);
        var lid = new Shape { Bone = 1 }.Box(new(0, 0.66f, 0), new(1.2f, 0.22f, 0.8f), DarkTimber)
            .Box(new(0, 0.56f, 0.41f), new(0.2f, 0.22f, 0.06f), Gold);
        foreach (var side in (int[])[-1, 1])
        {
            box.Box(new(side * 0.42f, 0.3f, 0), new(0.1f, 0.5f, 0.8f), Gold);
            lid.Box(new(side * 0.42f, 0.67f, 0), new(0.1f, 0.24f, 0.84f), Gold);
        }
        var moves = new Moves(bones);
        moves.Add("Take 001", 0.5f, (pose, time) => pose.Turn("lid", -105 * Rise(time, 0, 1)));
        return ModelFile.Write(bones, [("box", "figure", box), ("lid", "figure", lid)], moves.Clips);
    }

    /// <summary>A moth with shining wings, which collects drops.</summary>
    public static byte[] Moth()
    {
        // The wings have "top" as their parent, so tilting the body carries them along.
        ModelFile.Bone[] bones = [.. Bones, new("left", 1, default), new("right", 1, default)];
        var body = new Shape { Bone = 1 }.Ball(default, new(0.07f, 0.07f, 0.18f), Leather, PaleFur, 8, 5)
            .Ball(new(0, 0.03f, 0.2f), new(0.07f, 0.07f, 0.07f), PaleFur, Plaster, 8, 5);
        var wings = new Shape();
        foreach (var side in (int[])[-1, 1])
        {
            body.Tube(new(side * 0.02f, 0.08f, 0.23f), new(side * 0.1f, 0.2f, 0.32f), 0.008f, 0.016f, Ink, Gold, 4);
            // These numbers must match the places of "left" and "right" in the array, or each wing
            // would beat the wrong way.
            wings.Bone = side < 0 ? 2 : 3;
            wings.Ball(new(side * 0.24f, 0.03f, 0.07f), new(0.22f, 0.015f, 0.13f), Blossom, Plaster, 9, 4)
                .Ball(new(side * 0.16f, 0.02f, -0.12f), new(0.14f, 0.015f, 0.1f), Water, Water, 9, 4);
        }
        var moves = new Moves(bones);
        moves.Add("idle", 0.7f, (pose, time) =>
        {
            // Swings between -10 and 60 degrees, so the wings rise further than they dip. The
            // opposite signs below mirror the beat.
            var lift = 25 + MathF.Sin(time * MathF.Tau) * 35;
            pose.Turn("top", -55).Turn("left", 0, 0, -lift).Turn("right", 0, 0, lift);
        }).Also("idle", "run");
        return ModelFile.Write(bones, [("body", "figure", body), ("wings", "glow", wings)], moves.Clips);
    }

    /// <summary>A round shield that stands on its rim, its face to the front.</summary>
    public static byte[] Buckler()
    {
        // The height equals the plate's radius, so the rim touches the ground, where "top" has its
        // pivot, and the idle clip rocks the shield on that point.
        var middle = new Vector3(0, 0.32f, 0);
        var plate = new Shape { Bone = 1 }.Ball(middle, new(0.32f, 0.32f, 0.04f), Timber, Gold, 14, 8)
            .Ball(middle, new(0.25f, 0.25f, 0.07f), Tiles, Water, 14, 8);
        // Each smaller disc is thicker than the one around it, 0.04, 0.07 and 0.11, and so stands
        // out from it instead of being hidden inside.
        var boss = new Shape { Bone = 1 }.Ball(middle, new(0.08f, 0.08f, 0.11f), Glow, Plaster, 8, 5);
        var moves = new Moves(Bones);
        moves.Add("idle", 3, (pose, time) => pose.Turn("top", MathF.Sin(time * MathF.Tau) * 4)).Add("open", 0.6f, Sink);
        return ModelFile.Write(Bones, [("plate", "figure", plate), ("boss", "glow", boss)], moves.Clips);
    }
}
