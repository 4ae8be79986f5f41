using System.Text;
using SkiaSharp;

namespace Mirad.Sample.Art;

/// <summary>Packs sprites into one texture, so that panels need few draw calls.</summary>
internal static class Atlas
{
    /// <summary>Keeps neighbouring sprites from bleeding into each other.</summary>
    private const int Gap = 2;

    /// <summary>A sprite's rectangle in the atlas, in pixels from the lower left corner.</summary>
    public readonly record struct Entry(string Name, int X, int Y, int Width, int Height, int Border)
    {
        /// <summary>What a template reads to find the sprite.</summary>
        public byte[] ToLine(string picture) =>
            Encoding.UTF8.GetBytes($"{picture} {X} {Y} {Width} {Height} {Border} {Border} {Border} {Border}\n");
    }

    public static (byte[] Png, List<Entry> Entries) Draw(IEnumerable<SpriteArt> sprites, int size)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear(SKColors.Transparent);
        var entries = new List<Entry>();
        int x = Gap, y = Gap, rowHeight = 0;
        foreach (var sprite in sprites.OrderByDescending(sprite => sprite.Height))
        {
            if (x + sprite.Width + Gap > size) (x, y, rowHeight) = (Gap, y + rowHeight + Gap, 0);
            if (y + sprite.Height + Gap > size)
                throw new InvalidOperationException($"The sprite \"{sprite.Name}\" has no room left in a picture of {size} pixels.");
            canvas.Save();
            canvas.Translate(x, y);
            canvas.ClipRect(new SKRect(0, 0, sprite.Width, sprite.Height));
            sprite.Draw(canvas, new SKRect(0, 0, sprite.Width, sprite.Height));
            canvas.Restore();
            ExtendEdges(bitmap, x, y, sprite.Width, sprite.Height);
            entries.Add(new Entry(sprite.Name, x, size - y - sprite.Height, sprite.Width, sprite.Height, sprite.Border));
            x += sprite.Width + Gap;
            rowHeight = Math.Max(rowHeight, sprite.Height);
        }
        using var png = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        return (png.ToArray(), entries);
    }

    /// <summary>Repeats a sprite's edge pixels around it, because texture filtering blends in neighbouring pixels.</summary>
    private static void ExtendEdges(SKBitmap bitmap, int x, int y, int width, int height)
    {
        for (var i = 0; i < width; i++)
        {
            bitmap.SetPixel(x + i, y - 1, bitmap.GetPixel(x + i, y));
            bitmap.SetPixel(x + i, y + height, bitmap.GetPixel(x + i, y + height - 1));
        }
        for (var i = -1; i <= height; i++)
        {
            bitmap.SetPixel(x - 1, y + i, bitmap.GetPixel(x, y + i));
            bitmap.SetPixel(x + width, y + i, bitmap.GetPixel(x + width - 1, y + i));
        }
    }

    /// <summary>An atlas texture, by its resource path, and its sprites.</summary>
    public sealed record Sheet(string Picture, List<Entry> Entries)
    {
        /// <summary>A picture that is one sprite.</summary>
        public static Sheet Whole(string picture, string name, int width, int height) => new(picture, [new(name, 0, 0, width, height, 0)]);
    }

    /// <summary>A table of sprites as the game reads it.</summary>
    public static byte[] Table(List<Sheet> sheets)
    {
        var writer = new DataWriter();
        writer.Write(sheets.Count);
        foreach (var (picture, entries) in sheets)
        {
            writer.Text(picture);
            writer.Text(".png");
            writer.Write(entries.Count);
            writer.Write(0);
            foreach (var entry in entries) Write(writer, entry);
        }
        return writer.ToArray();
    }

    private static void Write(DataWriter writer, Entry entry)
    {
        writer.Text(entry.Name);
        writer.Text(entry.Name);
        foreach (var number in (ReadOnlySpan<float>)[entry.X, entry.Y, entry.Width, entry.Height, entry.Border, entry.Border, entry.Border,
            entry.Border, 0.5f, 0.5f])
            writer.Write(number);
    }
}
