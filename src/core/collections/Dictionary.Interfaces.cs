using System.Collections;

namespace Common.Collections.Generic;

// The map as a collection of pairs, and for callers that know no types.
public partial class Dictionary<TKey, TValue> : IDictionary<TKey, TValue>, IDictionary
{
    ICollection<TKey> IDictionary<TKey, TValue>.Keys => Keys;
    ICollection<TValue> IDictionary<TKey, TValue>.Values => Values;
    bool ICollection<KeyValuePair<TKey, TValue>>.IsReadOnly => false;

    IEnumerator<KeyValuePair<TKey, TValue>> IEnumerable<KeyValuePair<TKey, TValue>>.GetEnumerator() => GetEnumerator();
    void ICollection<KeyValuePair<TKey, TValue>>.Add(KeyValuePair<TKey, TValue> item) => Add(item.Key, item.Value);
    bool ICollection<KeyValuePair<TKey, TValue>>.Contains(KeyValuePair<TKey, TValue> item) => ContainsKeyValuePair(item);
    bool ICollection<KeyValuePair<TKey, TValue>>.Remove(KeyValuePair<TKey, TValue> item) => ContainsKeyValuePair(item) && Remove(item.Key);

    ICollection IDictionary.Keys => Keys;
    ICollection IDictionary.Values => Values;
    bool IDictionary.IsFixedSize => false;
    bool IDictionary.IsReadOnly => false;
    bool ICollection.IsSynchronized => false;
    object ICollection.SyncRoot => this;

    object? IDictionary.this[object key]
    {
        get => key is TKey typed && TryGetValue(typed, out var value) ? value : null;
        set => this[ToTKey(key)] = ToTValue(value);
    }

    void IDictionary.Add(object key, object? value) => Add(ToTKey(key), ToTValue(value));
    bool IDictionary.Contains(object key) => NotNull(key, nameof(key)) is TKey typed && ContainsKey(typed);

    void IDictionary.Remove(object key)
    {
        if (NotNull(key, nameof(key)) is TKey typed)
            Remove(typed);
    }

    IDictionaryEnumerator IDictionary.GetEnumerator() => GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    void ICollection.CopyTo(Array array, int index)
    {
        if (array is DictionaryEntry[])
            CopyUntyped(array, index, pair => new DictionaryEntry(pair.Key, pair.Value));
        else
            CopyUntyped(array, index, pair => pair);
    }

    private void CopyUntyped<T>(Array array, int index, Func<KeyValuePair<TKey, TValue>, T> pick)
    {
        CopyToCheck(array, index);
        try
        {
            foreach (var pair in this)
                array.SetValue(pick(pair), index++);
        }
        catch (Exception e) when (e is InvalidCastException or ArgumentException)
        {
            throw new ArgumentException("Cannot copy source collection elements to destination array", nameof(array), e);
        }
    }

    private bool ContainsKeyValuePair(KeyValuePair<TKey, TValue> pair) =>
        TryGetValue(pair.Key, out var value) && EqualityComparer<TValue>.Default.Equals(pair.Value, value);

    private static TKey ToTKey(object key) =>
        NotNull(key, nameof(key)) is TKey typed ? typed : throw new ArgumentException($"not of type: {typeof(TKey)}", nameof(key));

    private static TValue ToTValue(object? value) =>
        value is TValue typed ? typed
        : value is null && !typeof(TValue).IsValueType ? default!
        : throw new ArgumentException($"not of type: {typeof(TValue)}", nameof(value));
}
