using System.Collections;

namespace Common.Collections.Generic;

// The standard collection interfaces, generic and not.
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
    bool IDictionary.Contains(object key) => Guard.NotNull(key) is TKey typed && ContainsKey(typed);

    void IDictionary.Remove(object key)
    {
        if (Guard.NotNull(key) is TKey typed) Remove(typed);
    }

    IDictionaryEnumerator IDictionary.GetEnumerator() => new ShimEnumerator(this);

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    void ICollection.CopyTo(Array array, int index)
    {
        if (array is DictionaryEntry[])
            Do_ICollectionCopyTo(array, index, (key, value) => new DictionaryEntry(key, value));
        else
            Do_ICollectionCopyTo(array, index, make_pair);
    }

    private bool ContainsKeyValuePair(KeyValuePair<TKey, TValue> pair) =>
        TryGetValue(pair.Key, out var value) && EqualityComparer<TValue>.Default.Equals(pair.Value, value);

    private static TKey ToTKey(object key) =>
        Guard.NotNull(key) is TKey typed ? typed : throw new ArgumentException($"not of type: {typeof(TKey)}", nameof(key));

    private static TValue ToTValue(object? value) =>
        value is TValue typed ? typed
        : value is null && !typeof(TValue).IsValueType ? default!
        : throw new ArgumentException($"not of type: {typeof(TValue)}", nameof(value));

    /// <summary>Yields DictionaryEntry values; the normal enumerator yields pairs.</summary>
    private sealed class ShimEnumerator(Dictionary<TKey, TValue> map) : IDictionaryEnumerator, IDisposable
    {
        private Enumerator _entries = map.GetEnumerator();

        public object Current => Entry;
        public DictionaryEntry Entry => new(_entries.CurrentKey, _entries.CurrentValue);
        public object Key => _entries.Current.Key;
        public object? Value => _entries.Current.Value;

        public bool MoveNext() => _entries.MoveNext();
        public void Reset() => _entries.Reset();
        public void Dispose() => _entries.Dispose();
    }
}
