/*
 * Builds the chat's sprites as a list that InterfaceArt puts into its atlas. Face and Heart only
 * wrap a drawing function with a name and size; the painting happens when that function is called
 * with a canvas.
 */
using SkiaSharp;
using static Mirad.Sample.Art.Brush;

namespace Mirad.Sample.Art;

/// <summary>The faces of the chat.</summary>
internal static class EmoticonArt
{
    private const int Size = 40;
    /// <summary>
    /// Path pieces in the coordinates of the 40 by 40 sprite. They begin with an absolute M, so
    /// eyes and mouth can be joined to one path without a separator.
    /// </summary>
    private const string OpenEyes = "M14 15 L14 18 M26 15 L26 18", HappyEyes = "M11 17 Q14 12 17 17 M23 17 Q26 12 29 17",
        Smile = "M12 24 Q20 33 28 24";

    private static readonly SKColor Ink = new(0x5A, 0x34, 0x10);

    public static IReadOnlyList<SpriteArt> All { get; } =
    [
        Face("smile", OpenEyes + Smile),
        Face("wink", "M14 15 L14 18 M23 17 L29 16" + Smile),
        Face("laugh", HappyEyes + "M12 23 Q20 38 28 23 Z"),
        Face("grin", HappyEyes + "M12 24 Q20 32 28 24 Z"),
        Face("sad", OpenEyes + "M13 29 Q20 22 27 29"),
        Heart("heart01", 0.85f),
        Heart("heart02", 1),
    ];

    private static SpriteArt Face(string name, string lines) => new("Emoji/" + name, Size, Size, 0, (canvas, area) =>
    {
        using var head = Circle(area.MidX, area.MidY, area.Width / 2 - 2);
        canvas.DrawPath(head, Fade(area, new(0xFF, 0xEC, 0x98), new(0xF0, 0xAC, 0x3C)));
        canvas.DrawPath(head, Stroke(GoldDark, 1.2f));
        using var features = SKPath.ParseSvgPathData(lines);
        using var pen = Stroke(Ink, 2.6f);
        (pen.StrokeCap, pen.StrokeJoin) = (SKStrokeCap.Round, SKStrokeJoin.Round);
        canvas.DrawPath(features, pen);
    });

    /// <summary>
    /// The scale works around the middle, so heart01 shrinks to 85 % in place while heart02 keeps
    /// its size. The canvas stays scaled afterwards.
    /// </summary>
    private static SpriteArt Heart(string name, float scale) => new("Emoji/" + name, Size, Size, 0, (canvas, area) =>
    {
        using var heart = SKPath.ParseSvgPathData("M20 36 C2 23 0 12 8 7 C13 4 18 7 20 12 C22 7 27 4 32 7 C40 12 38 23 20 36 Z");
        canvas.Scale(scale, scale, area.MidX, area.MidY);
        canvas.DrawPath(heart, Fade(area, new(0xFF, 0x9A, 0x96), Ember));
    });
}
