/*
 * Lists small sprites as recipes that paint when they are drawn, not when they are listed. Sign
 * fills an SVG outline with a fade, and Flag paints a pennant with a notched end. Outlines are in
 * pixels of the sprite's own size and aren't scaled to it, so size and outline must change
 * together.
 */
using SkiaSharp;
using static Mirad.Sample.Art.Brush;

namespace Mirad.Sample.Art;

/// <summary>The small marks that widgets and item cells carry.</summary>
internal static class BadgeArt
{
    /// <summary>
    /// The head is a circle of two half arcs around (14, 8). The body narrows downwards here and
    /// widens downwards in Woman, which is what tells the two apart at 28 pixels.
    /// </summary>
    private const string Man = "M14 3 A5 5 0 1 0 14 13 A5 5 0 1 0 14 3 Z M5 15 L23 15 L19 26 L9 26 Z";
    private const string Woman = "M14 3 A5 5 0 1 0 14 13 A5 5 0 1 0 14 3 Z M10 15 L18 15 L23 26 L5 26 Z";

    /// <summary>
    /// Sign compares with this colour to leave out the highlight, so another grey would get a
    /// bright top.
    /// </summary>
    private static readonly SKColor Ash = new(0x68, 0x70, 0x80);
    /// <summary>
    /// The position sets the number in the sprite's name: Leaf is TY_level01, Ember TY_level05.
    /// Reordering recolours the levels.
    /// </summary>
    private static readonly SKColor[] s_rarities = [Leaf, Sky, new(0x8A, 0x48, 0xC8), Gold, Ember];

    /// <summary>
    /// Each read builds the recipes anew, so a caller that needs them twice should keep the list.
    /// </summary>
    public static IEnumerable<SpriteArt> All =>
    [
        Sign("Atlas00/coin", 16, "M8 1 A7 7 0 1 0 8 15 A7 7 0 1 0 8 1 Z M5.5 5.5 L10.5 5.5 L10.5 10.5 L5.5 10.5 Z", Gold),
        Sign("Atlas00/star_small", 12, "M6 0.5 L7.6 4.2 L11.6 4.6 L8.6 7.2 L9.5 11.2 L6 9.1 L2.5 11.2 L3.4 7.2 L0.4 4.6 L4.4 4.2 Z", Gold),
        Sign("Atlas00/fragment", 24, "M3 7 L9 7 A3.5 3.5 0 1 1 14 7 L19 7 L19 11 A3.5 3.5 0 1 0 19 17 L19 21 L3 21 Z", Sky),
        Sign("UI/Atlas/UniversalTextures/XLKF_MHZ", 28, Man, Sky),
        Sign("UI/Atlas/UniversalTextures/XLKF_MSW", 28, Man, Ash),
        Sign("UI/Atlas/UniversalTextures/XLKF_WHZ", 28, Woman, Ember),
        Sign("UI/Atlas/UniversalTextures/XLKF_NSW", 28, Woman, Ash),
        .. s_rarities.Select((color, i) => Sign($"UI/Atlas/UniversalTextures/TY_level0{i + 1}", 24, "M12 1 L22 9 L18 23 L6 23 L2 9 Z", color)),
        Sign("Atlas00/hourglass", 24, "M4 2 L20 2 L20 5 L14 12 L20 19 L20 22 L4 22 L4 19 L10 12 L4 5 Z", Ember),
        // A cover is twice the size of its widget, so only the middle is painted.
        new("UI/Atlas/UniversalTextures/ZJ-tilidi", 96, 96, 0,
            (canvas, area) => canvas.DrawRoundRect(SKRect.Inflate(area, -24, -24), 3, 3, Fill(SKColors.White))),
        Flag("Atlas27/27_bb_tipsDiBan001", Ember),
        Flag("Atlas27/27_bb_tipsDiBan003", new(0x8A, 0x48, 0xC8)),
    ];

    private static SpriteArt Sign(string name, int size, string outline, SKColor color) => new(name, size, size, 0, (canvas, area) =>
    {
        // The path keeps its default winding fill. The coin's square is a hole because it runs
        // clockwise while the circle runs counterclockwise; reversing either would fill it.
        using var shape = SKPath.ParseSvgPathData(outline);
        // The fade reaches the full colour at half height and stays there. For Ash all three
        // colours are equal, which gives a flat grey.
        canvas.DrawPath(shape, Fade(area, color == Ash ? Ash : GoldLight, color, color));
    });

    private static SpriteArt Flag(string name, SKColor color) => new(name, 52, 24, 0, (canvas, area) =>
    {
        // The right edge is drawn in from 51 to 44 at half height. The margin of 1 leaves room for
        // the 0.6 by which the line reaches out along the straight edges.
        using var shape = Polygon(new(1, 1), new(51, 1), new(44, 12), new(51, 23), new(1, 23));
        canvas.DrawPath(shape, Fill(color));
        canvas.DrawPath(shape, Stroke(GoldLight, 1.2f));
    });
}
