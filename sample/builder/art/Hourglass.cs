using SkiaSharp;
using static Mirad.Sample.Art.Brush;

namespace Mirad.Sample.Art;

/// <summary>
/// The animated icon over a player in an automatic dungeon. Its material splits a whole texture into frames, so it can't be in the shared atlas.
/// </summary>
internal static class Hourglass
{
    // The row "guaji" of tables/globalSetupText.csv has the same numbers.
    private const int Columns = 4, Rows = 3, Size = 64;
    private const int TurningFrames = 3, RunningFrames = Columns * Rows - TurningFrames;
    private const float Bulb = 19;
    private const string Path = "UI/Atlas/Hourglass";

    public static Atlas.Sheet Sheet { get; } = Atlas.Sheet.Whole(Path, "guaji/guaji", Columns * Size, Rows * Size);

    public static (string Path, byte[] Bytes) Picture() => (Path + ".png", Charts.Paint(Columns * Size, Rows * Size, DrawFrames));

    private static void DrawFrames(SKCanvas canvas, SKRect area)
    {
        for (var frame = 0; frame < Columns * Rows; frame++)
        {
            canvas.Save();
            canvas.Translate((frame % Columns + 0.5f) * Size, (frame / Columns + 0.5f) * Size);
            canvas.RotateDegrees(180f * Math.Max(frame - RunningFrames + 1, 0) / (TurningFrames + 1));
            Draw(canvas, Math.Min(frame / (RunningFrames - 1f), 1));
            canvas.Restore();
        }
    }

    /// <param name="fallen">The share of the sand that has run through.</param>
    private static void Draw(SKCanvas canvas, float fallen)
    {
        using var glass = SKPath.ParseSvgPathData("M-14 -21 L14 -21 L14 -15 L3 0 L14 15 L14 21 L-14 21 L-14 15 L-3 0 L-14 -15 Z");
        canvas.DrawPath(glass, Stroke(Deep, 5));
        canvas.DrawPath(glass, Fill(Deep.WithAlpha(190)));
        canvas.Save();
        canvas.ClipPath(glass, antialias: true);
        canvas.DrawRect(new SKRect(-Size, -Bulb * (1 - fallen), Size, 0), Fill(GoldLight));
        canvas.DrawRect(new SKRect(-Size, Bulb * (1 - fallen), Size, Bulb), Fill(GoldLight));
        if (fallen is > 0 and < 1) canvas.DrawLine(0, 0, 0, Bulb, Stroke(GoldLight, 1.5f));
        canvas.Restore();
        canvas.DrawPath(glass, Stroke(Gold, 2));
        foreach (var lid in (float[])[-23, 19])
        {
            canvas.DrawRoundRect(-17, lid, 34, 4, 2, 2, Stroke(Deep, 3));
            canvas.DrawRoundRect(-17, lid, 34, 4, 2, 2, Fill(Gold));
        }
    }
}
