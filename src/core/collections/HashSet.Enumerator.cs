/*
 * Walks the set's slots in index order, skipping the free ones. An enumerator keeps the m_version
 * it started with and compares it in MoveNext and Reset, so adding, removing or clearing in
 * between ends the walk with an exception.
 */
using System.Collections;

namespace Common.Collections.Generic;

public partial class HashSet<T>
{
    bool ICollection<T>.IsReadOnly => false;

    void ICollection<T>.Add(T item) => Add(item);

    public Enumerator GetEnumerator() => new(this);

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>Throws if the set was changed.</summary>
    public struct Enumerator : IEnumerator<T>
    {
        private readonly HashSet<T> set;
        private readonly int version;
        private int index;
        private T current = default!;

        internal Enumerator(HashSet<T> set) => (this.set, version) = (set, set.m_version);

        public readonly T Current => current;

        /// <summary>
        /// Index is one past the current slot: 0 before the first MoveNext, and at most m_lastIndex
        /// while an element is current.
        /// </summary>
        readonly object? IEnumerator.Current => index > 0 && index <= set.m_lastIndex
            ? current
            : throw new InvalidOperationException("InvalidOperation_EnumOpCantHappen");

        public bool MoveNext()
        {
            CheckVersion();
            while (index < set.m_lastIndex)
            {
                var place = index++;
                if (!set.IsHeld(place)) continue;
                current = set.m_slots[place].value;
                return true;
            }
            // One more than m_lastIndex, because m_lastIndex itself still means that the last slot
            // is current.
            index = set.m_lastIndex + 1;
            current = default!;
            return false;
        }

        public void Reset()
        {
            CheckVersion();
            index = 0;
            current = default!;
        }

        public readonly void Dispose() { }

        private readonly void CheckVersion()
        {
            if (version != set.m_version) throw new InvalidOperationException("InvalidOperation_EnumFailedVersion");
        }
    }
}
