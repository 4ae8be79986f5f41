namespace Mirad.Engine;

/// <summary>Reads PNG and JPEG, writes PNG. Pixels are red, green, blue, alpha, from the bottom row up.</summary>
public interface IPictureFiles
{
    /// <summary>Null when the bytes are no picture.</summary>
    byte[]? Decode(ReadOnlySpan<byte> file, out int width, out int height);

    byte[] EncodePng(ReadOnlySpan<byte> pixels, int width, int height);
}
