using Mirad.Maths;

namespace Common;

/// <summary>The encoding of the messages for data files, with what only files need.</summary>
public class BinarySerializer : WireEncoding
{
    /// <summary>True behind the last byte. An absent reader is not at its end.</summary>
    public static bool Read_IsEnd(BinaryReader? reader) => reader != null && reader.BaseStream.Position == reader.BaseStream.Length;

    /// <summary>How many entries follow in a file. Some tools write less than 0 for none.</summary>
    public static int Read_Count(BinaryReader reader) => Math.Max(reader.ReadInt32(), 0);

    /// <summary>Column by column.</summary>
    public static void Read_Matrix4x4(BinaryReader reader, out Matrix4x4 matrix)
    {
        matrix = default;
        for (var i = 0; i < 16; i++) matrix[i] = reader.ReadSingle();
    }

    public static void Write_Matrix4x4(BinaryWriter writer, in Matrix4x4 matrix)
    {
        for (var i = 0; i < 16; i++) writer.Write(matrix[i]);
    }
}
