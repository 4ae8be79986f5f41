namespace Network;

/// <summary>How a message field is encoded.</summary>
public enum FieldKind : byte
{
    Value = 1,
    Values = 2,
    Record = 3,
    Records = 4,
}
