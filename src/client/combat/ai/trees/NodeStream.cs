using Common;
using Mirad;

namespace CharacterBT;

/// <summary>Reads or writes the fields of nodes, so that each kind names them once.</summary>
public readonly struct NodeStream(BinaryReader? reader, BinaryWriter? writer)
{
    public bool Reads => reader != null;

    public void Value(ref int value)
    {
        if (reader != null) value = reader.ReadInt32();
        else writer!.Write(value);
    }

    public void Value(ref float value)
    {
        if (reader != null) value = reader.ReadSingle();
        else writer!.Write(value);
    }

    public void Value(ref bool value)
    {
        if (reader != null) value = reader.ReadByte() != 0;
        else writer!.Write(value);
    }

    public void Value(ref string value)
    {
        if (reader != null) value = BinarySerializer.Read_String(reader);
        else BinarySerializer.Write_String(writer!, value);
    }
}
