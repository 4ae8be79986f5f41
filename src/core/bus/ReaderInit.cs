/*
 * Fills the static delegate field of Reader for each supported type, so that a generic read needs
 * no type switch. Reader.invoke calls DoInit before it returns the field; a type without an
 * assignment yields null, and BitMsg.Read then throws. A type registered here needs a counterpart
 * in WriterInit with the same byte layout.
 */
using Mirad.Maths;

namespace Common.BitMsger;

/// <summary>Registers the types that messages can contain.</summary>
public static class ReaderInit
{
    static ReaderInit()
    {
        Reader<bool>._invoke = reader => reader.ReadBoolean();
        Reader<char>._invoke = reader => reader.ReadChar();
        Reader<byte>._invoke = reader => reader.ReadByte();
        Reader<sbyte>._invoke = reader => reader.ReadSByte();
        Reader<short>._invoke = reader => reader.ReadInt16();
        Reader<ushort>._invoke = reader => reader.ReadUInt16();
        Reader<int>._invoke = reader => reader.ReadInt32();
        Reader<uint>._invoke = reader => reader.ReadUInt32();
        Reader<long>._invoke = reader => reader.ReadInt64();
        Reader<ulong>._invoke = reader => reader.ReadUInt64();
        // Has to consume exactly the bytes that Write_String produces, or later values are read
        // from the wrong position.
        Reader<string>._invoke = BinarySerializer.Read_String;
        Reader<float>._invoke = reader => reader.ReadSingle();
        Reader<double>._invoke = reader => reader.ReadDouble();
        Externsion();
    }

    // The types of the engine.
    private static void Externsion()
    {
        Reader<Quaternion>._invoke = BinarySerializer.Read_Quaternion;
        Reader<Vector4>._invoke = BinarySerializer.Read_Vector4;
        Reader<Vector3>._invoke = BinarySerializer.Read_Vector3;
        Reader<Vector2>._invoke = BinarySerializer.Read_Vector2;
    }

    /// <summary>Runs the static constructor.</summary>
    public static void DoInit() { }
}
