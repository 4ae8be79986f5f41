using Common;

namespace Network.Messages;

/// <summary>Base of everything that is sent. Fields are written in the order of their declaration.</summary>
public abstract class SerializeAble
{
    /// <summary>Writes all fields and returns the number of bytes.</summary>
    public int Serialize(FastBinaryWriter writer)
    {
        var start = writer.Offset;
        Write(writer);
        return (int)(writer.Offset - start);
    }

    /// <summary>Reads all fields and returns the number of bytes. Throws if the body is too short.</summary>
    public int Deserialize(FastBinaryReader reader)
    {
        var start = reader.Offset;
        Read(reader);
        return (int)(reader.Offset - start);
    }

    protected internal abstract void Write(FastBinaryWriter w);
    protected internal abstract void Read(FastBinaryReader r);
}
