using System.Text;
using Common;

namespace Mirad.Sample;

/// <summary>Writes the values of a data file in little-endian order.</summary>
public sealed class DataWriter : FastBinaryWriter
{
    private readonly ByteStream _bytes;

    public DataWriter() : this(new ByteStream()) { }

    private DataWriter(ByteStream bytes) : base(bytes) => _bytes = bytes;

    public byte[] ToArray() => _bytes.ToArray();

    /// <summary>A 16-bit byte count, then the text in UTF-8. Most files use this.</summary>
    public void Text(string text) => BinarySerializer.Write_String(this, text);

    /// <summary>A 16-bit count, then each byte of the text as a 16-bit value. Tables and texts use this.</summary>
    public void WideText(string text)
    {
        var bytes = Encoding.UTF8.GetBytes(text);
        Write(checked((ushort)bytes.Length));
        foreach (var value in bytes) Write((ushort)value);
    }

    /// <summary>An 8-bit byte count, then the text in UTF-8. Message descriptions use this.</summary>
    public void ShortText(string text)
    {
        var bytes = Encoding.UTF8.GetBytes(text);
        Write(checked((byte)bytes.Length));
        Write(bytes);
    }

    public void Floats(params ReadOnlySpan<float> values)
    {
        foreach (var value in values) Write(value);
    }

    /// <summary>A 32-bit count, then the texts.</summary>
    public void Texts(IReadOnlyCollection<string> texts)
    {
        Write(texts.Count);
        foreach (var text in texts) Text(text);
    }
}
