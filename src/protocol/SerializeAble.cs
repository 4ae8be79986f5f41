using Common;

namespace Network.Messages;

/// <summary>Anything with fields on the wire, in the order of its declaration.</summary>
public abstract class SerializeAble
{
    /// <summary>Writes all fields and returns how many bytes they took.</summary>
    public int Serialize(FastBinaryWriter writer)
    {
        var start = writer.Offset;
        Write(writer);
        return (int)(writer.Offset - start);
    }

    /// <summary>Reads all fields and returns how many bytes they took. A body that ends too early fails.</summary>
    public int Deserialize(FastBinaryReader reader)
    {
        var start = reader.Offset;
        Read(reader);
        return (int)(reader.Offset - start);
    }

    protected internal abstract void Write(FastBinaryWriter w);
    protected internal abstract void Read(FastBinaryReader r);
}
