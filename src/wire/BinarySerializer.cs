using Mirad.Maths;

namespace Common;

/// <summary>The message encoding for data files, with additions that only files need.</summary>
public class BinarySerializer : WireEncoding
{
    /// <summary>True at the end of the stream; false for a null reader.</summary>
    public static bool Read_IsEnd(BinaryReader? reader) => reader != null && reader.BaseStream.Position == reader.BaseStream.Length;

    /// <summary>The number of entries that follow. Some tools write a negative one for none.</summary>
    public static int Read_Count(BinaryReader reader) => Math.Max(reader.ReadInt32(), 0);

    /// <summary>In column-major order.</summary>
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
