/*
 * Lists the sprites for health bars, badges, camps and hits, which InterfaceArt adds to its atlas.
 * Simple marks are an SVG outline plus a colour, both handed to Sign; bars go to InterfaceArt.Bar,
 * and the few richer pictures have a method of their own. Families of marks are made by combining
 * the tables of colours and shapes, so a new row there adds several sprites. The outlines are in
 * sprite pixels and aren't fitted to the area, so a sprite's size and its outline have to change
 * together.
 */
using SkiaSharp;
using static Mirad.Sample.Art.Brush;

namespace Mirad.Sample.Art;

/// <summary>The bars and marks above characters' heads.</summary>
internal static class HeadArt
{
    // A follower's hit is marked in the colour of its number.
    private static readonly (string Name, SKColor Colour)[] s_hits =
    [
        ("Green", new(0x78, 0xD8, 0x60)), ("Red", new(0xF0, 0x50, 0x40)), ("RedPurple", new(0xE0, 0x48, 0x80)), ("TintPurple", new(0xC8, 0xA0, 0xF8)),
        ("DeepPurple", new(0x98, 0x58, 0xE8)), ("Yellow", new(0xFF, 0xD0, 0x48)), ("Orange", new(0xF8, 0x80, 0x38)),
        ("TintOrange", new(0xF8, 0xC0, 0x88)), ("TintBlue", new(0x98, 0xCC, 0xF8)),
    ];

    /// <summary>
    /// The outlines fit a sprite of 26 by 26. The names become the last part of the sprite name,
    /// after that of the hit: "Atlas993/Green_Pet".
    /// </summary>
    private static readonly (string Name, string Shape)[] s_followers =
    [
        ("Pet", "M4 3 L10 8 L16 8 L22 3 L23 15 L13 24 L3 15 Z"),
        ("Fire", "M13 2 C15 9 22 11 21 17 C20 26 6 26 5 17 C5 13 8 12 9 8 L12 12 Z"),
        ("Water", "M13 2 C17 9 21 13 21 17 C21 26 5 26 5 17 C5 13 9 9 13 2 Z"),
        ("Electric", "M16 2 L5 15 L12 15 L10 24 L21 11 L14 11 Z"),
        ("Soil", "M2 22 L10 5 L15 13 L18 9 L24 22 Z"),
    ];

    /// <summary>
    /// The names are followed by a quality of 1 or 2 in the sprite name, as in
    /// "Atlas996/melee_red1".
    /// </summary>
    private static readonly (string Name, SKColor Colour)[] s_camps = [("red", Ember), ("blue", Sky), ("yellow", Gold)];

    /// <summary>
    /// Pennant, Shield and Crown are made for 28 by 28, Plate for 64 by 28 and Star for a cell of
    /// 16 by 16.
    /// </summary>
    private const string Pennant = "M5 2 L23 2 L23 26 L14 19 L5 26 Z", Shield = "M4 3 L24 3 L24 15 L14 26 L4 15 Z";
    private const string Crown = "M2 6 L9 13 L14 3 L19 13 L26 6 L23 24 L5 24 Z", Plate = "M8 2 L56 2 L63 14 L56 26 L8 26 L1 14 Z";
    private const string Star = "M8 1 L10 6 L15 6.3 L11.2 9.6 L12.4 14.6 L8 11.9 L3.6 14.6 L4.8 9.6 L1 6.3 L6 6 Z";

    /// <summary>
    /// Has to stay below the tables: static initializers run from top to bottom, and this one
    /// enumerates s_camps, s_hits and s_followers at once, so a table further down would still be
    /// null. The tables give 3 camps * 2 qualities = 6 and 9 hits * 5 followers = 45 sprites. A row
    /// of stars is 16 wide per star plus 4, so three stars take 52.
    /// </summary>
    public static IReadOnlyList<SpriteArt> All { get; } =
    [
        new("Atlas03/03_ZD_HPBack", 24, 12, 5, Back),
        // What stands on the left of a large bar keeps the distance of its sprite's size.
        new("Atlas03/03_ZD_VSSelfHP", 106, 12, 6, (c, a) => InterfaceArt.Bar(c, a, new(0xC2, 0xF2, 0xB0), Leaf, new(0x24, 0x6A, 0x38))),
        new("Atlas03/03_ZD_VSTeamHP", 106, 12, 6, (c, a) => InterfaceArt.Bar(c, a, new(0xA6, 0xD2, 0xFF), Sky, new(0x22, 0x46, 0x86))),
        new("Atlas03/03_ZD_FriendHP", 48, 14, 6, (c, a) => InterfaceArt.Bar(c, a, new(0xC2, 0xF2, 0xB0), Leaf, new(0x24, 0x6A, 0x38))),
        new("Atlas03/03_ZD_VSEnemyHP1", 106, 12, 6, (c, a) => InterfaceArt.Bar(c, a, new(0xFF, 0x8F, 0x7A), Ember, new(0x7A, 0x18, 0x1E))),
        new("Atlas03/03_ZD_MonsterHP", 48, 14, 6, (c, a) => InterfaceArt.Bar(c, a, new(0xFF, 0xA8, 0x84), new(0xD0, 0x4A, 0x34),
            new(0x80, 0x20, 0x1C))),
        new("Atlas03/03_ic_BossIcon", 44, 44, 0, Boss),
        new("Atlas03/03_oth_DiaoLuoIcon", 40, 40, 0, Bag),
        new("Atlas996/ZY_Huang", 28, 28, 0, (c, _) => Sign(c, Pennant, Gold)),
        new("Atlas996/ZY_Lan", 28, 28, 0, (c, _) => Sign(c, Pennant, Sky)),
        new("Atlas997/badge", 160, 34, 0, (c, _) => Sign(c, "M2 4 L158 4 L148 17 L158 30 L2 30 L12 17 Z", new(0x6A, 0x2C, 0x34))),
        new("Atlas997/flag", 26, 18, 0, Flag),
        new("Atlas998/swordsman", 80, 80, 0, Swordsman),
        new("Atlas00/vip_bronze", 64, 28, 0, (c, _) => Sign(c, Plate, new(0x6A, 0x3C, 0x24))),
        new("Atlas00/vip_gold", 64, 28, 0, (c, _) => Sign(c, Plate, new(0x7A, 0x24, 0x28))),
        .. Enumerable.Range(1, 3).Select(stars => new SpriteArt($"Atlas997/TouXianX_0{stars}", 16 * stars + 4, 16, 0, (c, _) => Stars(c, stars))),
        .. s_camps.SelectMany(camp => Enumerable.Range(1, 2).Select(quality =>
            new SpriteArt($"Atlas996/melee_{camp.Name}{quality}", 28, 28, 0, (c, _) => Sign(c, quality == 1 ? Shield : Crown, camp.Colour)))),
        .. s_hits.SelectMany(hit => s_followers.Select(follower =>
            new SpriteArt($"Atlas993/{hit.Name}_{follower.Name}", 26, 26, 0, (c, _) => Sign(c, follower.Shape, hit.Colour)))),
    ];

