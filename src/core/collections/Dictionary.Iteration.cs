using System.Collections;

namespace Common.Collections.Generic;

public partial class Dictionary<TKey, TValue>
{
    public Enumerator GetEnumerator() => new(this);

    /// <summary>An iterator at the first entry.</summary>
    public Iterator Begin()
    {
        var cursor = new Iterator(this, -1);
        cursor.Next();
        return cursor;
    }

    /// <summary>An iterator past the last entry.</summary>
    public Iterator End() => new(this, touchedSlots);

    /// <summary>Throws if the dictionary was changed.</summary>
    public struct Enumerator : IEnumerator<KeyValuePair<TKey, TValue>>, IDictionaryEnumerator
    {
        private const int Finished = -1;

        private readonly int stamp;
        private Dictionary<TKey, TValue>? dictionary;
        private int next;
        private KeyValuePair<TKey, TValue> current;

        internal Enumerator(Dictionary<TKey, TValue> map) => (dictionary, stamp) = (map, map.generation);

        public readonly KeyValuePair<TKey, TValue> Current => current;

        readonly object IEnumerator.Current => VerifyCurrent();
        readonly DictionaryEntry IDictionaryEnumerator.Entry => new(CurrentKey, CurrentValue);
        readonly object IDictionaryEnumerator.Key => CurrentKey;
        readonly object? IDictionaryEnumerator.Value => CurrentValue;

        internal readonly TKey CurrentKey => VerifyCurrent().Key;
        internal readonly TValue CurrentValue => VerifyCurrent().Value;

        public bool MoveNext()
        {
            var map = VerifyState();
            while (next != Finished && next < map.touchedSlots)
            {
                var slot = next++;
                if (!map.IsHeld(slot)) continue;
                current = make_pair(map.keySlots[slot], map.valueSlots[slot]);
                return true;
            }
            next = Finished;
            return false;
        }

        public void Reset()
        {
            VerifyState();
            next = 0;
        }

        public void Dispose() => dictionary = null;

        private readonly KeyValuePair<TKey, TValue> VerifyCurrent()
        {
            VerifyState();
            return next > 0 ? current : throw new InvalidOperationException("Current is not valid");
        }

        private readonly Dictionary<TKey, TValue> VerifyState()
        {
            if (dictionary is null)
                throw new ObjectDisposedException(null, "The object was used after being disposed.");
            return dictionary.generation == stamp ? dictionary : throw new InvalidOperationException("out of sync");
        }
    }

    /// <summary>
    /// An iterator that allows changes. Start with <see cref="Begin"/>; while it is true, use it and call <see cref="Next"/>.
    /// Key and value are empty if the entry was removed.
    /// </summary>
    public struct Iterator : IEquatable<Iterator>
    {
        private readonly Dictionary<TKey, TValue>? _this;
        private int index;

        internal Iterator(Dictionary<TKey, TValue> map, int place) => (_this, index) = (map, place);

        public readonly TKey? Key => Pair.Key;
        public readonly TValue? Value => Pair.Value;

        private readonly KeyValuePair<TKey, TValue> Pair => this ? make_pair(_this!.keySlots[index], _this.valueSlots[index]) : default;

        public bool Next()
        {
            if (_this is null) return false;
            while (++index < _this.touchedSlots)
                if (_this.IsHeld(index)) return true;
            index = _this.touchedSlots;
            return false;
        }

        public readonly bool Equals(Iterator other) => index == other.index && _this == other._this;
        public override readonly bool Equals(object? obj) => obj is Iterator other && Equals(other);
        public override readonly int GetHashCode() => index ^ (_this?.GetHashCode() ?? 0);

        public static bool operator ==(Iterator a, Iterator b) => a.Equals(b);
        public static bool operator !=(Iterator a, Iterator b) => !a.Equals(b);
        public static implicit operator bool(Iterator cursor) => cursor._this is { } map && (uint)cursor.index < (uint)map.touchedSlots;
        public static implicit operator KeyValuePair<TKey, TValue>(Iterator cursor) => cursor.Pair;
    }
}
