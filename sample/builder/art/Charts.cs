using SkiaSharp;
using static Mirad.Sample.Art.Brush;

namespace Mirad.Sample.Art;

/// <summary>Two maps that are painted instead of rendered from a level. They are too large for the shared atlas.</summary>
internal static class Charts
{
    private const int WorldWidth = 600, WorldHeight = 408, TowerWidth = 400;
    private const string World = "UI/Atlas/World";

    public static Atlas.Sheet WorldSheet { get; } = Atlas.Sheet.Whole(World, "WordMap001/WordMap001", WorldWidth, WorldHeight);

    public static IEnumerable<(string Path, byte[] Bytes)> Pictures() =>
        [(World + ".png", Paint(WorldWidth, WorldHeight, DrawWorld)), ("UI/Atlas/TowerFloor.png", Paint(TowerWidth, TowerWidth, DrawTower))];

    public static byte[] Paint(int width, int height, Action<SKCanvas, SKRect> draw)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear(SKColors.Transparent);
        draw(canvas, new SKRect(0, 0, width, height));
        using var png = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        return png.ToArray();
    }

    private static void DrawWorld(SKCanvas canvas, SKRect area)
    {
        canvas.DrawRect(area, Fade(area, new(0x1C, 0x3A, 0x62), Deep));
        using var land = SKPath.ParseSvgPathData(
            "M70 190 C50 120 130 50 210 62 C260 30 330 40 370 70 C450 50 540 100 530 170 C570 230 520 290 460 300 "
            + "C440 370 340 385 290 350 C220 390 130 350 135 295 C70 290 45 240 70 190 Z");
        canvas.DrawPath(land, Stroke(Sky.WithAlpha(70), 18));
        canvas.DrawPath(land, Fade(area, new(0x6E, 0x94, 0x68), new(0x8C, 0xA4, 0x62), new(0xC8, 0xA4, 0x58)));
        canvas.DrawPath(land, Stroke(GoldLight.WithAlpha(200), 2));
        foreach (var (x, y) in new[] { (225, 100), (255, 86), (285, 100), (315, 84), (345, 104), (130, 160), (152, 140), (480, 230), (456, 250) })
        {
            using var peak = Polygon(new(x - 20, y + 14), new(x, y - 16), new(x + 20, y + 14));
            canvas.DrawPath(peak, Fade(peak.Bounds, SKColors.White, new(0x5C, 0x70, 0x78)));
        }
        using var road = SKPath.ParseSvgPathData("M307 290 C290 250 220 250 220 197 C290 170 350 190 433 144");
        using var dashes = Stroke(GoldDark, 2.5f);
        dashes.PathEffect = SKPathEffect.CreateDash([7, 5], 0);
        canvas.DrawPath(road, dashes);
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