    /// <summary>
    /// The dark line comes second and is centred on the outline, so half of its 1.5 lies outside
    /// the shape. An outline therefore needs some distance from the sprite's edge.
    /// </summary>
    private static void Sign(SKCanvas canvas, string outline, SKColor colour)
    {
        using var shape = SKPath.ParseSvgPathData(outline);
        canvas.DrawPath(shape, Fill(colour));
        canvas.DrawPath(shape, Stroke(new(0x10, 0x14, 0x20), 1.5f));
    }

    private static void Stars(SKCanvas canvas, int count)
    {
        // The canvas moves on by 16 after a star, so three of them start at 0, 16 and 32. The
        // shift isn't taken back, which leaves the canvas moved by 16 * count.
        for (var i = 0; i < count; i++, canvas.Translate(16, 0)) Sign(canvas, Star, GoldLight);
    }

    private static void Flag(SKCanvas canvas, SKRect area)
    {
        Sign(canvas, "M1 1 L25 1 L25 17 L1 17 Z", new(0x2C, 0x58, 0xA0));
        using var lantern = Diamond(area.MidX, area.MidY, 10, 12);
        canvas.DrawPath(lantern, Fill(GoldLight));
    }

    private static void Swordsman(SKCanvas canvas, SKRect area)
    {
        // The radius is half the width, which makes a circle of the square area. The clip stays in
        // force for all that follows.
        using var disc = Round(area, area.Width / 2);
        canvas.ClipPath(disc, antialias: true);
        canvas.DrawRect(area, Fade(area, new(0x3C, 0x5C, 0x90), Night));
        // From back to front: shoulders, face, hair, eyes. The shoulders reach down to 82, below
        // the sprite's 80, so that their lower outline isn't seen.
        Sign(canvas, "M8 82 C10 58 28 56 40 56 C52 56 70 58 72 82 Z", Sky);
        Sign(canvas, "M25 34 C25 12 55 12 55 34 C55 50 48 58 40 58 C32 58 25 50 25 34 Z", new(0xF0, 0xC8, 0xA4));
        Sign(canvas, "M23 38 C18 6 62 6 57 38 L50 26 L32 28 Z", new(0x38, 0x28, 0x24));
        foreach (var x in (ReadOnlySpan<float>)[34, 46]) canvas.DrawCircle(x, 39, 2, Fill(Night));
    }

    private static void Back(SKCanvas canvas, SKRect area)
    {
        using var shape = Round(Inset(area, 0.5f), 4);
        canvas.DrawPath(shape, Fill(new(0x05, 0x0B, 0x18, 0xD8)));
    }

    private static void Boss(SKCanvas canvas, SKRect area)
    {
        using var shape = Diamond(area.MidX, area.MidY, 40, 40);
        // The shadow goes first, so that the body painted next covers it where they overlap.
        Shadow(canvas, shape, 2, 150);
        canvas.DrawPath(shape, Fade(area, new(0xA8, 0x34, 0x30), new(0x4C, 0x10, 0x16)));
        Rim(canvas, shape, 2.4f);
        using var horns = SKPath.ParseSvgPathData("M12 15 L18 21 L22 17 L26 21 L32 15 L30 26 L22 33 L14 26 Z");
        canvas.DrawPath(horns, Fill(GoldLight));
    }

    private static void Bag(SKCanvas canvas, SKRect area)
    {
        using var bag = SKPath.ParseSvgPathData("M14 13 L26 13 C35 22 34 35 20 35 C6 35 5 22 14 13 Z");
        Shadow(canvas, bag, 2, 150);
        canvas.DrawPath(bag, Fade(area, GoldLight, Gold, GoldDark));
        // The neck reaches from 9 to 14 and is painted after the bag, whose upper edge is at 13,
        // so it hides the seam.
        canvas.DrawRoundRect(new SKRect(12, 9, 28, 14), 2, 2, Fill(GoldDark));
        canvas.DrawCircle(20, 24, 4, Stroke(GoldDark, 2));
    }
}
