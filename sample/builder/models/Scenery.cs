/*
 * Builds the meshes of houses, plants and props in code and keeps them by name, with the ground
 * that they block. The first use of the class runs Make, which writes simple shapes in place and
 * calls a method for the others; All then holds the results. The methods take a fresh Shape and
 * chain calls such as Box, Turn and Roof, which change that shape and return it. Smaller parts
 * such as Hanging, Paper and Pillar are built the same way and copied in with Add, which brings
 * their corners, lamps and shine along. Nothing here is random, so a model has the same form on
 * each run.
 */
using Mirad.Maths;
using static Mirad.Sample.Palette;

namespace Mirad.Sample;

/// <summary>The scenery that map sources can place. Its width blocks the path grid.</summary>
internal static class Scenery
{
    /// <param name="Width">The blocked ground along x and z; 0 if it is walkable.</param>
    public sealed record Thing(string Name, Shape Shape, float Width = 0, float Depth = 0)
    {
        /// <summary>A template of moving light that belongs to it, such as flames, and how high it begins.</summary>
        public (string Template, float Height)? Effect { get; init; }
    }

    /// <summary>
    /// Filled once, when the class is first used. Two things with the same name make ToDictionary
    /// throw, and the class then cannot be used at all. A static field with an initializer that
    /// Make needs must stand above this line, or Make sees its default value; a const may stand
    /// anywhere. Lookups of one name share one Shape object, so a change to it shows everywhere.
    /// </summary>
    public static IReadOnlyDictionary<string, Thing> All { get; } = Make().ToDictionary(thing => thing.Name);

    /// <summary>
    /// Goes by the name alone: "tree", "tree_gold", "tree_blossom" and "pine" pass, "bush" does
    /// not. A new name that begins with "tree" counts as one too.
    /// </summary>
    public static bool IsTree(string name) => name.StartsWith("tree") || name == "pine";

    /// <summary>
    /// The blocked sizes are given by hand, not measured, so they must be changed along with the
    /// shape: "house" has walls of 7 by 5.5, a plinth of 7.4 by 5.9 and blocks 7.6 by 6.2. Entries
    /// without sizes, such as "gate" and "bridge", leave the path grid open. "sky_lanterns" and
    /// "fireflies" have a shape without corners and consist of their Effect.
    /// </summary>
    private static IEnumerable<Thing> Make() =>
    [
        new("house", House(7, 5.5f, 3.2f, Tiles), 7.6f, 6.2f),
        new("house_red", House(6, 5, 3, RedTiles), 6.6f, 5.6f),
        new("longhouse", House(11, 6, 3.4f, RedTiles), 11.6f, 6.6f),
        new("tower", Tower(), 5, 5),
        new("hall", Hall(), 15.5f, 10.5f),
        new("stall", Stall(Cloth), 3.4f, 2.2f),
        new("stall_blue", Stall(Tiles), 3.4f, 2.2f),
        new("gate", Gate()),
        new("wall", Wall(), 6.2f, 1.4f),
        new("well", Well(), 2.4f, 2.4f),
        new("lantern", Lantern(), 0.5f, 0.5f),
        new("banner", Banner(), 0.4f, 0.4f),
        new("garland", Garland()),
        new("bench", new Shape().Box(new(0, 0.42f, 0), new(1.8f, 0.1f, 0.5f), Timber).Box(new(-0.7f, 0, 0), new(0.12f, 0.42f, 0.4f), DarkTimber)
            .Box(new(0.7f, 0, 0), new(0.12f, 0.42f, 0.4f), DarkTimber), 1.8f, 0.6f),
        new("plinth", new Shape().Box(default, new(1.4f, 0.2f, 1.4f), Stone * 0.9f).Box(new(0, 0.2f, 0), new(1.1f, 0.7f, 1.1f), Stone, 0.9f), 1.4f,
            1.4f),
        new("barrels", Barrels(), 1.9f, 1.2f),
        new("crates", new Shape().Box(default, new(1, 0.9f, 1), Timber, turn: 8).Box(new(0.95f, 0, 0.3f), new(0.7f, 0.65f, 0.7f), Earth, turn: -18)
            .Box(new(0.1f, 0.9f, 0), new(0.6f, 0.5f, 0.6f), Earth, turn: 30), 1.9f, 1.3f),
        new("cart", Cart(), 2.6f, 1.6f),
        new("fence", Fence(), 4, 0.3f),
        new("tree", Tree(Leaf, 1), 0.9f, 0.9f),
        new("tree_gold", Tree(Autumn, 2), 0.9f, 0.9f),
        new("tree_blossom", Tree(Blossom, 3), 0.9f, 0.9f),
        new("pine", Pine(), 0.9f, 0.9f),
        new("bush", new Shape().Ball(new(0, 0.4f, 0), new(0.75f, 0.55f, 0.7f), Moss * 0.8f, Leaf, 8, 5, 0.12f, 2)
            .Ball(new(0.55f, 0.3f, 0.2f), new(0.5f, 0.4f, 0.5f), Moss * 0.8f, Leaf * 1.08f, 7, 5, 0.12f, 5)),
        new("grass", Tuft(Meadow * 1.06f, 11)),
        new("straw", Straw()),
        new("flowers", Flowers()),
        new("rock", new Shape().Ball(new(0, 0.35f, 0), new(1.1f, 0.8f, 0.9f), Rock * 0.72f, Rock * 1.1f, 8, 5, 0.3f, 3), 1.9f, 1.6f),
        new("boulder", new Shape().Ball(new(0, 1, 0), new(2.3f, 2, 1.9f), Rock * 0.66f, Rock * 1.08f, 9, 6, 0.3f, 7)
            .Ball(new(1.8f, 0.4f, 0.8f), new(0.9f, 0.8f, 0.9f), Rock * 0.7f, Rock, 7, 5, 0.3f, 9), 4.2f, 3.6f),
        new("pillar", Pillar(3.6f), 1.2f, 1.2f),
        new("pillar_broken", Pillar(1.7f), 1.2f, 1.2f),
        new("arch", Arch()),
        new("tent", Tent(), 3.4f, 3.2f),
        new("campfire", Campfire(), 1.4f, 1.4f) { Effect = ("Scenery/flames", 0.2f) },
        new("fire_bowl", FireBowl(), 1.2f, 1.2f) { Effect = ("Scenery/flames", 1.5f) },
        new("sky_lanterns", new Shape()) { Effect = ("Scenery/sky_lanterns", 0) },
        new("fireflies", new Shape()) { Effect = ("Scenery/fireflies", 0) },
        new("bridge", new Shape().Box(new(0, -0.1f, 0), new(4, 0.3f, 10), Timber).Box(new(-1.9f, 0.2f, 0), new(0.2f, 0.7f, 10), DarkTimber)
            .Box(new(1.9f, 0.2f, 0), new(0.2f, 0.7f, 10), DarkTimber)),
    ];

