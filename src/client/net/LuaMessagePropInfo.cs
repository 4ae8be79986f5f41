using System.Text;

namespace Network;

/// <summary>A field of a message that scripts read and write.</summary>
/// <param name="iname">Its key in the Lua table.</param>
/// <param name="typename">The type of the contained record.</param>
public sealed record LuaMessagePropInfo(FieldKind itype, ValueKind vtype, string iname, string typename)
{
    internal readonly byte[] Key = Encoding.UTF8.GetBytes(iname);

    public override string ToString() => $"itype:{(int)itype},vtype:{(int)vtype},iname:{iname},typename:{typename}";
}

/// <summary>How a message field is encoded.</summary>
public enum FieldKind : byte
{
    Value = 1,
    Values = 2,
    Record = 3,
    Records = 4,
}

/// <summary>The encoded type of a value.</summary>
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
