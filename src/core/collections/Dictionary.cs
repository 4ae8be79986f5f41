using System.Diagnostics.CodeAnalysis;

namespace Common.Collections.Generic;

/// <summary>
/// A hash map whose entries keep their place. Its enumerator fails after any change; <see cref="ForEach(Action{TKey, TValue})"/>,
/// <see cref="DoIteration{TRet}(Func{TKey, TValue, ValueTuple{CollectionsIterationOp, TRet}}, TRet)"/> and the cursor go on.
/// </summary>
/// <remarks>Walks are in the order of insertion, except that a new entry takes the place of the one that was removed last.</remarks>
public partial class Dictionary<TKey, TValue> where TKey : notnull
{
    private readonly Slots<KeyValuePair<TKey, TValue>> _slots = new();
    private System.Collections.Generic.Dictionary<TKey, int> _places;
    private int generation;

    public Dictionary() : this(0, null) { }

    public Dictionary(int capacity) : this(capacity, null) { }

    public Dictionary(IEqualityComparer<TKey>? comparer) : this(0, comparer) { }

    public Dictionary(int capacity, IEqualityComparer<TKey>? comparer)
    {
        if (capacity < 0)
            throw new ArgumentOutOfRangeException(nameof(capacity), "Argument is out of range.");
        _places = new(capacity, comparer);
    }

    public Dictionary(IDictionary<TKey, TValue> dictionary, IEqualityComparer<TKey>? comparer = null)
        : this(NotNull(dictionary, nameof(dictionary)).Count, comparer)
    {
        foreach (var (key, value) in dictionary)
            Add(key, value);
    }

    public int Count => _slots.Count;

    public IEqualityComparer<TKey> Comparer => _places.Comparer;

    public TValue this[TKey key]
    {
        get => TryGetValue(key, out var value) ? value : throw new KeyNotFoundException("The given key was not present in the dictionary.");
        set
        {
            if (_places.TryGetValue(NotNull(key, nameof(key)), out var place))
                _slots[place] = new(_slots[place].Key, value);
            else
                _places.Add(key, _slots.Add(new(key, value)));
            generation++;
        }
    }

    public void Add(TKey key, TValue value)
    {
        if (_places.ContainsKey(NotNull(key, nameof(key))))
            throw new ArgumentException("An element with the same key already exists in the dictionary.");
        this[key] = value;
    }

    public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value)
    {
        var found = _places.TryGetValue(NotNull(key, nameof(key)), out var place);
        value = found ? _slots[place].Value : default;
        return found;
    }

    public bool ContainsKey(TKey key) => _places.ContainsKey(NotNull(key, nameof(key)));

    public bool ContainsValue(TValue value) =>
        DoIteration(value, static (wanted, _, held) => (EqualityComparer<TValue>.Default.Equals(held, wanted) ? CollectionsIterationOp.Break : CollectionsIterationOp.Continue, true), false);

    public bool Remove(TKey key)
    {
        if (!_places.Remove(NotNull(key, nameof(key)), out var place))
            return false;
        _slots.RemoveAt(place);
        generation++;
        return true;
    }

    public void Clear()
    {
        _places.Clear();
        _slots.Clear();
        generation++;
    }

    /// <summary>Calls for every entry. The call may change the map: entries that it removes are passed over, and those behind the current place are visited.</summary>
    public void ForEach(Action<TKey, TValue> func) => ForEach(func, static (func, key, value) => func(key, value));

    /// <summary>As the other, with a value of the caller's that is passed through, so that no closure is needed.</summary>
    public void ForEach<TContext>(TContext ctx, Action<TContext, TKey, TValue> func)
    {
        for (var i = 0; i < _slots.End; i++)
            if (_slots.IsHeld(i))
                func(ctx, _slots[i].Key, _slots[i].Value);
    }

    /// <summary>Calls for every entry until a call breaks off, and gives that call's result. The map may change on the way.</summary>
    public TRet DoIteration<TRet>(Func<TKey, TValue, (CollectionsIterationOp Op, TRet Result)> func, TRet defaultRetval) =>
        DoIteration(func, static (func, key, value) => func(key, value), defaultRetval);

    /// <inheritdoc cref="DoIteration{TRet}(Func{TKey, TValue, ValueTuple{CollectionsIterationOp, TRet}}, TRet)"/>
    public TRet DoIteration<TContext, TRet>(TContext ctx, Func<TContext, TKey, TValue, (CollectionsIterationOp Op, TRet Result)> func, TRet defaultRetval)
    {
        for (var i = 0; i < _slots.End; i++)
            if (_slots.IsHeld(i) && func(ctx, _slots[i].Key, _slots[i].Value) is (CollectionsIterationOp.Break, var result))
                return result;
        return defaultRetval;
    }

    public void CopyTo(KeyValuePair<TKey, TValue>[] array, int index) => Copy(array, index, pair => pair);

    public void CopyKeysTo(TKey[] array, int index) => Copy(array, index, pair => pair.Key);

    public void CopyValuesTo(TValue[] array, int index) => Copy(array, index, pair => pair.Value);

    private void Copy<T>(T[] array, int index, Func<KeyValuePair<TKey, TValue>, T> pick)
    {
        CopyToCheck(array, index);
        for (var i = 0; i < _slots.End; i++)
            if (_slots.IsHeld(i))
                array[index++] = pick(_slots[i]);
    }

    private void CopyToCheck(Array array, int index)
    {
        if (index < 0)
            throw new ArgumentOutOfRangeException(nameof(index), "Argument is out of range.");
        if (index > NotNull(array, nameof(array)).Length)
            throw new ArgumentException("index larger than largest valid index of array");
        if (array.Length - index < Count)
            throw new ArgumentException("Destination array cannot hold the requested elements!");
    }

    private static T NotNull<T>([NotNull] T? argument, string name) => argument ?? throw new ArgumentNullException(name, "Argument cannot be null.");
}
