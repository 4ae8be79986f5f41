namespace Trevan;

/// <summary>Knows its place in a <see cref="BinaryHeap{T}"/>, so that it can be taken out of the middle.</summary>
public interface IHeapItem<T> : IComparable<T>
{
    /// <summary>-1 outside the heap.</summary>
    int HeapIndex { get; set; }
}

/// <summary>Gives the smallest item first. An added item stays below an equal parent, and a sinking one rises over the right of two equal children.</summary>
public sealed class BinaryHeap<T>(int capacity = BinaryHeap<T>.DEFAULT_SIZE) where T : IHeapItem<T>
{
    public const int DEFAULT_SIZE = 4;

    private T[] _data = new T[Math.Max(capacity, 1)];
    private int _count;

    public int Count => _count;

    public void Add(T item)
    {
        if (_count == _data.Length)
            Array.Resize(ref _data, _count * 2);
        SiftUp(item, _count++);
    }

    public T Peek() => _count > 0 ? _data[0] : throw new InvalidOperationException("The heap is empty.");

    /// <summary>Takes the smallest item out.</summary>
    public T Remove()
    {
        if (_count == 0)
            throw new InvalidOperationException("Cannot remove item, heap is empty.");
        var smallest = _data[0];
        smallest.HeapIndex = -1;
        var last = _data[--_count];
        _data[_count] = default!;
        if (_count > 0)
            SiftDown(last, 0);
        return smallest;
    }

    public bool Contains(T item) => (uint)item.HeapIndex < (uint)_count && EqualityComparer<T>.Default.Equals(_data[item.HeapIndex], item);

    /// <summary>Takes this very item out, whatever its order is by now.</summary>
    public bool Remove(T item)
    {
        if (!Contains(item))
            return false;
        var hole = item.HeapIndex;
        item.HeapIndex = -1;
        var last = _data[--_count];
        _data[_count] = default!;
        if (hole == _count)
            return true;
        SiftDown(last, hole);
        if (last.HeapIndex == hole)
            SiftUp(last, hole);
        return true;
    }

    public void Clear()
    {
        for (var i = 0; i < _count; i++)
            _data[i].HeapIndex = -1;
        Array.Clear(_data, 0, _count);
        _count = 0;
    }

    private void SiftUp(T item, int index)
    {
        var data = _data;
        while (index > 0)
        {
            var parent = (index - 1) >> 1;
            if (item.CompareTo(data[parent]) >= 0)
                break;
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
            if (child >= _count)
                break;
            if (child + 1 < _count && data[child].CompareTo(data[child + 1]) >= 0)
                child++;
            if (item.CompareTo(data[child]) <= 0)
                break;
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
