namespace Network;

/// <summary>How a field of a message lies on the wire.</summary>
public enum FieldKind : byte
{
    Value = 1,
    Values = 2,
    Record = 3,
    Records = 4,
}
