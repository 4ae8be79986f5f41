/*
 * Adds vectors, names and texts to the binary reader and writer, in pairs that must mirror each
 * other, since a vector's bytes say nothing about their meaning.
 */
using Network.Messages;

namespace MapElement;

/// <summary>The data types used in the records of map elements.</summary>
internal static class RecordPieces
{
    /// <summary>
    /// Shared by WriteName and ReadName; another size would shift whatever follows a name in
    /// existing records.
    /// </summary>
    private const ushort NameBytes = 32;

    public static void Write(this BinaryWriter writer, Vector3 vector)
    {
        writer.Write(vector.x);
        writer.Write(vector.y);
        writer.Write(vector.z);
    }

    /// <summary>
    /// C# evaluates arguments from left to right, so the reads follow the order of Write.
    /// </summary>
    public static Vector3 ReadVector(this BinaryReader reader) => new(reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle());

    public static void WriteName(this BinaryWriter writer, string name) => MessageSerializer.Write_StringFixSize(writer, name, NameBytes);

    public static string ReadName(this BinaryReader reader) => MessageSerializer.Read_StringFixSize(reader, NameBytes);

    // BinaryWriter's own strings have a different length prefix.
    public static void WriteText(this BinaryWriter writer, string text) => MessageSerializer.Write_String(writer, text);

    public static string ReadText(this BinaryReader reader) => MessageSerializer.Read_String(reader);
}
