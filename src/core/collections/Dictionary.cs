using System.Diagnostics.CodeAnalysis;

namespace Common.Collections.Generic;

/// <summary>
/// A hash map that can be changed while it is iterated with ForEach, DoIteration or <see cref="Begin"/>, but not while it is
/// enumerated.
/// </summary>
/// <remarks>Iterates in the order of insertion, except that a new entry takes the place of the one removed last.</remarks>
public partial class Dictionary<TKey, TValue> where TKey : notnull
{
    private const int INITIAL_SIZE = 10;
    private const float DEFAULT_LOAD_FACTOR = 0.9f;

    private int count;
    private int generation;
    private IEqualityComparer<TKey> hcp;

    public Dictionary() : this(INITIAL_SIZE, null) { }

    public Dictionary(int capacity) : this(capacity, null) { }

    public Dictionary(IEqualityComparer<TKey>? comparer) : this(INITIAL_SIZE, comparer) { }

    public Dictionary(int capacity, IEqualityComparer<TKey>? comparer)
    {
        hcp = comparer ?? EqualityComparer<TKey>.Default;
        Init(capacity);
    }

    public Dictionary(IDictionary<TKey, TValue> dictionary, IEqualityComparer<TKey>? comparer = null)
        : this(Guard.NotNull(dictionary).Count, comparer)
    {
        foreach (var (key, value) in dictionary)
            Add(key, value);
    }

    public int Count => count;

    public IEqualityComparer<TKey> Comparer => hcp;

    public TValue this[TKey key]
    {
        get => TryGetValue(key, out var value) ? value : throw new KeyNotFoundException("The given key was not present in the dictionary.");
        set
        {
            var hash = HashOf(key);
            var slot = Find(key, hash, out var previous);
            if (slot == NO_SLOT)
            {
                Insert(key, value, hash);
                return;
            }
            // A written entry is likely to be read soon, so it moves to the head of its bucket's chain.
            Unlink(slot, previous);
            LinkAsHead(slot, hash);
            valueSlots[slot] = value;
            generation++;
        }
    }

    public void Add(TKey key, TValue value)
    {
        var hash = HashOf(key);
        if (Find(key, hash, out _) != NO_SLOT)
            throw new ArgumentException("An element with the same key already exists in the dictionary.");
        Insert(key, value, hash);
    }

    public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value)
    {
        var slot = Find(key, HashOf(key), out _);
        value = slot != NO_SLOT ? valueSlots[slot] : default;
        return slot != NO_SLOT;
    }

    public bool ContainsKey(TKey key) => Find(key, HashOf(key), out _) != NO_SLOT;

    public bool ContainsValue(TValue value)
    {
        for (var slot = 0; slot < touchedSlots; slot++)
            if (IsHeld(slot) && EqualityComparer<TValue>.Default.Equals(valueSlots[slot], value)) return true;
        return false;
    }

    public bool Remove(TKey key)
    {
        var slot = Find(key, HashOf(key), out var previous);
        if (slot == NO_SLOT) return false;
        Unlink(slot, previous);
        linkSlots[slot] = new Link { Next = emptySlot };
        (keySlots[slot], valueSlots[slot]) = (default!, default!);
        emptySlot = slot;
        count--;
        generation++;
        return true;
    }

    /// <summary>Keeps the capacity.</summary>
    public void Clear()
    {
        Array.Clear(table);
        Array.Clear(linkSlots);
        Array.Clear(keySlots);
        Array.Clear(valueSlots);
        (count, touchedSlots, emptySlot) = (0, 0, NO_SLOT);
        generation++;
    }

    /// <summary>Calls the function for every entry. It may change the dictionary: removed entries are skipped, and entries added after the current
    /// position are visited.</summary>
    public void ForEach(Action<TKey, TValue> func) => ForEach(func, static (func, key, value) => func(key, value));

    /// <summary>The same with a context argument, which avoids a closure.</summary>
    public void ForEach<TContext>(TContext ctx, Action<TContext, TKey, TValue> func)
    {
        for (var i = 0; i < touchedSlots; i++)
            if (IsHeld(i)) func(ctx, keySlots[i], valueSlots[i]);
    }

    /// <summary>Calls the function for every entry until it returns Break, and returns its result. It may change the dictionary.</summary>
    public TRet DoIteration<TRet>(Func<TKey, TValue, (CollectionsIterationOp Op, TRet Result)> func, TRet defaultRetval) =>
        DoIteration(func, static (func, key, value) => func(key, value), defaultRetval);

    /// <inheritdoc cref="DoIteration{TRet}(Func{TKey, TValue, ValueTuple{CollectionsIterationOp, TRet}}, TRet)"/>
    public TRet DoIteration<TContext, TRet>(TContext ctx, Func<TContext, TKey, TValue, (CollectionsIterationOp Op, TRet Result)> func,
        TRet defaultRetval)
    {
        for (var i = 0; i < touchedSlots; i++)
            if (IsHeld(i) && func(ctx, keySlots[i], valueSlots[i]) is (CollectionsIterationOp.Break, var result))
                return result;
        return defaultRetval;
    }
}

/// <summary>Returned by a callback to continue or stop an iteration.</summary>
public enum CollectionsIterationOp { Continue, Break }
