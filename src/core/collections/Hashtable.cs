using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Common.Collections;

/// <summary>A hash table of objects. Iterates in the order of the slots. Not thread-safe, see <see cref="Synchronized"/>.</summary>
/// <remarks>Uses open addressing. Slots that an insertion had to skip are marked, so that a search can stop at the first unmarked one.</remarks>
public partial class Hashtable : IDictionary, ICloneable
{
    private const int CHAIN_MARKER = int.MinValue;
    private const int HashMask = int.MaxValue;
    private const float DefaultLoad = 0.75f;

    private float loadFactor;
    private Slot[] table;
    private int threshold;
    private int inUse;
    private int modificationCount;
    private Func<object, int>? hcpRef;
    private IComparer? comparerRef;

    public Hashtable(int capacity = 0, float loadFactor = 1f, IEqualityComparer? equalityComparer = null)
    {
        if (capacity < 0) throw new ArgumentOutOfRangeException(nameof(capacity), "negative capacity");
        if (!(loadFactor is >= 0.1f and <= 1f))
            throw new ArgumentOutOfRangeException(nameof(loadFactor), "load factor");
        this.loadFactor = DefaultLoad * loadFactor;
        EqualityComparer = equalityComparer;
        var size = Math.Max(1, capacity) / this.loadFactor;
        if (size > int.MaxValue) throw new ArgumentException("Size is too big");
        SetTable(new Slot[ToPrime((int)size)]);
    }

    public Hashtable(IEqualityComparer? equalityComparer) : this(1, 1f, equalityComparer) { }

    public Hashtable(int capacity, IEqualityComparer? equalityComparer) : this(capacity, 1f, equalityComparer) { }

    public Hashtable(IDictionary dictionary, IEqualityComparer? equalityComparer) : this(dictionary, 1f, equalityComparer) { }

    public Hashtable(IDictionary dictionary, float loadFactor = 1f, IEqualityComparer? equalityComparer = null)
        : this(Guard.NotNull(dictionary).Count, loadFactor, equalityComparer) => AddAll(dictionary);

    /// <summary>Uses <paramref name="hcp"/> to hash keys, and <paramref name="comparer"/> to compare them.</summary>
    public Hashtable(int capacity, float loadFactor, Func<object, int>? hcp, IComparer? comparer) : this(capacity, loadFactor) =>
        (this.hcp, this.comparer) = (hcp, comparer);

    /// <inheritdoc cref="Hashtable(int, float, Func{object, int}, IComparer)"/>
    public Hashtable(Func<object, int>? hcp, IComparer? comparer) : this(1, 1f, hcp, comparer) { }

    /// <inheritdoc cref="Hashtable(int, float, Func{object, int}, IComparer)"/>
    public Hashtable(IDictionary dictionary, float loadFactor, Func<object, int>? hcp, IComparer? comparer)
        : this(Guard.NotNull(dictionary).Count, loadFactor, hcp, comparer) => AddAll(dictionary);

    /// <inheritdoc cref="Hashtable(int, float, Func{object, int}, IComparer)"/>
    public Hashtable(IDictionary dictionary, Func<object, int>? hcp, IComparer? comparer) : this(dictionary, 1f, hcp, comparer) { }

    private Hashtable(Hashtable source)
    {
        (loadFactor, threshold, inUse) = (source.loadFactor, source.threshold, source.inUse);
        (EqualityComparer, hcp, comparer) = (source.EqualityComparer, source.hcp, source.comparer);
        table = [.. source.table];
    }

    public virtual int Count => inUse;

    public virtual bool IsFixedSize => false;
    public virtual bool IsReadOnly => false;
    public virtual bool IsSynchronized => false;
    public virtual object SyncRoot => this;

    /// <summary>Hashes and compares keys. The other two are only used if it is null.</summary>
    protected IEqualityComparer? EqualityComparer { get; private set; }

    /// <summary>Hashes keys; null for their own hash code.</summary>
    protected Func<object, int>? hcp { get => hcpRef; set => hcpRef = value; }

    /// <summary>Keys are equal if it returns 0; null for their own equality.</summary>
    protected IComparer? comparer { get => comparerRef; set => comparerRef = value; }

    /// <summary>Null if the key doesn't exist.</summary>
    public virtual object? this[object key]
    {
        get
        {
            var slots = table;
            return Find(key, slots) is >= 0 and var place ? slots[place].value : null;
        }
        set => PutImpl(key, value, true);
    }

    public virtual void Add(object key, object? value) => PutImpl(key, value, false);

    public virtual bool Contains(object key) => Find(key, table) >= 0;

    public virtual bool ContainsKey(object key) => Find(key, table) >= 0;

    public virtual bool ContainsValue(object? value)
    {
        foreach (var slot in table)
            if (slot.IsEntry && (value is null ? slot.value is null : value.Equals(slot.value))) return true;
        return false;
    }

    public virtual void Remove(object key)
    {
        var place = Find(key, table);
        if (place < 0) return;
        ref var slot = ref table[place];
        slot.Hash &= CHAIN_MARKER;
        slot.key = slot.IsSkipped ? KeyMarker.Removed : null;
        slot.value = null;
        inUse--;
        modificationCount++;
    }

    public virtual void Clear()
    {
        Array.Clear(table);
        inUse = 0;
        modificationCount++;
    }

    public virtual object Clone() => new Hashtable(this);

