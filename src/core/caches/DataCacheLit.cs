namespace Common;

/// <summary>A cache for values of several types, with typed access for the most common one.</summary>
public sealed class DataCacheLit<TKey, TValue> : DataCache<TKey, object> where TKey : notnull
{
    public bool Add(TKey key, TValue value) => value != null && base.Add(key, value);

    /// <summary>True if the key exists, even with a value of another type; the result is then the default.</summary>
    public bool TryGetValue(TKey key, out TValue? value, bool sweep = false)
    {
        var found = base.TryGetValue(key, out var held, sweep);
        value = held is TValue fits ? fits : default;
        return found;
    }
}
