using System.Text;
using Common;

namespace Mirad.Sample;

/// <summary>A data file in the making: little-endian values, one behind the other.</summary>
public sealed class DataWriter : FastBinaryWriter
{
    private readonly ByteStream _bytes;

    public DataWriter() : this(new ByteStream()) { }

    private DataWriter(ByteStream bytes) : base(bytes) => _bytes = bytes;

    public byte[] ToArray() => _bytes.ToArray();

    /// <summary>A 16-bit count of bytes, then the text in UTF-8: the form of most files.</summary>
    public void Text(string text) => BinarySerializer.Write_String(this, text);

    /// <summary>A 16-bit count, then each byte of the text in a 16-bit unit: the form of tables and texts.</summary>
    public void WideText(string text)
    {
        var bytes = Encoding.UTF8.GetBytes(text);
        Write(checked((ushort)bytes.Length));
        foreach (var value in bytes) Write((ushort)value);
    }

    /// <summary>An 8-bit count, then the text in UTF-8: the form of the message descriptions.</summary>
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
