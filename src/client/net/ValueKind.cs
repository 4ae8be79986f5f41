namespace Network;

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
