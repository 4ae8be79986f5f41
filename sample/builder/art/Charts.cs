/*
 * Paints pictures that get a file of their own and returns them as PNG bytes with their resource
 * paths. InterfaceArt.Resources passes on what Pictures yields, and InterfaceArt.SpriteTable lists
 * WorldSheet, so the map's path and size are shared by both. Paint does the encoding and also
 * serves Hourglass.
 */
using SkiaSharp;
using static Mirad.Sample.Art.Brush;

namespace Mirad.Sample.Art;

/// <summary>Two maps that are painted instead of rendered from a level. They are too large for the shared atlas.</summary>
internal static class Charts
{
    /// <summary>
    /// Island.Draw scales by the width alone from a plan of 900 by 612, so the height must keep
    /// that ratio: 1200 / 900 * 612 = 816.
    /// </summary>
    private const int WorldWidth = 1200, WorldHeight = 816, TowerWidth = 400;
    private const string World = "UI/Atlas/World";

    public static Atlas.Sheet WorldSheet { get; } = Atlas.Sheet.Whole(World, "WordMap001/WordMap001", WorldWidth, WorldHeight);

    public static IEnumerable<(string Path, byte[] Bytes)> Pictures() =>
        [(World + ".png", Paint(WorldWidth, WorldHeight, Island.Draw)), ("UI/Atlas/TowerFloor.png", Paint(TowerWidth, TowerWidth, DrawTower))];

    /// <summary>
    /// The callback gets a transparent canvas and an area that starts at the origin. The bytes are
    /// copied out before the bitmap is disposed, so the result stands alone.
    /// </summary>
    public static byte[] Paint(int width, int height, Action<SKCanvas, SKRect> draw)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear(SKColors.Transparent);
        draw(canvas, new SKRect(0, 0, width, height));
        using var png = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        return png.ToArray();
    }

    private static void DrawTower(SKCanvas canvas, SKRect area)
    {
        using var wall = Cut(Inset(area, 8), 90);
        canvas.DrawPath(wall, Glow(new(area.MidX, area.MidY), area.Width * 0.6f, new(0x5C, 0x54, 0x80), new(0x24, 0x22, 0x44)));
        Rim(canvas, wall, 4);
        foreach (var radius in (int[])[40, 100, 160])
            canvas.DrawCircle(area.MidX, area.MidY, radius, Stroke(Gold.WithAlpha(70), 1.5f));
    }
}
