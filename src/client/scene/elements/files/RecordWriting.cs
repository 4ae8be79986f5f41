using Network.Messages;

namespace MapElement;

/// <summary>The pieces that the records of map elements are made of.</summary>
static class RecordWriting
{
    private const ushort NameBytes = 32;

    public static void Write(this BinaryWriter writer, Vector3 vector)
    {
        writer.Write(vector.x);
        writer.Write(vector.y);
        writer.Write(vector.z);
    }

    public static void WriteName(this BinaryWriter writer, string name) => MessageSerializer.Write_StringFixSize(writer, name, NameBytes);
}
