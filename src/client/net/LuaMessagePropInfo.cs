using System.Text;

namespace Network;

/// <summary>How a field of a message lies on the wire.</summary>
public enum FieldKind : byte
{
    Value = 1,
    Values = 2,
    Record = 3,
    Records = 4,
}

/// <summary>The type of a single value on the wire.</summary>
public enum ValueKind : byte
{
    Bool = 1,
    SByte = 2,
    Byte = 3,
    Short = 4,
    UShort = 5,
    Int = 6,
    UInt = 7,
    Long = 8,
    ULong = 9,
    Float = 10,
    Double = 11,
    String = 12,
}

/// <summary>One field of a message that the scripts read and write.</summary>
/// <param name="iname">Its key in the script's table.</param>
/// <param name="typename">The record that it holds.</param>
public sealed record LuaMessagePropInfo(FieldKind itype, ValueKind vtype, string iname, string typename)
{
    internal readonly byte[] Key = Encoding.UTF8.GetBytes(iname);

    public override string ToString() => $"itype:{(int)itype},vtype:{(int)vtype},iname:{iname},typename:{typename}";
}