    /// <summary>A thread-safe wrapper: writers are locked, readers don't wait.</summary>
    public static Hashtable Synchronized(Hashtable table) => new SyncHashtable(Guard.NotNull(table));

    /// <summary>A prime from a fixed list that is at least <paramref name="x"/>. Beyond the list, the next prime
    /// from <paramref name="x"/> - 1 on.</summary>
    public static int ToPrime(int x)
    {
        foreach (var prime in primeTbl)
            if (prime >= x) return prime;
        for (var candidate = (x & ~1) - 1; candidate < int.MaxValue; candidate += 2)
            if (TestPrime(candidate)) return candidate;
        return x;
    }

    public static bool TestPrime(int n)
    {
        if ((n & 1) == 0) return n == 2;
        for (int divisor = 3, last = (int)Math.Sqrt(n); divisor <= last; divisor += 2)
            if (n % divisor == 0) return false;
        return true;
    }

    protected virtual int GetHash(object key) => EqualityComparer?.GetHashCode(key) ?? hcp?.Invoke(key) ?? key.GetHashCode();

    protected virtual bool KeyEquals(object item, object key)
    {
        if (key == KeyMarker.Removed) return false;
        if (EqualityComparer is not null) return EqualityComparer.Equals(item, key);
        return comparer is null ? item.Equals(key) : comparer.Compare(item, key) == 0;
    }

    private static ReadOnlySpan<int> primeTbl =>
    [
        11, 19, 37, 73, 109, 163, 251, 367, 557, 823, 1237, 1861, 2777, 4177, 6247, 9371, 14057, 21089, 31627, 47431, 71143, 106721, 160073,
        240101, 360163, 540217, 810343, 1215497, 1823231, 2734867, 4102283, 6153409, 9230113, 13845163,
    ];

    private void AddAll(IDictionary dictionary)
    {
        foreach (DictionaryEntry entry in dictionary) PutImpl(entry.Key, entry.Value, false);
    }

    private int Find(object key, Slot[] slots)
    {
        var hash = HashOf(key);
        var probe = new Probe(hash, slots.Length);
        for (var tries = slots.Length; tries > 0; tries--, probe.Next())
        {
            ref var slot = ref slots[probe.Place];
            if (slot.key is not { } held) return -1;
            if (held == key || (slot.Hash & HashMask) == hash && KeyEquals(key, held)) return probe.Place;
            if (!slot.IsSkipped) return -1;
        }
        return -1;
    }

    private void PutImpl(object key, object? value, bool overwrite)
    {
        var hash = HashOf(key);
        if (inUse >= threshold) Rehash();
        var free = -1;
        var probe = new Probe(hash, table.Length);
        for (var tries = table.Length; tries > 0; tries--, probe.Next())
        {
            ref var slot = ref table[probe.Place];
            if (!slot.IsEntry)
            {
                free = free < 0 ? probe.Place : free;
                // No insertion skipped this slot, so the key can't be in a later one.
                if (!slot.IsSkipped || slot.key is null) break;
            }
            else if ((slot.Hash & HashMask) == hash && KeyEquals(key, slot.key!))
            {
                if (!overwrite) throw new ArgumentException($"Key duplication when adding: {key}");
                slot.value = value;
                modificationCount++;
                return;
            }
            else if (free < 0)
                slot.Hash |= CHAIN_MARKER;
        }
        table[free].Fill(key, value, hash);
        inUse++;
        modificationCount++;
    }

    // The new table is completed before it is assigned, because readers of a synchronised table don't wait.
    private void Rehash()
    {
        var slots = new Slot[ToPrime(table.Length * 2 + 1)];
        foreach (var slot in table)
        {
            if (!slot.IsEntry) continue;
            var hash = slot.Hash & HashMask;
            var probe = new Probe(hash, slots.Length);
            for (; slots[probe.Place].key is not null; probe.Next()) slots[probe.Place].Hash |= CHAIN_MARKER;
            slots[probe.Place].Fill(slot.key!, slot.value, hash);
        }
        SetTable(slots);
        modificationCount++;
    }

    [MemberNotNull(nameof(table))]
    private void SetTable(Slot[] slots)
    {
        table = slots;
        AdjustThreshold();
    }

    private void AdjustThreshold() => threshold = Math.Min((int)(table.Length * loadFactor), table.Length - 1);

    private int HashOf(object key) => GetHash(key ?? throw new ArgumentNullException(nameof(key), "null key")) & HashMask;

    private static class KeyMarker
    {
        /// <summary>Marks a slot whose key was removed but which other insertions skipped.</summary>
        public static readonly object Removed = new();
    }

    // Hash and key are stored together, so that a reader never combines those of two tables.
    private struct Slot
    {
        public object? key;
        public object? value;
        public int Hash;

        public readonly bool IsEntry => key is not null && key != KeyMarker.Removed;
        public readonly bool IsSkipped => (Hash & CHAIN_MARKER) != 0;

        // The key is written last, since readers check it first.
        public void Fill(object key, object? value, int hash)
        {
            this.value = value;
            Hash |= hash;
            this.key = key;
        }
    }

    /// <summary>The possible slots for a key, in probing order.</summary>
    private struct Probe(int hash, int size)
    {
        private readonly int _step = ((hash >> 5) + 1) % (size - 1) + 1;

        public int Place { get; private set; } = hash % size;

        public void Next() => Place = (int)(((long)Place + _step) % size);
    }
}
