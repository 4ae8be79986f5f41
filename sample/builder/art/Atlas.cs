using System.Globalization;
using SkiaSharp;

namespace Mirad.Sample.Art;

/// <summary>Draws sprites side by side into one picture, so that panels are drawn in few steps.</summary>
static class Atlas
{
    /// <summary>Keeps neighbours from shining into each other.</summary>
    const int Gap = 2;

    /// <summary>Where a sprite lies in the picture, in pixels from its lower left corner.</summary>
    public readonly record struct Entry(string Name, int X, int Y, int Width, int Height, int Border);

    public static (byte[] Png, List<Entry> Entries) Draw(IEnumerable<SpriteArt> sprites, int size)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear(SKColors.Transparent);
        var entries = new List<Entry>();
        int x = Gap, y = Gap, rowHeight = 0;
        foreach (var sprite in sprites.OrderByDescending(sprite => sprite.Height))
        {
            if (x + sprite.Width + Gap > size)
                (x, y, rowHeight) = (Gap, y + rowHeight + Gap, 0);
            if (y + sprite.Height + Gap > size)
                throw new InvalidOperationException($"The sprite \"{sprite.Name}\" has no room left in a picture of {size} pixels.");
            canvas.Save();
            canvas.Translate(x, y);
            canvas.ClipRect(new SKRect(0, 0, sprite.Width, sprite.Height));
            sprite.Draw(canvas, new SKRect(0, 0, sprite.Width, sprite.Height));
            canvas.Restore();
            entries.Add(new Entry(sprite.Name, x, size - y - sprite.Height, sprite.Width, sprite.Height, sprite.Border));
            x += sprite.Width + Gap;
            rowHeight = Math.Max(rowHeight, sprite.Height);
        }
        using var png = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        return (png.ToArray(), entries);
    }

    /// <summary>Writes the picture and a line of text for each sprite, as templates ask for them.</summary>
    public static List<Entry> Write(string folder, string name, IEnumerable<SpriteArt> sprites, int size)
    {
        var (png, entries) = Draw(sprites, size);
        Directory.CreateDirectory(Path.Combine(folder, name));
        File.WriteAllBytes(Path.Combine(folder, name + ".png"), png);
        foreach (var entry in entries)
        {
            var line = string.Create(CultureInfo.InvariantCulture,
                $"{name} {entry.X} {entry.Y} {entry.Width} {entry.Height} {entry.Border} {entry.Border} {entry.Border} {entry.Border}\n");
            File.WriteAllText(Path.Combine(folder, name, entry.Name + ".sprite"), line);
        }
        return entries;
    }
}
