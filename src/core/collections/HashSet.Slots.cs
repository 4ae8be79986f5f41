namespace Common.Collections.Generic;

// Elements are stored in two parallel arrays, allocated with the first one. An element keeps its slot until the set is trimmed.
public partial class HashSet<T>
{
    private const int Lower31BitMask = 0x7FFFFFFF;
    private const int GrowthFactor = 2;
    private const int NoSlot = -1;
    private const int Free = -1;

    // The first slot of each bucket plus 1, so that a cleared array means an empty set.
    private int[] m_buckets = [];
    private Slot[] m_slots = [];

    // The slot that was freed last, and the number of slots ever used.
    private int m_freeList = NoSlot;
    private int m_lastIndex;

    private struct Slot
    {
        public int hashCode;
        public T value;
        public int next;
    }

    private void Initialize(int capacity) => Rebuild([], HashHelpers.GetPrime(capacity));

    private int InternalGetHashCode(T item) => item is null ? 0 : m_comparer.GetHashCode(item) & Lower31BitMask;

    private ref int BucketOf(int hashCode) => ref m_buckets[hashCode % m_buckets.Length];

    private bool IsHeld(int slot) => m_slots[slot].hashCode != Free;

    private int InternalIndexOf(T item) => Find(item, InternalGetHashCode(item), out _);

    private int Find(T item, int hashCode, out int previous)
    {
        previous = NoSlot;
        if (m_buckets.Length == 0) return NoSlot;
        for (var slot = BucketOf(hashCode) - 1; slot != NoSlot; previous = slot, slot = m_slots[slot].next)
            if (m_slots[slot].hashCode == hashCode && m_comparer.Equals(m_slots[slot].value, item)) return slot;
        return NoSlot;
    }

    private bool AddIfNotPresent(T value) => AddOrGetLocation(value, out _);

    /// <returns>True if the element is new. Its slot is returned in both cases.</returns>
    private bool AddOrGetLocation(T value, out int location)
    {
        var hashCode = InternalGetHashCode(value);
        location = Find(value, hashCode, out _);
        if (location != NoSlot) return false;
        location = TakeSlot();
        m_slots[location] = new Slot { hashCode = hashCode, value = value };
        LinkAsHead(location);
        m_count++;
        m_version++;
        return true;
    }

    private int TakeSlot()
    {
        if (m_freeList is not NoSlot and var free)
        {
            m_freeList = m_slots[free].next;
            return free;
        }
        if (m_lastIndex == m_slots.Length) IncreaseCapacity();
        return m_lastIndex++;
    }

    private void LinkAsHead(int slot)
    {
        ref var bucket = ref BucketOf(m_slots[slot].hashCode);
        m_slots[slot].next = bucket - 1;
        bucket = slot + 1;
    }

    private void IncreaseCapacity()
    {
        var size = HashHelpers.GetPrime(Math.Max(m_count, unchecked(m_count * GrowthFactor)));
        if (size <= m_count) throw new ArgumentException("Arg_HSCapacityOverflow");
        Rebuild(m_slots, size);
    }

    private void Rebuild(ReadOnlySpan<Slot> held, int size)
    {
        (m_buckets, m_slots) = (new int[size], new Slot[size]);
        held.CopyTo(m_slots);
        for (var slot = 0; slot < held.Length; slot++) LinkAsHead(slot);
    }
}
