using ZuzOzidi;

namespace Mirad;

public partial class GameSceneManager
{
    public readonly record struct RemoveEntity(ulong entityCode);

    /// <summary>Objects that leave the scene with the next frame.</summary>
    public sealed class PostRemoveCache
    {
        readonly List<RemoveEntity> m_toRemoveEntitys = [];

        /// <summary>Removes one. Without it they wait.</summary>
        public Action<RemoveEntity>? handler;

        public int Count => m_toRemoveEntitys.Count;

        public void EnCache(ulong code)
        {
            if (!m_toRemoveEntitys.Contains(new(code))) m_toRemoveEntitys.Add(new(code));
        }

        public void EnCache(Entity? entity)
        {
            if (entity != null) EnCache(entity.code);
        }

        /// <summary>Removes an object at once when it was about to leave; false when it was not.</summary>
        public bool Remove(ulong code)
        {
            if (!m_toRemoveEntitys.Remove(new(code))) return false;
            handler?.Invoke(new(code));
            return true;
        }

        public void Remove(List<ulong>? codeList)
        {
            foreach (ulong code in codeList ?? []) Remove(code);
        }

        /// <summary>Hands over who was about to leave, or only forgets them.</summary>
        public void ClearAll(Action<RemoveEntity>? handler = null)
        {
            if (handler != null) Empty(handler);
            m_toRemoveEntitys.Clear();
        }

        public void Tick()
        {
            if (handler != null) Empty(handler);
        }

        // One who leaves may take others along.
        void Empty(Action<RemoveEntity> remove)
        {
            while (m_toRemoveEntitys is [var first, ..])
            {
                m_toRemoveEntitys.RemoveAt(0);
                remove(first);
            }
        }
    }
}
