using System.Collections;

namespace Trevan;

/// <summary>
/// A min-heap with a fixed capacity.
/// Ties: an added item stays below an equal parent, and a sinking one swaps with the right one of two equal children.
/// </summary>
public sealed class BinaryHeap<T> : IReadOnlyCollection<T> where T : IHeapItem<T>
{
    public const int DEFAULT_SIZE = 4;

    private T[] _data = new T[DEFAULT_SIZE];
    private int _count;
    private bool _sorted;

    public BinaryHeap() { }

    public BinaryHeap(T[] data, int count)
    {
        Capacity = Math.Max(count, DEFAULT_SIZE);
        foreach (var item in data.AsSpan(0, count)) Add(item);
    }

    public int Count => _count;

    public bool IsReadOnly => false;

    /// <summary>At least <see cref="Count"/>.</summary>
    public int Capacity
    {
        get => _data.Length;
        set => Array.Resize(ref _data, Math.Max(value, _count));
    }

    /// <summary>Ignored if the heap is full.</summary>
    public void Add(T item)
    {
        _sorted = false;
        if (_count < _data.Length) SiftUp(item, _count++);
    }

    public T Peek() => _count > 0 ? _data[0] : throw new InvalidOperationException("The heap is empty.");

    /// <summary>Removes and returns the smallest item.</summary>
    public T Remove()
    {
        if (_count == 0) throw new InvalidOperationException("Cannot remove item, heap is empty.");
        var smallest = _data[0];
        var last = TakeLast();
        if (_count > 0) SiftDown(last, 0);
        return smallest;
    }

    public bool Contains(T item) => IndexOf(item) >= 0;

    /// <summary>Removes this item, even if its order has changed.</summary>
    public bool Remove(T item)
    {
        var hole = IndexOf(item);
        if (hole < 0) return false;
        var last = TakeLast();
        if (hole == _count) return true;
        SiftDown(last, hole);
        if (last.HeapIndex == hole) SiftUp(last, hole);
        return true;
    }

    public void Clear() => _count = 0;

    public BinaryHeap<T> Copy() => new(_data, _count);

    /// <summary>Sorted, the smallest item first.</summary>
    public void CopyTo(T[] array, int arrayIndex)
    {
        EnsureSort();
        Array.Copy(_data, 0, array, arrayIndex, _count);
    }

    /// <inheritdoc cref="CopyTo"/>
    public IEnumerator<T> GetEnumerator()
    {
        EnsureSort();
        for (var i = 0; i < _count; i++) yield return _data[i];
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    // The stored index may belong to a copy of this heap.
    private int IndexOf(T item) => (uint)item.HeapIndex < (uint)_count && EqualityComparer<T>.Default.Equals(_data[item.HeapIndex], item)
        ? item.HeapIndex
        : Array.IndexOf(_data, item, 0, _count);

    private T TakeLast()
    {
        var last = _data[--_count];
        _data[_count] = default!;
        _sorted = false;
        return last;
    }

    // A sorted array is a valid heap.
    private void EnsureSort()
    {
        if (_sorted) return;
        Array.Sort(_data, 0, _count);
        for (var i = 0; i < _count; i++) _data[i].HeapIndex = i;
        _sorted = true;
    }

    private void SiftUp(T item, int index)
    {
        var data = _data;
        while (index > 0)
        {
            var parent = (index - 1) >> 1;
            if (item.CompareTo(data[parent]) >= 0) break;
            Put(data[parent], index);
            index = parent;
        }
        Put(item, index);
    }

    private void SiftDown(T item, int index)
    {
        var data = _data;
        while (true)
        {
            var child = 2 * index + 1;
            if (child >= _count) break;
            if (child + 1 < _count && data[child].CompareTo(data[child + 1]) >= 0) child++;
            if (item.CompareTo(data[child]) <= 0) break;
            Put(data[child], index);
            index = child;
        }
        Put(item, index);
    }

    private void Put(T item, int index)
    {
        _data[index] = item;
        item.HeapIndex = index;
    }
}
