using System.Diagnostics.CodeAnalysis;

namespace Mirad;

/// <summary>The free objects of a pool, the last returned on top, each of them once.</summary>
internal sealed class FreeStack<T> where T : class
{
    private readonly List<T> _items = [];
    private readonly HashSet<T> _held = new(ReferenceEqualityComparer.Instance);

    public int Count => _items.Count;

    public int Capacity => _items.Capacity;

    public IReadOnlyList<T> Items => _items;

    public bool Contains(T item) => _held.Contains(item);

    /// <summary>False when the object is already here.</summary>
    public bool Push(T item)
    {
        if (!_held.Add(item))
            return false;
        _items.Add(item);
        return true;
    }

    public bool TryPop([MaybeNullWhen(false)] out T item)
    {
        if (_items.Count == 0)
        {
            item = null;
            return false;
        }
        item = _items[^1];
        _items.RemoveAt(_items.Count - 1);
        _held.Remove(item);
        return true;
    }

    public void EnsureRoom(int more) => _items.EnsureCapacity(_items.Count + more);

    /// <summary>Drops the objects on top until <paramref name="count"/> are left.</summary>
    public void CutTo(int count)
    {
        while (_items.Count > count)
            TryPop(out _);
    }

    public void TrimExcess()
    {
        _items.TrimExcess();
        _held.TrimExcess();
    }
}
