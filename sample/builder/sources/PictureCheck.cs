/*
 * Decodes the whole picture and throws the pixels away, because a codec can be created from the
 * header of a truncated file.
 */
using SkiaSharp;

namespace Mirad.Sample;

/// <summary>Detects truncated images. The game shows them partly and reports nothing.</summary>
internal static class PictureCheck
{
    public static void Check(string file, byte[] bytes)
    {
        using var data = SKData.CreateCopy(bytes);
        using var codec = SKCodec.Create(data) ?? throw new SourceException(file, 0, "neither a PNG nor a JPEG picture.");
        using var pixels = new SKBitmap(codec.Info);
        // Only Success will do, as cut-off data gives IncompleteInput.
        if (codec.GetPixels(pixels.Info, pixels.GetPixels()) != SKCodecResult.Success)
            throw new SourceException(file, 0, "the picture is damaged or truncated.");
    }
}
