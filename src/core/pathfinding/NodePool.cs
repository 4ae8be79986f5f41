using System.Collections;

namespace Trevan;

/// <summary>A pool of search nodes, each in a fixed slot. Enumerates the nodes in use.</summary>
public sealed class NodePool : IEnumerable<Node>
{
    /// <summary>A node with its slot.</summary>
    public readonly record struct Node(int NodeIndex, Trevan.Node Item);

    private readonly Trevan.Node?[] pool;
    private readonly bool[] active;
    private readonly int[] available;

    // Up to this index, the stack of free slots hasn't changed since the pool was last cleared.
    private int _untouched;

    /// <param name="preInitItemMun">How many nodes are allocated immediately.</param>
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

    /// <summary>Takes the slot that was freed last; initially the highest.</summary>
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

    /// <summary>Frees all slots. Their nodes are kept for reuse.</summary>
    public void Clear()
    {
        for (var slot = _untouched; slot < Capacity; slot++) (available[slot], active[slot]) = (slot, false);
        AvailableCount = _untouched = Capacity;
    }

    /// <summary>Copies as many nodes in use as fit, and returns their number.</summary>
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
