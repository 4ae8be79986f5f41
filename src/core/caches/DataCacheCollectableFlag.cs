namespace Common;

/// <summary>What the user of a cache says about an entry that has grown old: <see cref="No"/> keeps it, with <see cref="Touching"/> as if just
/// used.</summary>
[Flags]
public enum DataCacheCollectableFlag
{
    None = 0,
    No = 1,
    Yes = 2,
    Collectable = 4,
    Touching = 8,
}