    /// <summary>
    /// Width, depth and height are those of the plaster walls. They stand on a plinth of 0.35, so
    /// the roof begins at height + 0.35: for a height of 3.2 and a depth of 5.5 at 3.55, with the
    /// ridge 2.75 higher at 6.3.
    /// </summary>
    private static Shape House(float width, float depth, float height, Color tiles)
    {
        var house = new Shape()
            .Box(default, new(width + 0.4f, 0.35f, depth + 0.4f), Stone)
            .Box(new(0, 0.35f, 0), new(width, height, depth), Plaster);
        // Posts and beams; the front looks to +z.
        foreach (var x in (ReadOnlySpan<float>)[-1, -0.33f, 0.33f, 1])
            foreach (var z in (ReadOnlySpan<int>)[-1, 1])
                house.Box(new(x * width / 2, 0.35f, z * (depth / 2 + 0.02f)), new(0.2f, height, 0.16f), Timber);
        // The beams reach 0.13 out of the wall and the posts 0.1, so the two do not share a front
        // plane where they cross.
        foreach (var z in (ReadOnlySpan<int>)[-1, 1])
            house.Box(new(0, height + 0.15f, z * (depth / 2 + 0.03f)), new(width + 0.2f, 0.22f, 0.2f), DarkTimber);
        // The middle plane of the door frame and the windows, just outside the wall, which ends at
        // depth / 2.
        var front = depth / 2 + 0.05f;
        // The door leaf lies 0.03 before its frame; in the same plane the two would flicker. The
        // frame is 1.2 wide and the inner posts stand at 0.165 of the width, so a house narrower
        // than about 4.2 would have posts in its door frame.
        house.Box(new(0, 0.35f, front), new(1.2f, 2.1f, 0.1f), DarkTimber).Box(new(0, 0.35f, front + 0.03f), new(0.9f, 1.9f, 0.1f), RedTiles * 0.8f)
            .Box(new(0, 0, front + 0.45f), new(1.6f, 0.2f, 0.9f), Stone * 1.05f);
        // A third of the width puts the windows between the inner and outer posts. At a width of 7
        // they are centred on 2.33, with posts at 1.16 and 3.5.
        foreach (var x in (ReadOnlySpan<float>)[-width / 3, width / 3]) house.Add(Paper(0.8f, 0.8f, 2, 1), new(x, 1.45f, front));
        // The roof hangs over by 0.75 at the gables and 0.85 at front and back. Its height follows
        // the depth, so deeper houses keep the same slope.
        return house.Roof(new(0, height + 0.35f, 0), new(width + 1.5f, depth * 0.5f, depth + 1.7f), tiles, Plaster * 0.95f);
    }

