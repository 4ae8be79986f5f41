/*
 * Supplies InterfaceArt's atlas with a hollow gold frame: one outline stroked twice, a translucent
 * band of 7 below a bright line of 3.
 */
using SkiaSharp;
using static Mirad.Sample.Art.Brush;

namespace Mirad.Sample.Art;

internal static class GuideArt
{
    public static IReadOnlyList<SpriteArt> All { get; } = [new("Atlas68/frame", 40, 40, 16, Frame)];

    private static void Frame(SKCanvas canvas, SKRect area)
    {
        using var shape = Round(Inset(area, 3.5f), 8);
        canvas.DrawPath(shape, Stroke(Gold.WithAlpha(90), 7));
        canvas.DrawPath(shape, Stroke(GoldLight, 3));
    }
}
