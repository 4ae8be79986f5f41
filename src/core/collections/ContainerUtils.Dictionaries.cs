using System.Diagnostics.CodeAnalysis;
using Mirad.Engine;

namespace Mirad;

public partial class ContainerUtils
{
    /// <summary>A dictionary that keeps its keys in the order of insertion.</summary>
    public class DictionaryOptimised_NormalType<TKey, TValue> where TKey : notnull
    {
        private readonly Dictionary<TKey, TValue> m_keyValue = [];
        private readonly List<TKey> m_keys = [];

        /// <summary>A live list, not a copy.</summary>
        public IReadOnlyList<TKey> keys => m_keys;

        public int Count => m_keys.Count;

        public TValue this[TKey key]
        {
            get => m_keyValue[key];
            set => Add(key, value);
        }

        /// <summary>True for a new key; an existing one keeps its position.</summary>
        public bool Add(TKey key, TValue value)
        {
            var isNew = DictionaryAdd(m_keyValue, key, value);
            if (isNew) m_keys.Add(key);
            return isNew;
        }

        public void Remove(TKey key)
        {
            if (m_keyValue.Remove(key)) m_keys.Remove(key);
        }

        public void RemoveAt(int index)
        {
            var key = m_keys[index];
            m_keys.RemoveAt(index);
            m_keyValue.Remove(key);
        }

        public void Remove(Func<TKey, TValue, bool> compare)
        {
            for (var i = 0; i < m_keys.Count;)
            {
                if (compare(m_keys[i], m_keyValue[m_keys[i]]))
                    RemoveAt(i);
                else
                    i++;
            }
        }

        public void Clear()
        {
            m_keyValue.Clear();
            m_keys.Clear();
        }

        public void ForEach(Action<TKey, TValue> action) => ForEachIterator((key, value, _) => action(key, value));

        /// <summary>Keys added by the callback are not visited.</summary>
        public void ForEachIterator(Action<TKey, TValue, int> action)
        {
            var count = m_keys.Count;
            for (var i = 0; i < count; i++) action(m_keys[i], m_keyValue[m_keys[i]], i);
        }

        public bool TryGetKey(int index, [MaybeNullWhen(false)] out TKey key)
        {
            var isThere = index < m_keys.Count;
            key = isThere ? m_keys[index] : default;
            return isThere;
        }

        public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value) => m_keyValue.TryGetValue(key, out value);

        public bool ContainsKey(TKey key) => m_keyValue.ContainsKey(key);

        public bool ContainsValue(TValue value) => m_keyValue.ContainsValue(value);

        /// <summary>Removes all keys whose value is null.</summary>
        public void Trim() => Remove((_, value) => IsDestroyed(value));

        protected virtual bool IsDestroyed(TValue value) => value is null;
    }

    /// <summary>The same for engine objects: a destroyed one counts as null.</summary>
    public sealed class DictionaryOptimised<TKey, TValue> : DictionaryOptimised_NormalType<TKey, TValue>
        where TKey : notnull where TValue : EngineObject?
    {
        protected override bool IsDestroyed(TValue value) => value == null;
    }
}
