/*
 * Walks the slots of a table, and wraps a table for several threads. GetEnumerator, CopyTo and the
 * Keys and Values views share one enumerator, which goes through the slot array by position and
 * stops with an exception if modificationCount has moved since it was made. The views hold no
 * elements, so they follow later changes. SyncHashtable passes calls on to its host: writes, Clone
 * and the making of views lock the host's SyncRoot, lookups and walks don't.
 */
using System.Collections;

namespace Common.Collections;

public partial class Hashtable
{
    private enum EnumeratorMode { KEY_MODE, VALUE_MODE, ENTRY_MODE }

    public virtual ICollection Keys => new View(this, EnumeratorMode.KEY_MODE);

    public virtual ICollection Values => new View(this, EnumeratorMode.VALUE_MODE);

    public virtual IDictionaryEnumerator GetEnumerator() => new Enumerator(this, EnumeratorMode.ENTRY_MODE);

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public virtual void CopyTo(Array array, int arrayIndex)
    {
        if (arrayIndex < 0)
            throw new ArgumentOutOfRangeException(nameof(arrayIndex), "Argument is out of range.");
        if (NotNull(array, nameof(array)).Rank > 1)
            throw new ArgumentException("array is multidimensional");
        // An array that isn't empty needs an arrayIndex inside it, even if the table has no
        // entries. An empty array passes only with arrayIndex 0 and Count 0.
        if (array.Length > 0 && arrayIndex >= array.Length)
            throw new ArgumentException("arrayIndex is equal to or greater than array.Length");
        if (arrayIndex + Count > array.Length)
            throw new ArgumentException("Not enough room from arrayIndex to end of array for this Hashtable");
        foreach (var entry in this)
            array.SetValue(entry, arrayIndex++);
    }

    /// <summary>One half of the entries, as they are at the moment.</summary>
    private sealed class View(Hashtable host, EnumeratorMode mode) : ICollection
    {
        public int Count => host.Count;
        public bool IsSynchronized => host.IsSynchronized;
        public object SyncRoot => host.SyncRoot;

        public IEnumerator GetEnumerator() => new Enumerator(host, mode);

        public void CopyTo(Array array, int index)
        {
            if (NotNull(array, nameof(array)).Rank != 1)
                throw new ArgumentException("array");
            if (index < 0)
                throw new ArgumentOutOfRangeException("arrayIndex", "Argument is out of range.");
            // An empty view may be copied to the very end: length 4, index 4 and Count 0 give 0 <
            // 0, which is false.
            if (array.Length - index < Count)
                throw new ArgumentException("not enough space");
            foreach (var element in this)
                array.SetValue(element, index++);
        }
    }

    /// <summary>Fails once the table has changed; the current element stays readable.</summary>
    private sealed class Enumerator(Hashtable host, EnumeratorMode mode) : IDictionaryEnumerator
    {
        /// <summary>
        /// Taken when the enumerator is made, not at the first MoveNext. Overwriting the value of
        /// an existing key raises the count too, so it also ends a walk.
        /// </summary>
        private readonly int stamp = host.modificationCount;
        private int pos = -1;
        private object? currentKey;
        private object? currentValue;

        /// <summary>
        /// A stored value can be null, so the value mode asks CurrentKey first, which throws if the
        /// walk hasn't started or is over.
        /// </summary>
        public object? Current => mode switch
        {
            EnumeratorMode.KEY_MODE => CurrentKey,
            EnumeratorMode.VALUE_MODE => CurrentKey is null ? null : currentValue,
            _ => new DictionaryEntry(CurrentKey, currentValue),
        };

        public DictionaryEntry Entry => new(Key, currentValue);

        /// <summary>
        /// Unlike Current, this throws once the table has changed, and so do Entry and Value, which
        /// are built on it.
        /// </summary>
        public object Key
        {
            get
            {
                var key = CurrentKey;
                FailFast();
                return key;
            }
        }

        public object? Value => Entry.Value;

        private object CurrentKey => currentKey ?? throw new InvalidOperationException("Operation is not valid due to the current state of the object");

        public bool MoveNext()
        {
            FailFast();
            // The first test keeps pos from running on after the end: with 11 slots it goes from
            // -1 to 11 and stays there, and further calls return false.
            while (pos < host.table.Length && ++pos < host.table.Length)
            {
                ref var slot = ref host.table[pos];
                if (!slot.IsEntry)
                    continue;
                (currentKey, currentValue) = (slot.Key, slot.Value);
                return true;
            }
            (currentKey, currentValue) = (null, null);
            return false;
        }

        public void Reset()
        {
            FailFast();
            pos = -1;
            (currentKey, currentValue) = (null, null);
        }

        private void FailFast()
        {
            if (stamp != host.modificationCount)
                throw new InvalidOperationException("Hashtable.Enumerator: snapshot out of sync.");
        }
    }

    /// <summary>One table for several threads: one writes at a time, and readers do not wait.</summary>
    public sealed class SyncHashtable(Hashtable host) : Hashtable
    {
        /// <summary>
        /// The inherited part has a table of its own, which stays empty. A virtual member that
        /// reads the table must therefore be overridden here and passed on to the host.
        /// </summary>
        private readonly Hashtable host = NotNull(host, nameof(host));

        /// <summary>Takes the table out of a record that <see cref="GetObjectData"/> wrote.</summary>
        public SyncHashtable(NamedValues info) : this(NotNull(info, nameof(info)).Get<Hashtable>("ParentTable")) { }

        public override int Count => host.Count;
        public override bool IsFixedSize => host.IsFixedSize;
        public override bool IsReadOnly => host.IsReadOnly;
        public override bool IsSynchronized => true;
        public override object SyncRoot => host.SyncRoot;
        /// <summary>
        /// The lock covers only the making of the view. Walking it takes no lock, so a caller who
        /// wants no writes through this wrapper meanwhile must hold SyncRoot.
        /// </summary>
        public override ICollection Keys => Locked(() => host.Keys);
        public override ICollection Values => Locked(() => host.Values);

        public override object? this[object key]
        {
            get => host[key];
            set => Locked(() => host[key] = value);
        }

        public override void Add(object key, object? value) => Locked(() =>
        {
            host.Add(key, value);
            return true;
        });

        public override void Remove(object key) => Locked(() =>
        {
            host.Remove(key);
            return true;
        });

        public override void Clear() => Locked(() =>
        {
            host.Clear();
            return true;
        });

        public override bool Contains(object key) => host.Contains(key);
        public override bool ContainsKey(object key) => host.ContainsKey(key);
        public override bool ContainsValue(object? value) => host.ContainsValue(value);
        /// <summary>
        /// Locked, so that the copy can't catch a write through this wrapper halfway. The new
        /// wrapper has its own host.
        /// </summary>
        public override object Clone() => Locked(() => new SyncHashtable((Hashtable)host.Clone()));
        public override void CopyTo(Array array, int arrayIndex) => host.CopyTo(array, arrayIndex);
        public override IDictionaryEnumerator GetEnumerator() => host.GetEnumerator();
        /// <summary>
        /// The name must match the one that the constructor reads, or Get throws a
        /// SerializationException there.
        /// </summary>
        public override void GetObjectData(NamedValues info) => NotNull(info, nameof(info)).Add("ParentTable", host);

        private T Locked<T>(Func<T> work)
        {
            lock (host.SyncRoot)
                return work();
        }
    }
}
