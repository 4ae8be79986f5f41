using System.Collections;

namespace Common.Collections.Generic;

public partial class Dictionary<TKey, TValue>
{
    public KeyCollection Keys => new(this);

    public ValueCollection Values => new(this);

    public sealed class KeyCollection(Dictionary<TKey, TValue> dictionary) : View<TKey>(dictionary, pick_key)
    {
        public override bool Contains(TKey item) => Map.ContainsKey(item);
    }

    public sealed class ValueCollection(Dictionary<TKey, TValue> dictionary) : View<TValue>(dictionary, pick_value)
    {
        public override bool Contains(TValue item) => Map.ContainsValue(item);
    }

    /// <summary>A live view of the keys or values.</summary>
    public abstract class View<T> : ICollection<T>, ICollection
    {
        private readonly Func<TKey, TValue, T> _pick;

        internal View(Dictionary<TKey, TValue> dictionary, Func<TKey, TValue, T> pick) =>
            (Map, _pick) = (Guard.NotNull(dictionary), pick);

        public int Count => Map.Count;

        internal Dictionary<TKey, TValue> Map { get; }

        bool ICollection<T>.IsReadOnly => true;
        bool ICollection.IsSynchronized => false;
        object ICollection.SyncRoot => Map;

        public abstract bool Contains(T item);

        public void CopyTo(T[] array, int arrayIndex) => Map.Do_CopyTo(array, arrayIndex, _pick);

        public IEnumerator<T> GetEnumerator() => new Steps(Map.GetEnumerator(), _pick);

        IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
        void ICollection.CopyTo(Array array, int index) => Map.Do_ICollectionCopyTo(array, index, _pick);
        void ICollection<T>.Add(T item) => throw ReadOnly();
        void ICollection<T>.Clear() => throw ReadOnly();
        bool ICollection<T>.Remove(T item) => throw ReadOnly();

        private static NotSupportedException ReadOnly() => new("this is a read-only collection");

        private sealed class Steps(Enumerator entries, Func<TKey, TValue, T> pick) : IEnumerator<T>
        {
            private Enumerator _entries = entries;

            public T Current => pick(_entries.Current.Key, _entries.Current.Value);
            object? IEnumerator.Current => pick(_entries.CurrentKey, _entries.CurrentValue);
            public bool MoveNext() => _entries.MoveNext();
            public void Reset() => _entries.Reset();
            public void Dispose() => _entries.Dispose();
        }
    }
}
