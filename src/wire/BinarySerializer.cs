using Mirad.Maths;

namespace Common;

/// <summary>The encoding of the messages for data files, with what only files need.</summary>
public class BinarySerializer : WireEncoding
{
    /// <summary>True behind the last byte. An absent reader is not at its end.</summary>
    public static bool Read_IsEnd(BinaryReader? reader) => reader != null && reader.BaseStream.Position == reader.BaseStream.Length;

    /// <summary>How many entries follow in a file.</summary>
    /// <exception cref="EndOfStreamException">Fewer than none: the file is damaged.</exception>
    public static int Read_Count(BinaryReader reader) =>
        reader.ReadInt32() is >= 0 and var count ? count
        : throw new EndOfStreamException("A list in the file claims to have fewer entries than none.");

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
