using System.Collections;

namespace Common.Collections.Generic;

public partial class Dictionary<TKey, TValue>
{
    public Enumerator GetEnumerator() => new(this);

    /// <summary>A cursor on the first entry.</summary>
    public Iterator Begin()
    {
        var cursor = new Iterator(this, -1);
        cursor.Next();
        return cursor;
    }

    /// <summary>A cursor behind the last entry.</summary>
    public Iterator End() => new(this, _slots.End);

    /// <summary>Fails once the map has changed.</summary>
    public struct Enumerator : IEnumerator<KeyValuePair<TKey, TValue>>, IDictionaryEnumerator
    {
        private const int Finished = -1;

        private readonly int stamp;
        private Dictionary<TKey, TValue>? dictionary;
        private int next;
        private KeyValuePair<TKey, TValue> current;

        internal Enumerator(Dictionary<TKey, TValue> map) => (dictionary, stamp) = (map, map.generation);

        public readonly KeyValuePair<TKey, TValue> Current => current;

        readonly object IEnumerator.Current => Verified;
        readonly DictionaryEntry IDictionaryEnumerator.Entry => new(Verified.Key, Verified.Value);
        readonly object IDictionaryEnumerator.Key => Verified.Key;
        readonly object? IDictionaryEnumerator.Value => Verified.Value;

        public bool MoveNext()
        {
            var slots = Unchanged()._slots;
            while (next != Finished && next < slots.End)
            {
                var place = next++;
                if (!slots.IsHeld(place))
                    continue;
                current = slots[place];
                return true;
            }
            next = Finished;
            return false;
        }

        public void Reset()
        {
            Unchanged();
            next = 0;
        }

        public void Dispose() => dictionary = null;

        internal readonly KeyValuePair<TKey, TValue> Verified
        {
            get
            {
                Unchanged();
                return next > 0 ? current : throw new InvalidOperationException("Current is not valid");
            }
        }

        private readonly Dictionary<TKey, TValue> Unchanged()
        {
            ObjectDisposedException.ThrowIf(dictionary is null, typeof(Enumerator));
            return dictionary.generation == stamp ? dictionary : throw new InvalidOperationException("out of sync");
        }
    }

    /// <summary>
    /// Walks while the map changes: take <see cref="Begin"/>, and while the cursor is true use it and then call <see cref="Next"/>.
    /// Where the entry was removed, key and value are empty.
    /// </summary>
    public struct Iterator : IEquatable<Iterator>
    {
        private readonly Dictionary<TKey, TValue>? _this;
        private int index;

        internal Iterator(Dictionary<TKey, TValue> map, int place) => (_this, index) = (map, place);

        public readonly TKey? Key => Pair.Key;
        public readonly TValue? Value => Pair.Value;

        private readonly KeyValuePair<TKey, TValue> Pair => this ? _this!._slots[index] : default;

        public bool Next()
        {
            if (_this is null)
                return false;
            while (++index < _this._slots.End)
                if (_this._slots.IsHeld(index))
                    return true;
            index = _this._slots.End;
            return false;
        }

        public readonly bool Equals(Iterator other) => index == other.index && _this == other._this;
        public override readonly bool Equals(object? obj) => obj is Iterator other && Equals(other);
        public override readonly int GetHashCode() => index ^ (_this?.GetHashCode() ?? 0);

        public static bool operator ==(Iterator a, Iterator b) => a.Equals(b);
        public static bool operator !=(Iterator a, Iterator b) => !a.Equals(b);
        public static implicit operator bool(Iterator cursor) => cursor._this is { } map && (uint)cursor.index < (uint)map._slots.End;
        public static implicit operator KeyValuePair<TKey, TValue>(Iterator cursor) => cursor.Pair;
    }
}
