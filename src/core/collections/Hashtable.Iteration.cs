/*
 * Enumerates the table and copies out its entries, keys or values. One Enumerator serves all
 * three, with the mode deciding what Current returns; the Keys and Values views and both CopyTo
 * methods are built on it. It scans host.table by position and compares the table's
 * modificationCount with the stamp taken at its creation, so a change during a walk or a copy is
 * noticed at the next step.
 */
using System.Collections;

namespace Common.Collections;

public partial class Hashtable
{
    private enum EnumeratorMode { KEY_MODE, VALUE_MODE, ENTRY_MODE }

    private HashKeys? hashKeys;
    private HashValues? hashValues;

    /// <summary>
    /// Created on first use and then reused, which works because the view holds no elements and
    /// reads the host each time.
    /// </summary>
    public virtual ICollection Keys => hashKeys ??= new(this);

    public virtual ICollection Values => hashValues ??= new(this);

    public virtual IDictionaryEnumerator GetEnumerator() => new Enumerator(this, EnumeratorMode.ENTRY_MODE);

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public virtual void CopyTo(Array array, int arrayIndex)
    {
        if (arrayIndex < 0) throw new ArgumentOutOfRangeException(nameof(arrayIndex), "Argument is out of range.");
        if (Guard.NotNull(array).Rank > 1) throw new ArgumentException("array is multidimensional");
        // An array of length 0 skips this check, so an empty table can be copied to it at index 0;
        // a larger index fails the next check.
        if (array.Length > 0 && arrayIndex >= array.Length)
            throw new ArgumentException("arrayIndex is equal to or greater than array.Length");
        if (arrayIndex + Count > array.Length)
            throw new ArgumentException("Not enough room from arrayIndex to end of array for this Hashtable");
        CopyToArray(array, arrayIndex, EnumeratorMode.ENTRY_MODE);
    }

    /// <summary>
    /// Callers check the range first, as elements written before a failure would stay in the array.
    /// </summary>
    private void CopyToArray(Array array, int index, EnumeratorMode mode)
    {
        for (var walk = new Enumerator(this, mode); walk.MoveNext();) array.SetValue(walk.Current, index++);
    }

    private sealed class HashKeys(Hashtable host) : View(host, EnumeratorMode.KEY_MODE);

    private sealed class HashValues(Hashtable host) : View(host, EnumeratorMode.VALUE_MODE);

    /// <summary>A live view of the keys or values.</summary>
    private abstract class View(Hashtable host, EnumeratorMode mode) : ICollection
    {
        public int Count => host.Count;
        public bool IsSynchronized => host.IsSynchronized;
        public object SyncRoot => host.SyncRoot;

        public IEnumerator GetEnumerator() => new Enumerator(host, mode);

        public void CopyTo(Array array, int index)
        {
            if (Guard.NotNull(array).Rank != 1) throw new ArgumentException("array");
            if (index < 0) throw new ArgumentOutOfRangeException("arrayIndex", "Argument is out of range.");
            if (array.Length - index < Count) throw new ArgumentException("not enough space");
            host.CopyToArray(array, index, mode);
        }
    }

    /// <summary>Throws if the table was changed; the current element stays readable.</summary>
    private sealed class Enumerator(Hashtable host, EnumeratorMode mode) : IDictionaryEnumerator
    {
        private const string xstr = "Hashtable.Enumerator: snapshot out of sync.";

        private readonly int stamp = host.modificationCount;
        private int pos = -1;
        private object? currentKey;
        private object? currentValue;

        /// <summary>
        /// VALUE_MODE reads CurrentKey only for its exception: a stored value may be null, so only
        /// a null key shows that there is no current element.
        /// </summary>
        public object? Current => mode switch
        {
            EnumeratorMode.KEY_MODE => CurrentKey,
            EnumeratorMode.VALUE_MODE => CurrentKey is null ? null : currentValue,
            _ => new DictionaryEntry(CurrentKey, currentValue),
        };

        public DictionaryEntry Entry => new(Key, currentValue);

        public object Key
        {
            get
            {
                // The position is checked before the stamp, so without a current element that
                // error wins even if the table has changed too.
                var key = CurrentKey;
                FailFast();
                return key;
            }
        }

        /// <summary>
        /// Goes through Entry and Key, so both of their checks apply here as well.
        /// </summary>
        public object? Value => Entry.Value;

        private object CurrentKey =>
            currentKey ?? throw new InvalidOperationException("Operation is not valid due to the current state of the object");

        public bool MoveNext()
        {
            FailFast();
            // The first test keeps pos at the table length once the end is reached. With 3 slots,
            // pos goes from 2 to 3 and stays there however often MoveNext is called.
            while (pos < host.table.Length && ++pos < host.table.Length)
            {
                ref var slot = ref host.table[pos];
                if (!slot.IsEntry) continue;
                (currentKey, currentValue) = (slot.key, slot.value);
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
            if (stamp != host.modificationCount) throw new InvalidOperationException(xstr);
        }
    }
}
