namespace Common.Collections.Generic;

/// <summary>A set that allows null and can be changed during ForEach. Its enumerator doesn't allow that.</summary>
/// <remarks>Iterates in the order of insertion, except that a new element takes the place of the one removed last.</remarks>
public partial class HashSet<T>
{
    private const int ShrinkThreshold = 3;

    private IEqualityComparer<T> m_comparer;
    private int m_count;
    private int m_version;

    public HashSet(IEqualityComparer<T>? comparer = null) => m_comparer = comparer ?? EqualityComparer<T>.Default;

    public HashSet(IEnumerable<T> collection, IEqualityComparer<T>? comparer = null) : this(comparer)
    {
        Initialize(Guard.NotNull(collection) is ICollection<T> sized ? sized.Count : 0);
        UnionWith(collection);
        // The collection may have had many duplicates.
        if (m_count == 0 ? m_slots.Length > HashHelpers.GetMinPrime() : m_slots.Length / m_count > ShrinkThreshold)
            TrimExcess();
    }

    public IEqualityComparer<T> Comparer => m_comparer;

    public int Count => m_count;

    /// <summary>False if the element already exists.</summary>
    public bool Add(T item) => AddIfNotPresent(item);

    public bool Contains(T item) => InternalIndexOf(item) != NoSlot;

    public bool Remove(T item)
    {
        var slot = Find(item, InternalGetHashCode(item), out var previous);
        if (slot == NoSlot) return false;
        if (previous == NoSlot)
            BucketOf(m_slots[slot].hashCode) = m_slots[slot].next + 1;
        else
            m_slots[previous].next = m_slots[slot].next;
        m_slots[slot] = new Slot { hashCode = Free, next = m_freeList };
        m_freeList = slot;
        m_count--;
        m_version++;
        return true;
    }

    public void Clear()
    {
        Array.Clear(m_slots, 0, m_lastIndex);
        Array.Clear(m_buckets);
        (m_count, m_lastIndex, m_freeList) = (0, 0, NoSlot);
        m_version++;
    }

    /// <summary>Removes all elements that match and returns their number.</summary>
    public int RemoveWhere(Predicate<T> match)
    {
        Guard.NotNull(match);
        var removed = 0;
        for (var i = 0; i < m_lastIndex; i++)
            if (IsHeld(i) && m_slots[i].value is var element && match(element) && Remove(element)) removed++;
        return removed;
    }

    /// <summary>Compacts the slots and frees unused memory.</summary>
    public void TrimExcess()
    {
        var held = m_slots.Take(m_lastIndex).Where(slot => slot.hashCode != Free).ToArray();
        (m_lastIndex, m_freeList) = (m_count, NoSlot);
        Rebuild(held, m_count == 0 ? 0 : HashHelpers.GetPrime(m_count));
        if (m_count == 0) m_version++;
    }

    /// <summary>Calls the function for every element. It may change the set; the number of calls is limited to the current count.</summary>
    public void ForEach(Action<T> func) => ForEach(func, static (func, element) => func(element));

    /// <summary>The same with a context argument, which avoids a closure.</summary>
    public void ForEach<TContext>(TContext ctx, Action<TContext, T> func)
    {
        for (int i = 0, visited = 0; i < m_lastIndex && visited < Count; i++)
        {
            if (!IsHeld(i)) continue;
            func(ctx, m_slots[i].value);
            visited++;
        }
    }

    public T[] ToArray()
    {
        var array = new T[Count];
        CopyTo(array);
        return array;
    }

    public void CopyTo(T[] array) => CopyTo(array, 0, Count);

    public void CopyTo(T[] array, int arrayIndex) => CopyTo(array, arrayIndex, Count);

    /// <summary>Copies at most <paramref name="count"/> elements.</summary>
    public void CopyTo(T[] array, int arrayIndex, int count)
    {
        Guard.NotNull(array);
        if (arrayIndex < 0)
            throw new ArgumentOutOfRangeException(nameof(arrayIndex), "ArgumentOutOfRange_NeedNonNegNum");
        if (count < 0) throw new ArgumentOutOfRangeException(nameof(count), "ArgumentOutOfRange_NeedNonNegNum");
        if (count > array.Length - arrayIndex) throw new ArgumentException("Arg_ArrayPlusOffTooSmall");
        for (var i = 0; i < m_lastIndex && count > 0; i++)
        {
            if (!IsHeld(i)) continue;
            array[arrayIndex++] = m_slots[i].value;
            count--;
        }
    }

    /// <summary>Compares sets by their elements.</summary>
    public static HashSetEqualityComparer<T> CreateSetComparer() => new();
}
