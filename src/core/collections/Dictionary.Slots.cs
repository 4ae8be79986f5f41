using System.Diagnostics.CodeAnalysis;

namespace Common.Collections.Generic;

// Entries are stored in four parallel arrays. An entry keeps its slot, so that iterations can continue after a change.
public partial class Dictionary<TKey, TValue>
{
    private const int NO_SLOT = -1;
    private const int HASH_FLAG = int.MinValue;

    // The first slot of each bucket plus 1, so that a cleared array means an empty dictionary.
    private int[] table;
    private Link[] linkSlots;
    private TKey[] keySlots;
    private TValue[] valueSlots;

    // The slot that was freed last, and the number of slots ever used.
    private int emptySlot;
    private int touchedSlots;
    private int threshold;

    [MemberNotNull(nameof(table), nameof(linkSlots), nameof(keySlots), nameof(valueSlots))]
    private void Init(int capacity)
    {
        if (capacity < 0) throw new ArgumentOutOfRangeException(nameof(capacity), "Argument is out of range.");
        InitArrays((int)((capacity == 0 ? INITIAL_SIZE : capacity) / DEFAULT_LOAD_FACTOR) + 1);
    }

    [MemberNotNull(nameof(table), nameof(linkSlots), nameof(keySlots), nameof(valueSlots))]
    private void InitArrays(int size)
    {
        (table, linkSlots, keySlots, valueSlots) = (new int[size], new Link[size], new TKey[size], new TValue[size]);
        (count, touchedSlots, emptySlot) = (0, 0, NO_SLOT);
        threshold = ThresholdOf(size);
    }

    private static int ThresholdOf(int size) => Math.Max(1, (int)(size * DEFAULT_LOAD_FACTOR));

    private int HashOf(TKey key) => hcp.GetHashCode(Guard.NotNull(key)) | HASH_FLAG;

    private ref int BucketOf(int hash) => ref table[(hash & ~HASH_FLAG) % table.Length];

    private bool IsHeld(int slot) => (linkSlots[slot].HashCode & HASH_FLAG) != 0;

    private int Find(TKey key, int hash, out int previous)
    {
        previous = NO_SLOT;
        for (var slot = BucketOf(hash) - 1; slot != NO_SLOT; previous = slot, slot = linkSlots[slot].Next)
            if (linkSlots[slot].HashCode == hash && hcp.Equals(keySlots[slot], key)) return slot;
        return NO_SLOT;
    }

    private void Insert(TKey key, TValue value, int hash)
    {
        if (++count > threshold) Resize();
        var slot = emptySlot;
        if (slot == NO_SLOT)
            slot = touchedSlots++;
        else
            emptySlot = linkSlots[slot].Next;
        LinkAsHead(slot, hash);
        (keySlots[slot], valueSlots[slot]) = (key, value);
        generation++;
    }

    private void LinkAsHead(int slot, int hash)
    {
        ref var bucket = ref BucketOf(hash);
        linkSlots[slot] = new Link { HashCode = hash, Next = bucket - 1 };
        bucket = slot + 1;
    }

    private void Unlink(int slot, int previous)
    {
        var link = linkSlots[slot];
        if (previous == NO_SLOT)
            BucketOf(link.HashCode) = link.Next + 1;
        else
            linkSlots[previous].Next = link.Next;
    }

    // Only called when there are no free slots.
    private void Resize()
    {
        var size = Hashtable.ToPrime(table.Length * 2 + 1);
        (table, linkSlots) = (new int[size], new Link[size]);
        Array.Resize(ref keySlots, size);
        Array.Resize(ref valueSlots, size);
        for (var slot = 0; slot < touchedSlots; slot++) LinkAsHead(slot, HashOf(keySlots[slot]));
        threshold = ThresholdOf(size);
    }
}
