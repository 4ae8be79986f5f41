/*
 * Fills the static delegate field of Writer for each supported type, which Writer.invoke returns
 * after calling DoInit. BitMsg.Write hands its writer and the value to that delegate, and throws
 * for a type that has none. A type added here needs a matching entry in ReaderInit.
 */
using Mirad.Maths;

namespace Common.BitMsger;

/// <summary>Registers the types that messages can contain.</summary>
public static class WriterInit
{
    static WriterInit()
    {
        // These lambdas look alike, but the type argument fixes the type of value and thereby the
        // Write overload. Without an exact overload, an implicit conversion could choose a wider
        // one and write more bytes than the reader takes.
        Writer<bool>._invoke = (writer, value) => writer.Write(value);
        Writer<char>._invoke = (writer, value) => writer.Write(value);
        Writer<byte>._invoke = (writer, value) => writer.Write(value);
        Writer<sbyte>._invoke = (writer, value) => writer.Write(value);
        Writer<short>._invoke = (writer, value) => writer.Write(value);
        Writer<ushort>._invoke = (writer, value) => writer.Write(value);
        Writer<int>._invoke = (writer, value) => writer.Write(value);
        Writer<uint>._invoke = (writer, value) => writer.Write(value);
        Writer<long>._invoke = (writer, value) => writer.Write(value);
        Writer<ulong>._invoke = (writer, value) => writer.Write(value);
        Writer<string>._invoke = BinarySerializer.Write_String;
        Writer<float>._invoke = (writer, value) => writer.Write(value);
        Writer<double>._invoke = (writer, value) => writer.Write(value);
        Externsion();
    }

    // The types of the engine.
    private static void Externsion()
    {
        Writer<Quaternion>._invoke = BinarySerializer.Write_Quaternion;
        Writer<Vector4>._invoke = BinarySerializer.Write_Vector4;
        Writer<Vector3>._invoke = BinarySerializer.Write_Vector3;
        Writer<Vector2>._invoke = BinarySerializer.Write_Vector2;
    }

    /// <summary>Runs the static constructor.</summary>
    public static void DoInit() { }
}
