/*
 * Encodes vectors, quaternions and rectangles as consecutive 32-bit floats, without a length or
 * tag. Readers pass their values straight to the constructor; C# evaluates arguments from left to
 * right, so the order of the arguments is the order in the stream. Writers hand the components to
 * Floats in that same order, so a change on one side needs the same change on the other.
 */
using Mirad.Maths;

namespace Common;

public abstract partial class WireEncoding
{
    public static Vector2 Read_Vector2(BinaryReader reader) => new(reader.ReadSingle(), reader.ReadSingle());
    public static Vector3 Read_Vector3(BinaryReader reader) => new(reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle());
    public static Vector4 Read_Vector4(BinaryReader reader)
        => new(reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle());
    public static Quaternion Read_Quaternion(BinaryReader reader)
        => new(reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle());

    /// <summary>Position, then width and height.</summary>
    public static Rect Read_Rect(BinaryReader reader)
        => new(reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle());

    /// <summary>
    /// The overloads with an out parameter consume the same bytes as those that return the value,
    /// because they forward to them.
    /// </summary>
    public static void Read_Vector2(BinaryReader reader, out Vector2 value) => value = Read_Vector2(reader);
    public static void Read_Vector3(BinaryReader reader, out Vector3 value) => value = Read_Vector3(reader);
    public static void Read_Vector4(BinaryReader reader, out Vector4 value) => value = Read_Vector4(reader);
    public static void Read_Quaternion(BinaryReader reader, out Quaternion value) => value = Read_Quaternion(reader);

    public static void Write_Vector2(BinaryWriter writer, Vector2 value) => Floats(writer, value.x, value.y);
    public static void Write_Vector3(BinaryWriter writer, Vector3 value) => Floats(writer, value.x, value.y, value.z);
    public static void Write_Vector4(BinaryWriter writer, Vector4 value) => Floats(writer, value.x, value.y, value.z, value.w);
    public static void Write_Quaternion(BinaryWriter writer, Quaternion value) => Floats(writer, value.x, value.y, value.z, value.w);
    public static void Write_Rect(BinaryWriter writer, Rect value) => Floats(writer, value.X, value.Y, value.Width, value.Height);

    /// <summary>
    /// Writes the values in argument order, 4 bytes each: 8 for a Vector2, 16 for a Quaternion. The
    /// params span spares an array per call.
    /// </summary>
    private static void Floats(BinaryWriter writer, params ReadOnlySpan<float> values)
    {
        foreach (var value in values) writer.Write(value);
    }
}
