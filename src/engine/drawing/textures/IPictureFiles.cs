namespace Mirad.Engine;

/// <summary>Reads PNG and JPEG, writes PNG. Pixels are RGBA, from the bottom row up.</summary>
public interface IPictureFiles
{
    /// <summary>Larger images are refused before any memory is allocated for them.</summary>
    const int MaxSide = 16384;

    /// <summary>Null if it isn't an image, or one that is too large; only then is the size set.</summary>
    byte[]? Decode(ReadOnlySpan<byte> file, out int width, out int height);

    byte[] EncodePng(ReadOnlySpan<byte> pixels, int width, int height);
}