    private static Shape Hall()
    {
        // The walls sit 0.6 behind the middle and end at z 2.9, which leaves room for a porch on
        // the stone base. The second box is a step before that base.
        var hall = new Shape().Box(default, new(15.5f, 0.8f, 10.5f), Stone).Box(new(0, 0, 5.6f), new(5, 0.4f, 1.4f), Stone * 1.05f)
            .Box(new(0, 0.8f, -0.6f), new(12, 4, 7), Plaster);
        // Seven columns in a row, 2.1 apart from -6.3 to 6.3, in front and behind. Without the one
        // before the door that makes 13.
        for (var i = -3; i <= 3; i++)
            foreach (var z in (ReadOnlySpan<float>)[4.1f, -4.7f])
            {
                // None stands before the door.
                if (i == 0 && z > 0) continue;
                // Two rings at the same height form a flat ledge, as at 0.25 and at 4. The column
                // starts on the base at 0.8 and ends at 5, where the lower roof begins.
                hall.Turn(new(i * 2.1f, 0.8f, z), 8, (0, 0.3f, Stone), (0.25f, 0.3f, Stone), (0.25f, 0.2f, Cloth), (4, 0.18f, Cloth * 1.06f),
                    (4, 0.34f, Gold), (4.2f, 0.34f, Gold));
            }
        // The frame of Paper begins 0.1 below the given place, so 0.9 stands it exactly on the
        // base at 0.8. At z 2.95 its back is just clear of the wall.
        hall.Add(Paper(2.4f, 2.8f, 4, 3), new(0, 0.9f, 2.95f));
        // Placed in the gaps between columns, which stand at 2.1, 4.2 and 6.3.
        foreach (var x in (ReadOnlySpan<float>)[-5.2f, -3.15f, 3.15f, 5.2f]) hall.Add(Paper(1.3f, 2.3f, 2, 3), new(x, 1.2f, 2.95f));
        // The upper storey starts at 6.2, inside the lower roof with its ridge at 7.2, so no gap
        // shows where they meet.
        hall.Roof(new(0, 5, -0.3f), new(16.5f, 2.2f, 12), Tiles, Plaster, 0.5f).Box(new(0, 6.2f, -0.3f), new(8, 1.6f, 4.4f), Plaster);
        return hall.Roof(new(0, 7.7f, -0.3f), new(10.5f, 2.4f, 7.4f), Tiles, Plaster, 0.5f)
            .Ball(new(0, 10.5f, -0.3f), new(0.35f, 0.5f, 0.35f), Gold, Gold * 1.1f);
    }

