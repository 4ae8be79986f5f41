using System.Diagnostics.CodeAnalysis;
using System.Runtime.InteropServices;

namespace Common.Collections.Generic;

/// <summary>A set whose elements, null among them, keep their place. Its enumerator fails after any change; the walks go on.</summary>
/// <remarks>Walks are in the order of insertion, except that a new element takes the place of the one that was removed last.</remarks>
public partial class HashSet<T>
{
    private readonly Slots<T> _slots = new();
    private System.Collections.Generic.Dictionary<Element, int> _places;
    private int m_version;

    public HashSet(IEqualityComparer<T>? comparer = null)
    {
        Comparer = comparer ?? EqualityComparer<T>.Default;
        _places = new(new ElementComparer(Comparer));
    }

    public HashSet(IEnumerable<T> collection, IEqualityComparer<T>? comparer = null) : this(comparer) =>
        UnionWith(NotNull(collection, nameof(collection)));

    public IEqualityComparer<T> Comparer { get; private set; }

    public int Count => _slots.Count;

    /// <summary>False when the element is here already.</summary>
    public bool Add(T item)
    {
        ref var place = ref CollectionsMarshal.GetValueRefOrAddDefault(_places, new(item), out var exists);
        if (exists)
            return false;
        place = _slots.Add(item);
        m_version++;
        return true;
    }

    public bool Contains(T item) => _places.ContainsKey(new(item));

    public bool Remove(T item)
    {
        if (!_places.Remove(new(item), out var place))
            return false;
        _slots.RemoveAt(place);
        m_version++;
        return true;
    }

    public void Clear()
    {
        _places.Clear();
        _slots.Clear();
        m_version++;
    }

    /// <summary>Removes every element that the test accepts, and tells how many.</summary>
    public int RemoveWhere(Predicate<T> match)
    {
        NotNull(match, nameof(match));
        var before = Count;
        for (var i = 0; i < _slots.End; i++)
            if (_slots.IsHeld(i) && match(_slots[i]))
                Remove(_slots[i]);
        return before - Count;
    }

    /// <summary>Closes the gaps that removed elements left.</summary>
    public void TrimExcess()
    {
        var elements = ToArray();
        _slots.Clear();
        foreach (var element in elements)
            _places[new(element)] = _slots.Add(element);
        _places.TrimExcess();
        if (elements.Length == 0)
            m_version++;
    }

    /// <summary>Calls for every element. The call may change the set; the walk ends after as many calls as the set then has elements.</summary>
    public void ForEach(Action<T> func) => ForEach(func, static (func, element) => func(element));

    /// <summary>As the other, with a value of the caller's that is passed through, so that no closure is needed.</summary>
    public void ForEach<TContext>(TContext ctx, Action<TContext, T> func)
    {
        for (int i = 0, visited = 0; i < _slots.End && visited < Count; i++)
        {
            if (!_slots.IsHeld(i))
                continue;
            func(ctx, _slots[i]);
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
        NotNull(array, nameof(array));
        if (arrayIndex < 0)
            throw new ArgumentOutOfRangeException(nameof(arrayIndex), "ArgumentOutOfRange_NeedNonNegNum");
        if (count < 0)
            throw new ArgumentOutOfRangeException(nameof(count), "ArgumentOutOfRange_NeedNonNegNum");
        if (count > array.Length - arrayIndex)
            throw new ArgumentException("Arg_ArrayPlusOffTooSmall");
        for (var i = 0; i < _slots.End && count > 0; i++)
        {
            if (!_slots.IsHeld(i))
                continue;
            array[arrayIndex++] = _slots[i];
            count--;
        }
    }

    /// <summary>Compares whole sets by their elements.</summary>
    public static HashSetEqualityComparer<T> CreateSetComparer() => new();

    private static TArgument NotNull<TArgument>([NotNull] TArgument? argument, string name) =>
        argument ?? throw new ArgumentNullException(name, "Argument cannot be null.");

    // The runtime's map takes no null for a key.
    private readonly record struct Element(T Value);

    private sealed class ElementComparer(IEqualityComparer<T> comparer) : IEqualityComparer<Element>
    {
        public bool Equals(Element x, Element y) => comparer.Equals(x.Value, y.Value);
        public int GetHashCode(Element element) => element.Value is null ? 0 : comparer.GetHashCode(element.Value);
    }
}
