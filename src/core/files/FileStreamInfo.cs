namespace Mirad;

/// <summary>A file in memory.</summary>
public sealed class FileStreamInfo
{
    public string name = "";
    public byte[]? buffer;
    public int length;
    public Stream? stream;
}