    private static Shape Tower()
    {
        // Parts overlap in height to hide the joints: the walls end at 5.2 and the roof starts at
        // 5.1, and the upper room starts at 6, below that roof's ridge at 6.4.
        var tower = new Shape().Box(default, new(5, 1.2f, 5), Stone, 0.94f).Box(new(0, 1.2f, 0), new(4, 4, 4), Plaster, 0.94f)
            .Roof(new(0, 5.1f, 0), new(6, 1.3f, 6), Tiles, Plaster, 0.35f).Box(new(0, 6, 0), new(3.2f, 3, 3.2f), Plaster);
        // One lit window for each side of the upper room, whose walls are at 1.6. Where x is 0 the
        // pane is wide along x, otherwise along z: (1.62, 0) gives a size of 0.1 by 1.2 by 1.
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(0, 1.62f), (0, -1.62f), (1.62f, 0), (-1.62f, 0)])
            tower.Add(Light().Box(default, new(x == 0 ? 1 : 0.1f, 1.2f, x == 0 ? 0.1f : 1), Glow), new(x, 6.9f, z));
        return tower.Roof(new(0, 9, 0), new(5.2f, 2, 5.2f), Tiles, Plaster, 0.4f).Ball(new(0, 11.3f, 0), new(0.2f, 0.45f, 0.2f), Gold, Gold);
    }

    private static Shape Stall(Color cloth)
    {
        var stall = new Shape().Box(new(0, 0, 0), new(3, 0.9f, 1.2f), Timber).Box(new(0, 0.9f, 0), new(3.2f, 0.1f, 1.4f), DarkTimber);
        // The cloth rises by 0.7 over a depth of 2.3, so it is at 2.34 above the front posts and
        // at 2.89 above the back ones. Posts of 2.3 and 2.85 end just below it; change them
        // together with the slope.
        foreach (var x in (ReadOnlySpan<float>)[-1.5f, 1.5f])
            foreach (var (z, height) in (ReadOnlySpan<(float, float)>)[(0.9f, 2.3f), (-0.9f, 2.85f)])
                stall.Box(new(x, 0, z), new(0.12f, height, 0.12f), DarkTimber);
        for (var i = 0; i < 6; i++)
        {
            // Six strips of 0.6 reach from -1.8 to 1.8, which is 0.3 beyond the posts on either
            // side.
            float l = -1.8f + i * 0.6f, r = l + 0.6f;
            var color = i % 2 == 0 ? cloth : Plaster;
            // A face that is not soft shows on one side, so the strip is laid twice, the second
            // time with its corners in the opposite order.
            stall.Face(color, new(l, 2.25f, 1.2f), new(l, 2.95f, -1.1f), new(r, 2.95f, -1.1f), new(r, 2.25f, 1.2f));
            stall.Face(color * 0.8f, new(r, 2.25f, 1.2f), new(r, 2.95f, -1.1f), new(l, 2.95f, -1.1f), new(l, 2.25f, 1.2f));
            // The strip of cloth that hangs 0.3 down from the front edge, with its face to +z.
            stall.Face(color * 0.92f, new(r, 1.95f, 1.25f), new(r, 2.25f, 1.2f), new(l, 2.25f, 1.2f), new(l, 1.95f, 1.25f));
            // The goods reach down to 0.94 and the counter's top is at 1, so they sit slightly
            // sunk into it and do not seem to float.
            stall.Ball(new(l + 0.3f, 1.1f, 0.1f), new(0.2f, 0.16f, 0.2f), (i % 3 == 0 ? Autumn : i % 3 == 1 ? Cloth : Leaf) * 0.9f, Gold, 7, 5);
        }
        // Add scales the lamp's place with the lantern: -0.7 becomes -0.455, which puts the halo
        // at y 1.945.
        return stall.Add(Hanging(), new(-0.9f, 2.4f, 0.5f), size: 0.65f);
    }

    /// <summary>
    /// Make gives it no width, so the way between the pillars at x -3.4 and 3.4 stays open on the
    /// path grid.
    /// </summary>
    private static Shape Gate()
    {
        var gate = new Shape();
        foreach (var x in (ReadOnlySpan<int>)[-1, 1])
            gate.Box(new(x * 3.4f, 0, 0), new(1.4f, 0.6f, 1.4f), Stone, 0.9f)
                .Turn(new(x * 3.4f, 0.6f, 0), 9, (0, 0.42f, Cloth), (5.2f, 0.34f, Cloth * 1.06f), (5.2f, 0.5f, Gold), (5.5f, 0.5f, Gold));
        // The lanterns hang from the underside of the beam at 4.3 and reach 1.4 down, which leaves
        // 2.9 to the ground. The golden sign stands 0.045 out of its dark board.
        return gate.Box(new(0, 4.3f, 0), new(8.6f, 0.45f, 0.5f), Cloth * 0.92f).Box(new(0, 4.75f, 0), new(2.2f, 0.75f, 0.35f), DarkTimber)
            .Box(new(0, 4.85f, 0.16f), new(1.9f, 0.5f, 0.12f), Gold)
            .Roof(new(0, 5.5f, 0), new(10.5f, 1.1f, 2.6f), Tiles, Timber, 0.55f)
            .Add(Hanging(), new(-2, 4.3f, 0)).Add(Hanging(), new(2, 4.3f, 0));
    }

    /// <summary>A lantern on its string. Its paper is brightest in the middle, where the flame is.</summary>
    private static Shape Hanging()
    {
        var edge = Color.Lerp(Cloth, Autumn, 0.5f);
        // The origin is the upper end of the string and all parts lie below it, so callers pass
        // the point that it hangs from. The paper reaches from -0.99 to -0.41, and the lamp at
        // -0.7 is its middle; move both together.
        return new Shape { Lamps = [new(0, -0.7f, 0)] }.Box(new(0, -0.35f, 0), new(0.04f, 0.35f, 0.04f), Ink)
            .Turn(new(0, -1.05f, 0), 8, (0, 0.02f, Gold), (0, 0.14f, Gold), (0.06f, 0.2f, Gold))
            .Add(Light().Turn(default, 10, (0, 0.2f, edge), (0.14f, 0.28f, Glow), (0.29f, 0.3f, Glow * 1.15f), (0.44f, 0.28f, Glow),
                (0.58f, 0.2f, edge)), new(0, -0.99f, 0))
            .Turn(new(0, -0.41f, 0), 8, (0, 0.2f, Gold), (0.06f, 0.14f, Gold), (0.06f, 0.02f, Gold))
            .Box(new(0, -1.4f, 0), new(0.06f, 0.35f, 0.06f), Cloth);
    }

    /// <summary>
    /// Shines can be set only when a shape is created and holds for all that is built on it. Lit
    /// parts are therefore built on a shape of their own and merged with Add, which keeps the mark
    /// on their corners, so that Part can separate them later.
    /// </summary>
    private static Shape Light() => new() { Shines = true };

    /// <summary>Paper in a frame of wood, before a room with light.</summary>
    private static Shape Paper(float width, float height, int columns, int rows)
    {
        // Three layers to the front: the frame ends at z 0.04, the lit pane at 0.07 and the bars
        // at 0.09. The frame reaches 0.1 beyond the pane on all four sides.
        var paper = new Shape().Box(new(0, -0.1f, 0), new(width + 0.2f, height + 0.2f, 0.08f), DarkTimber)
            .Add(Light().Box(default, new(width, height, 0.08f), Glow), new(0, 0, 0.03f));
        // Bars stand between the columns, so one column has none. A width of 2.4 with 4 columns
        // puts them at -0.6, 0 and 0.6.
        for (var i = 1; i < columns; i++) paper.Box(new(width * i / columns - width / 2, 0, 0.06f), new(0.07f, height, 0.06f), DarkTimber);
        // A box stands on its underside, so half the bar's thickness, 0.03, is taken off to centre
        // it on the division.
        for (var i = 1; i < rows; i++) paper.Box(new(0, height * i / rows - 0.03f, 0.06f), new(width, 0.06f, 0.06f), DarkTimber);
        return paper;
    }

    /// <summary>
    /// The roof is 6.6 long and the wall 6.2, so pieces set 6.2 apart overlap at the roof. The
    /// small lift keeps the corners of the tiles nearly level there.
    /// </summary>
    private static Shape Wall() =>
        new Shape().Box(default, new(6.2f, 2.6f, 1.1f), Stone, 0.96f).Box(new(0, 2.6f, 0), new(6.3f, 0.25f, 1.4f), Stone * 1.06f)
        .Roof(new(0, 2.8f, 0), new(6.6f, 0.6f, 2), Tiles, Stone, 0.05f);

    /// <summary>
    /// The rings follow the outline and need not rise: up the outside, inwards over the rim at 0.9,
    /// down the inside to 0.5 and across the water. This order turns the inner faces towards the
    /// axis. Turn adds no lid, so the last ring of radius 0.01 closes the water.
    /// </summary>
    private static Shape Well() =>
        new Shape().Turn(default, 10, (0, 1.1f, Stone * 0.85f), (0.8f, 1, Stone), (0.9f, 1.08f, Stone * 1.08f), (0.9f, 0.78f, Stone),
            (0.5f, 0.75f, Water * 0.7f), (0.5f, 0.01f, Water))
        .Box(new(-1, 0.8f, 0), new(0.16f, 1.9f, 0.16f), DarkTimber).Box(new(1, 0.8f, 0), new(0.16f, 1.9f, 0.16f), DarkTimber)
        .Roof(new(0, 2.6f, 0), new(3, 0.9f, 2.2f), RedTiles, Timber, 0.15f).Tube(new(-1, 2.2f, 0), new(1, 2.2f, 0), 0.1f, 0.1f, Timber, Timber)
        .Add(Hanging(), new(0, 2.2f, 0), size: 0.65f);

    /// <summary>
    /// The arm's underside is at 2.75, and the lantern hangs from there, near the arm's end at
    /// 0.75.
    /// </summary>
    private static Shape Lantern() =>
        new Shape().Box(default, new(0.5f, 0.25f, 0.5f), Stone, 0.8f).Tube(new(0, 0.2f, 0), new(0, 2.9f, 0), 0.09f, 0.07f, DarkTimber, Timber)
        .Box(new(0.35f, 2.75f, 0), new(0.8f, 0.08f, 0.08f), DarkTimber).Add(Hanging(), new(0.65f, 2.75f, 0));

    /// <summary>
    /// From back to front come the pole, the cloth and the golden square, each clear of the one
    /// behind it. The cloth ends at 3.9, where the crossbar begins.
    /// </summary>
    private static Shape Banner() =>
        new Shape().Tube(default, new(0, 4.2f, 0), 0.08f, 0.06f, DarkTimber, Timber).Ball(new(0, 4.3f, 0), new(0.12f, 0.16f, 0.12f), Gold, Gold, 6, 4)
        .Box(new(0, 1.7f, 0.12f), new(0.9f, 2.2f, 0.05f), Cloth).Box(new(0, 2.5f, 0.16f), new(0.45f, 0.45f, 0.04f), Gold, turn: 0)
        .Box(new(0, 3.9f, 0.1f), new(1.1f, 0.1f, 0.1f), DarkTimber);

    /// <summary>
    /// The height of both ends of the string; the middle hangs 0.6 lower.
    /// </summary>
    private const float GarlandHeight = 4.1f;

    /// <summary>Small lanterns on a string of ten metres, as between two banners.</summary>
    private static Shape Garland()
    {
        const int Steps = 16;
        var garland = new Shape();
        // A piece ends where the next one starts, so the string has no gaps. The cast and the 1f
        // matter: whole numbers would divide to 0 for nearly all the points.
        for (var i = 0; i < Steps; i++) garland.Tube(OnString(i / (float)Steps), OnString((i + 1f) / Steps), 0.02f, 0.02f, Ink, Ink, 3);
        // Ninths leave both ends of the string free. The first lantern hangs at x -3.89 and y
        // 3.86.
        for (var i = 1; i <= 8; i++) garland.Add(Hanging(), OnString(i / 9f), size: 0.45f);
        return garland;
    }

    /// <summary>
    /// Takes a share of the way from 0 to 1 and gives x from -5 to 5. The sag, 2.4 * way * (1 -
    /// way), is 0 at the ends and greatest at 0.5, where y is 3.5.
    /// </summary>
    private static Vector3 OnString(float way) => new((way - 0.5f) * 10, GarlandHeight - 2.4f * way * (1 - way), 0);

    private static Shape Barrels()
    {
        // The last ring, at 0.98, makes a lid just below the rim. There is no bottom, since the
        // barrels stand on the ground.
        var barrel = new Shape().Turn(default, 9, (0, 0.34f, DarkTimber), (0.2f, 0.42f, Timber), (0.24f, 0.43f, Ink), (0.3f, 0.43f, Timber),
            (0.7f, 0.43f, Timber), (0.76f, 0.42f, Ink), (0.8f, 0.42f, Timber), (1, 0.34f, DarkTimber), (0.98f, 0.01f, Timber * 0.8f));
        // Add copies the corners, so one barrel can serve three times. The turns of 40 and 80
        // degrees and the smaller size make the copies look less alike.
        return new Shape().Add(barrel, new(-0.45f, 0, 0)).Add(barrel, new(0.5f, 0, 0.15f), 40).Add(barrel, new(0.05f, 0, -0.7f), 80, 0.8f);
    }

    private static Shape Cart()
    {
        // The shafts slope down towards +x, so the cart lies along x, while houses and stalls have
        // their front at +z.
        var cart = new Shape().Box(new(0, 0.7f, 0), new(2.4f, 0.12f, 1.2f), Timber).Box(new(0, 0.8f, 0.6f), new(2.4f, 0.4f, 0.08f), DarkTimber)
            .Box(new(0, 0.8f, -0.6f), new(2.4f, 0.4f, 0.08f), DarkTimber)
            .Tube(new(1.1f, 0.75f, 0.4f), new(2.6f, 0.15f, 0.4f), 0.05f, 0.05f, Timber, Timber)
            .Tube(new(1.1f, 0.75f, -0.4f), new(2.6f, 0.15f, -0.4f), 0.05f, 0.05f, Timber, Timber)
            .Ball(new(-0.3f, 1, 0), new(0.9f, 0.45f, 0.5f), Thatch * 0.8f, Thatch, 8, 5, 0.15f, 2);
        // A wheel is a very short tube along z. Its middle is as high as its radius, 0.55, so that
        // it touches the ground; change both together.
        foreach (var z in (ReadOnlySpan<float>)[-0.75f, 0.75f])
            cart.Tube(new(-0.2f, 0.55f, z - 0.05f), new(-0.2f, 0.55f, z + 0.05f), 0.55f, 0.55f, DarkTimber, Timber, 12);
        return cart;
    }

    private static Shape Fence()
    {
        var fence = new Shape();
        // Five posts from -1.9 to 1.9, by turns 1 and 1.08 high. The rails are 4 long and reach
        // just past the outer ones.
        for (var i = 0; i < 5; i++)
            fence.Box(new(-1.9f + i * 0.95f, 0, 0), new(0.16f, 1 + i % 2 * 0.08f, 0.14f), Timber, 0.8f);
        return fence.Box(new(0, 0.35f, 0.02f), new(4, 0.12f, 0.08f), Earth).Box(new(0, 0.72f, 0.02f), new(4, 0.12f, 0.08f), Earth);
    }

    private static Shape Tree(Color leaves, int seed)
    {
        // A tube narrows to half its radius at the ends. The trunk starts at -0.2, so it has its
        // full thickness from about -0.07, and the narrow end stays in the ground.
        var tree = new Shape().Tube(new(0, -0.2f, 0), new(0.12f, 1.9f, 0), 0.3f, 0.17f, DarkTimber, Timber)
            .Tube(new(0.1f, 1.5f, 0), new(0.9f, 2.6f, 0.3f), 0.12f, 0.06f, Timber, Timber)
            .Tube(new(0.1f, 1.6f, 0), new(-0.7f, 2.7f, -0.2f), 0.12f, 0.06f, Timber, Timber);
        // Five balls of leaves, with a tint that makes the top one lightest. The seed shifts with
        // x, cut to a whole number: 0, 7, -6, 1 and 0, so neighbours are dented differently.
        foreach (var (x, y, z, size, tint) in (ReadOnlySpan<(float, float, float, float, float)>)[(0, 3.2f, 0, 1.5f, 1),
            (1, 2.9f, 0.4f, 1.05f, 0.94f), (-0.95f, 3, -0.3f, 1.1f, 0.97f), (0.15f, 4.1f, -0.15f, 1.05f, 1.08f), (0.1f, 2.9f, -0.95f, 0.95f, 0.92f)])
            tree.Ball(new(x, y, z), new(size, size * 0.78f, size), leaves * (0.74f * tint), leaves * (1.1f * tint), 9, 6, 0.1f, seed + (int)(x * 7));
        return tree;
    }

    private static Shape Pine()
    {
        var pine = new Shape().Tube(new(0, -0.2f, 0), new(0, 1.6f, 0), 0.24f, 0.18f, DarkTimber, Timber);
        for (var i = 0; i < 4; i++)
        {
            // The tiers shrink from 1.75 to 1.37, 0.99 and 0.61. They stand 1.05 apart and are 1.5
            // high, so each lower one reaches 0.45 into the next and hides the trunk. The rings
            // start near the axis and go outwards first, which closes the underside.
            var size = 1.75f - i * 0.38f;
            pine.Turn(new(0, 1 + i * 1.05f, 0), 8, (0.16f, 0.1f, Needles * 0.6f), (0, size, Needles * 0.78f), (0.35f, size * 0.72f, Needles),
                (1.5f, 0.02f, Needles * 1.2f));
        }
        return pine;
    }

    /// <summary>
    /// In this class the plain name Pine means the method, so the colour needs its full name.
    /// </summary>
    private static Color Needles => Palette.Pine;

    private static Shape Tuft(Color color, int blades)
    {
        // IsSoft must be set before the faces are added: Face reads it to lay the blade for both
        // sides, and its corners get normals that point up.
        var tuft = new Shape { IsSoft = true };
        for (var i = 0; i < blades; i++)
        {
            // Steps of 137.5 degrees spread the blades without rows: 0, 137.5, 275, then 52.5. No
            // direction comes twice within the few blades used here.
            var turn = Quaternion.Euler(0, i * 137.5f, 0);
            // Later blades stand farther out and lean more: the first goes from 0.08 to 0.2, the
            // eleventh from 0.43 to 0.7. Their heights repeat after four, from 0.34 to 0.55.
            var (foot, tip) = (turn * new Vector3(0, 0, 0.08f + i * 0.035f), turn * new Vector3(0.05f, 0.34f + i % 4 * 0.07f, 0.2f + i * 0.05f));
            var side = turn * new Vector3(0.05f, 0, 0);
            tuft.Face(color * (0.82f + i % 3 * 0.1f), foot - side, tip, foot + side);
        }
        return tuft;
    }

    /// <summary>Long dry grass that catches the last sun.</summary>
    private static Shape Straw()
    {
        const int Blades = 24;
        var straw = new Shape { IsSoft = true };
        for (var i = 0; i < Blades; i++)
        {
            var turn = Quaternion.Euler(0, i * 137.5f, 0);
            // Blades start between 0.05 and 0.42 from the middle. The tips lie at about twice that
            // distance, so the outer ones bend farthest.
            var away = 0.05f + i * 0.016f;
            Vector3 foot = turn * new Vector3(0, 0, away), tip = turn * new Vector3(0.04f, 0.5f + i % 5 * 0.05f, away * 2.1f + 0.06f),
                side = turn * new Vector3(0.035f, 0, 0);
            // The share is 0, 0.2, 0.4 or 0.6, so the green of the meadow is mixed in but does not
            // replace the gold.
            var color = Color.Lerp(Gold, Meadow, i % 4 * 0.2f);
            straw.Face(color, foot - side, tip, foot + side);
        }
        return straw;
    }

    private static Shape Flowers()
    {
        // The tuft is soft and stays so, which means that the blossoms added below are lit like
        // the ground too.
        var flowers = Tuft(Leaf, 7);
        for (var i = 0; i < 6; i++)
        {
            // Uses the same turns as the blades, so a blossom stands in the direction of the blade
            // with its number, at a height of 0.32, 0.39 or 0.46.
            var at = Quaternion.Euler(0, i * 137.5f, 0) * new Vector3(0, 0, 0.12f + i * 0.08f) + new Vector3(0, 0.32f + i % 3 * 0.07f, 0);
            flowers.Ball(at, new(0.075f, 0.05f, 0.075f), i % 2 == 0 ? Blossom : Plaster, i % 2 == 0 ? Blossom * 1.05f : Gold, 6, 3);
        }
        return flowers;
    }

    /// <summary>
    /// The height leaves out the base of 0.3 and the mossy top of 0.12: a height of 3.6 gives a
    /// pillar of 4.02. The last ring closes the top.
    /// </summary>
    private static Shape Pillar(float height) => new Shape().Box(default, new(1.2f, 0.3f, 1.2f), Stone * 0.95f)
        .Turn(new(0, 0.3f, 0), 9, (0, 0.5f, Stone * 0.9f), (0.2f, 0.42f, Stone), (height * 0.7f, 0.38f, Stone * 1.05f),
            (height, 0.4f, Stone * 0.98f), (height + 0.12f, 0.02f, Moss));

    /// <summary>
    /// Pillars of 4 have their shoulder at 4.3, where the lintel starts, and their tops vanish in
    /// it. The ball has the colour Glow but does not shine, as this shape is not made by Light.
    /// </summary>
    private static Shape Arch() =>
        new Shape().Add(Pillar(4), new(-2.6f, 0, 0)).Add(Pillar(4), new(2.6f, 0, 0)).Box(new(0, 4.3f, 0), new(6.8f, 0.7f, 1.1f), Stone)
        .Box(new(0, 5, 0), new(7.2f, 0.25f, 1.3f), Stone * 1.06f)
        .Ball(new(0, 4.65f, 0.5f), new(0.35f, 0.35f, 0.15f), Water, Glow, 8, 5);

    private static Shape Tent()
    {
        var tent = new Shape();
        Vector3 top = new(0, 2.6f, 0);
        for (var i = 0; i < 6; i++)
        {
            // Corners lie 60 degrees apart, starting at 30, and corner 6 falls on corner 0. Side 5
            // lies between 330 and 390 degrees, with its middle at +z, so leaving it out opens the
            // front.
            Vector3 At(int corner) => Quaternion.Euler(0, corner * 60 + 30, 0) * new Vector3(0, 0, 1.8f);
            if (i != 5) tent.Face(i % 2 == 0 ? Sand : Cloth, At(i), top, At(i + 1));
            if (i != 5) tent.Face(Earth, At(i + 1), top, At(i));
        }
        return tent.Tube(default, new(0, 2.9f, 0), 0.06f, 0.05f, Timber, Timber);
    }

    private static Shape Campfire()
    {
        var fire = new Shape();
        for (var i = 0; i < 8; i++)
            fire.Ball(Quaternion.Euler(0, i * 45, 0) * new Vector3(0, 0.08f, 0.6f), new(0.16f, 0.13f, 0.16f), Rock * 0.7f, Rock, 6, 4);
        // Four logs lean inwards from a circle of 0.42 and meet at a height of 0.4, inside the
        // ring of stones at 0.6.
        for (var i = 0; i < 4; i++)
            fire.Tube(Quaternion.Euler(0, i * 90, 0) * new Vector3(0, 0.05f, 0.42f), new(0, 0.4f, 0), 0.07f, 0.06f, DarkTimber, Ink);
        return fire.Add(Embers(0.3f), new(0, 0.1f, 0));
    }

    /// <summary>
    /// A glowing heap that is 0.2 high whatever the radius, with a flat top closed by the last
    /// ring. FireBowl sets it at 1.42, just under the inner edge of its bowl at 1.45, to fill the
    /// open middle.
    /// </summary>
    private static Shape Embers(float radius) =>
        Light().Turn(default, 9, (0, radius, Cloth), (0.1f, radius * 0.8f, Autumn), (0.2f, radius * 0.3f, Glow), (0.2f, 0.01f, Glow));

    /// <summary>An iron bowl on a foot of stone.</summary>
    private static Shape FireBowl() => new Shape { Lamps = [new(0, 1.9f, 0)] }.Box(default, new(1.1f, 0.25f, 1.1f), Stone * 0.9f, 0.9f)
        .Turn(new(0, 0.25f, 0), 8, (0, 0.36f, Stone), (0.55f, 0.22f, Stone * 1.05f), (0.75f, 0.3f, Stone))
        .Turn(new(0, 1, 0), 10, (0, 0.22f, Ink), (0.25f, 0.5f, Ink * 1.3f), (0.6f, 0.62f, Ink * 1.6f), (0.6f, 0.52f, Ink), (0.45f, 0.48f, Ink))
        .Add(Embers(0.5f), new(0, 1.42f, 0));
}
