/*
 * Supplies the palette, paints and shapes that the sprite classes draw with. Fill, Stroke, the
 * gradients and the shape methods return a new paint or path on each call, which then belongs to
 * the caller. Shadow and Rim draw straight onto the canvas and dispose of their own paint.
 * Coordinates follow the canvas, with y growing downwards.
 */
using SkiaSharp;

namespace Mirad.Sample.Art;

/// <summary>The colours and strokes that all of the interface is made of: night blue surfaces, rims of old gold.</summary>
internal static class Brush
{
    /// <summary>
    /// Night, Deep, Dusk and Sky run from dark to light, so a surface can be raised or sunk by
    /// taking a neighbour.
    /// </summary>
    public static readonly SKColor Night = new(0x0D, 0x18, 0x2E);
    public static readonly SKColor Deep = new(0x13, 0x22, 0x40);
    public static readonly SKColor Dusk = new(0x24, 0x3B, 0x66);
    public static readonly SKColor Sky = new(0x4C, 0x7C, 0xC2);
    /// <summary>
    /// The three golds run from bright to dark, the order in which Rim lays them from top to foot.
    /// </summary>
    public static readonly SKColor GoldLight = new(0xFB, 0xE9, 0xB8);
    public static readonly SKColor Gold = new(0xDC, 0xB8, 0x6C);
    public static readonly SKColor GoldDark = new(0x86, 0x62, 0x2F);
    public static readonly SKColor Ember = new(0xC9, 0x3B, 0x36);
    public static readonly SKColor Leaf = new(0x5E, 0xB8, 0x64);

    /// <summary>
    /// Made anew on each call, so callers may change the paint, as Shadow does with its mask
    /// filter, without touching another drawing.
    /// </summary>
    public static SKPaint Fill(SKColor color) => new() { Color = color, IsAntialias = true };

    /// <summary>
    /// The line is centred on the outline, so half of the width falls outside the shape. Inset the
    /// shape by at least that much to keep the line from being clipped.
    /// </summary>
    public static SKPaint Stroke(SKColor color, float width) =>
        new() { Color = color, IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = width };

    /// <summary>From the top of the area to its foot.</summary>
    public static SKPaint Fade(SKRect area, params SKColor[] colors) => new()
    {
        IsAntialias = true,
        Shader = SKShader.CreateLinearGradient(new SKPoint(0, area.Top), new SKPoint(0, area.Bottom), colors, SKShaderTileMode.Clamp),
    };

    /// <summary>From the left to the right.</summary>
    public static SKPaint FadeAcross(SKRect area, SKColor[] colors, float[] stops) => new()
    {
        IsAntialias = true,
        Shader = SKShader.CreateLinearGradient(new SKPoint(area.Left, 0), new SKPoint(area.Right, 0), colors, stops, SKShaderTileMode.Clamp),
    };

    /// <summary>From the middle outwards.</summary>
    public static SKPaint Glow(SKPoint middle, float radius, params SKColor[] colors) => new()
    {
        IsAntialias = true,
        Shader = SKShader.CreateRadialGradient(middle, radius, colors, SKShaderTileMode.Clamp),
    };

    /// <summary>
    /// Call it before painting the shape itself, since the shadow lies in the same place, without
    /// an offset. The blur spreads past the outline and needs free room around it.
    /// </summary>
    public static void Shadow(SKCanvas canvas, SKPath shape, float blur, byte alpha)
    {
        using var paint = Fill(SKColors.Black.WithAlpha(alpha));
        paint.MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur);
        canvas.DrawPath(shape, paint);
    }

    /// <summary>A metal edge that is bright above and dark below.</summary>
    public static void Rim(SKCanvas canvas, SKPath shape, float width)
    {
        // The gradient spans the shape's own bounds, so a small shape inside a large area still
        // gets the full run from bright to dark.
        using var metal = Fade(shape.Bounds, GoldLight, Gold, GoldDark);
        // Fade returns a filling paint; without this the metal would cover the whole shape and not
        // just its edge.
        metal.Style = SKPaintStyle.Stroke;
        metal.StrokeWidth = width;
        canvas.DrawPath(shape, metal);
    }

    public static SKPath Round(SKRect area, float radius)
    {
        using var path = new SKPathBuilder();
        path.AddRoundRect(area, radius, radius, SKPathDirection.Clockwise);
        // Detach hands the finished path over, so disposing of the builder leaves it intact.
        return path.Detach();
    }

    /// <summary>
    /// Corners are joined in the given order, and the last is joined to the first, so the first
    /// needn't be repeated.
    /// </summary>
    public static SKPath Polygon(params ReadOnlySpan<SKPoint> corners)
    {
        using var path = new SKPathBuilder();
        path.AddPoly(corners, true);
        return path.Detach();
    }

    /// <summary>A rectangle with its corners cut off.</summary>
    public static SKPath Cut(SKRect area, float corner) => Polygon(
        new(area.Left + corner, area.Top), new(area.Right - corner, area.Top), new(area.Right, area.Top + corner),
            new(area.Right, area.Bottom - corner),
        new(area.Right - corner, area.Bottom), new(area.Left + corner, area.Bottom), new(area.Left, area.Bottom - corner),
            new(area.Left, area.Top + corner));

    /// <summary>
    /// Takes the middle and the full width and height: (10, 10, 8, 12) has its corners at (10, 4),
    /// (14, 10), (10, 16) and (6, 10).
    /// </summary>
    public static SKPath Diamond(float x, float y, float width, float height) =>
        Polygon(new(x, y - height / 2), new(x + width / 2, y), new(x, y + height / 2), new(x - width / 2, y));

    public static SKPath Circle(float x, float y, float radius)
    {
        using var path = new SKPathBuilder();
        path.AddCircle(x, y, radius, SKPathDirection.Clockwise);
        return path.Detach();
    }

    /// <summary>
    /// A negative amount enlarges the area. More than half of a side turns it inside out: a width
    /// of 10 from 0, inset by 6, gives left 6 and right 4.
    /// </summary>
    public static SKRect Inset(SKRect area, float by) => new(area.Left + by, area.Top + by, area.Right - by, area.Bottom - by);
}
