namespace Common.Collections.Generic;

/// <summary>Links a slot to the next one of its bucket, or to the next free one.</summary>
internal struct Link
{
    /// <summary>Negative if the slot is used.</summary>
    public int HashCode;
    public int Next;
}
