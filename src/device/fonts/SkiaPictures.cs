/*
 * Converts between picture files and RGBA bytes whose first row is the bottom one. Decode reads
 * the header, checks the size and only then allocates pixels; EncodePng goes the other way, and
 * both use FlipRows to reverse the row order.
 */
using SkiaSharp;

namespace Mirad.Devices;

internal sealed class SkiaPictures : IPictureFiles
{
    /// <summary>
    /// A null result has two meanings: with a size of 0 by 0 the file couldn't be decoded, with a
    /// real size the picture exceeds MaxSide.
    /// </summary>
    public byte[]? Decode(ReadOnlySpan<byte> file, out int width, out int height)
    {
        (width, height) = (0, 0);
        using var data = SKData.CreateCopy(file);
        using var codec = SKCodec.Create(data);
        if (codec == null) return null;
        if (Math.Max(codec.Info.Width, codec.Info.Height) > IPictureFiles.MaxSide)
        {
            (width, height) = (codec.Info.Width, codec.Info.Height);
            return null;
        }
        var info = new SKImageInfo(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        var pixels = new byte[info.BytesSize];
        SKCodecResult result;
        unsafe
        {
            // Pinning keeps the garbage collector from moving the array while native code writes
            // to it.
            fixed (byte* start = pixels) result = codec.GetPixels(info, (nint)start);
        }
        // A truncated file is shown as far as it goes.
        if (result is not (SKCodecResult.Success or SKCodecResult.IncompleteInput)) return null;
        (width, height) = (info.Width, info.Height);
        FlipRows(pixels, info.RowBytes);
        return pixels;
    }

    public byte[] EncodePng(ReadOnlySpan<byte> pixels, int width, int height)
    {
        var info = new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        // FlipRows works in place, so it needs a copy of the caller's read-only pixels.
        var upright = pixels.ToArray();
        FlipRows(upright, info.RowBytes);
        using var image = SKImage.FromPixelCopy(info, upright);
        using var file = image.Encode(SKEncodedImageFormat.Png, 100);
        return file.ToArray();
    }

    /// <summary>Files start with the top row, textures with the bottom row.</summary>
    private static void FlipRows(byte[] pixels, int rowBytes)
    {
        var spare = new byte[rowBytes];
        // Rows are swapped from the outside in; with three rows, the middle one stays.
        for (int top = 0, bottom = pixels.Length - rowBytes; top < bottom; top += rowBytes, bottom -= rowBytes)
        {
            pixels.AsSpan(top, rowBytes).CopyTo(spare);
            pixels.AsSpan(bottom, rowBytes).CopyTo(pixels.AsSpan(top));
            spare.CopyTo(pixels.AsSpan(bottom));
        }
    }
}
