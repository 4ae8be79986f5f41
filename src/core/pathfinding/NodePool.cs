using System.Collections;

namespace Trevan;

/// <summary>The nodes of a search, each in a slot. Walking the pool gives those that are lent out.</summary>
public sealed class NodePool : IEnumerable<Node>
{
    /// <summary>A node and its slot.</summary>
    public readonly record struct Node(int NodeIndex, Trevan.Node Item);

    private readonly Trevan.Node?[] pool;
    private readonly bool[] active;
    private readonly int[] available;

    // The stack of free slots has not changed below this since the last clearing.
    private int _untouched;

    /// <param name="preInitItemMun">How many slots get their node at once.</param>
    public NodePool(int capacity, int preInitItemMun)
    {
        if (capacity < 1)
            throw new ArgumentOutOfRangeException(nameof(capacity), "Pool must contain at least one item.");
        (pool, active, available) = (new Trevan.Node[capacity], new bool[capacity], new int[capacity]);
        for (var slot = 0; slot < Math.Min(preInitItemMun, capacity); slot++) pool[slot] = new();
        Clear();
    }

    public int Capacity => pool.Length;
    public int AvailableCount { get; private set; }
    public int ActiveCount => Capacity - AvailableCount;

    public IEnumerable<Node> ActiveNodes => Enumerable.Range(0, Capacity).Where(slot => active[slot]).Select(At);
    public IEnumerable<Node> AllNodes => Enumerable.Range(0, Capacity).Select(At);

    /// <summary>The slot that was freed last; at first the highest.</summary>
    public Node Get()
    {
        if (AvailableCount == 0) throw new InvalidOperationException("The pool has no free node.");
        var slot = available[--AvailableCount];
        _untouched = Math.Min(_untouched, AvailableCount);
        active[slot] = true;
        return At(slot);
    }

    public void Return(Node node)
    {
        var slot = SlotOf(node);
        if (!active[slot]) throw new InvalidOperationException("Attempt to return an inactive node.");
        active[slot] = false;
        available[AvailableCount++] = slot;
    }

    public void SetItemValue(Node node, Trevan.Node item) => pool[SlotOf(node)] = item;

    /// <summary>Frees every slot. The nodes stay in them.</summary>
    public void Clear()
    {
        for (var slot = _untouched; slot < Capacity; slot++) (available[slot], active[slot]) = (slot, false);
        AvailableCount = _untouched = Capacity;
    }

    /// <summary>Copies as many of the lent nodes as fit, and tells how many.</summary>
    public int CopyTo(Trevan.Node[] array, int arrayIndex)
    {
        var count = 0;
        foreach (var node in this.Take(array.Length - arrayIndex)) array[arrayIndex + count++] = node;
        return count;
    }

    public IEnumerator<Trevan.Node> GetEnumerator() => ActiveNodes.Select(node => node.Item).GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private Node At(int slot) => new(slot, pool[slot] ??= new());

    private int SlotOf(Node node) =>
        (uint)node.NodeIndex < (uint)Capacity ? node.NodeIndex : throw new ArgumentException("Invalid item node.");
}
