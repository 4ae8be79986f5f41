namespace Common;

/// <summary>A cache for values of several types, read as the one type that most of them have.</summary>
public sealed class DataCacheLit<TKey, TValue> : DataCache<TKey, object> where TKey : notnull
{
    public bool Add(TKey key, TValue value) => value != null && base.Add(key, value);

    /// <summary>True when the key is there, also when its value is of another type; the value is then the default.</summary>
    public bool TryGetValue(TKey key, out TValue? value, bool sweep = false)
    {
        var found = base.TryGetValue(key, out var held, sweep);
        value = held is TValue fits ? fits : default;
        return found;
    }
}
