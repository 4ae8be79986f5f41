namespace Mirad.Engine;

/// <summary>Reads PNG and JPEG, writes PNG. Pixels are red, green, blue, alpha, from the bottom row up.</summary>
public interface IPictureFiles
{
    /// <summary>A file that claims to be larger than this is refused before any memory is taken for it.</summary>
    const int LargestSide = 16384;

    /// <summary>Null when the bytes are no picture, or one that is too large; only then is there a size.</summary>
    byte[]? Decode(ReadOnlySpan<byte> file, out int width, out int height);

    byte[] EncodePng(ReadOnlySpan<byte> pixels, int width, int height);
}
