namespace Common.Collections.Generic;

/// <summary>
/// Entries that keep their place for life. Whoever walks from 0 to <see cref="End"/> and passes over the free places
/// may add and remove entries on the way.
/// </summary>
internal sealed class Slots<T>
{
    private const int None = -1;
    private const int Held = -2;

    private (T Value, int NextFree)[] _slots = [];
    private int _free = None;

    public int Count { get; private set; }

    /// <summary>Beyond the last place that was ever used.</summary>
    public int End { get; private set; }

    public T this[int index]
    {
        get => _slots[index].Value;
        set => _slots[index].Value = value;
    }

    public bool IsHeld(int index) => _slots[index].NextFree == Held;

    /// <summary>Takes the place that became free last, else a new one.</summary>
    public int Add(T value)
    {
        var index = _free;
        if (index != None)
            _free = _slots[index].NextFree;
        else
        {
            index = End++;
            if (index == _slots.Length)
                Array.Resize(ref _slots, Math.Max(8, index * 2));
        }
        _slots[index] = (value, Held);
        Count++;
        return index;
    }

    public void RemoveAt(int index)
    {
        _slots[index] = (default!, _free);
        _free = index;
        Count--;
    }

    public void Clear()
    {
        Array.Clear(_slots, 0, End);
        (_free, Count, End) = (None, 0, 0);
    }
}
