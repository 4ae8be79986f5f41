namespace Common.Collections.Generic;

/// <summary>What chains a slot of a map to the next one of its bucket, or to the next free one.</summary>
internal struct Link
{
    /// <summary>Negative while the slot holds an entry.</summary>
    public int HashCode;
    public int Next;
}
