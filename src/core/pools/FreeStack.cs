using System.Diagnostics.CodeAnalysis;

namespace Mirad;

/// <summary>The free objects of a pool as a stack without duplicates.</summary>
internal sealed class FreeStack<T> where T : class
{
    private readonly List<T> _items = [];
    private readonly HashSet<T> _held = new(ReferenceEqualityComparer.Instance);

    // Kept outside of the tables, because it is usually taken again immediately.
    private T? _top;

    public int Count => _items.Count + (_top is null ? 0 : 1);

    public int Capacity => _items.Capacity;

    public IEnumerable<T> Items => _top is null ? _items : _items.Append(_top);

    public bool Contains(T item) => ReferenceEquals(item, _top) || _held.Contains(item);

    /// <summary>False if the object is already in the stack.</summary>
    public bool Push(T item)
    {
        if (Contains(item)) return false;
        if (_top is { } below)
        {
            _held.Add(below);
            _items.Add(below);
        }
        _top = item;
        return true;
    }

    public bool TryPop([MaybeNullWhen(false)] out T item)
    {
        item = _top;
        _top = null;
        if (item is not null) return true;
        if (_items.Count == 0) return false;
        item = _items[^1];
        _items.RemoveAt(_items.Count - 1);
        _held.Remove(item);
        return true;
    }

    public void EnsureCapacity(int more) => _items.EnsureCapacity(Count + more);

    /// <summary>Removes objects from the top until <paramref name="count"/> are left.</summary>
    public void TrimTo(int count)
    {
        while (Count > count) TryPop(out _);
    }

    public void TrimExcess()
    {
        _items.TrimExcess();
        _held.TrimExcess();
    }
}
