namespace Common;

/// <summary>Decides about an expired entry: <see cref="No"/> keeps it, together with <see cref="Touching"/> as if it had just been used.</summary>
[Flags]
public enum DataCacheCollectableFlag
{
    None = 0,
    No = 1,
    Yes = 2,
    Collectable = 4,
    Touching = 8,
}
