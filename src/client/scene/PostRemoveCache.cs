using ZuzOzidi;

namespace Mirad;

public partial class GameSceneManager
{
    public readonly record struct RemoveEntity(ulong entityCode);

    /// <summary>Objects that are removed from the scene in the next frame.</summary>
    public sealed class PostRemoveCache
    {
        private readonly List<RemoveEntity> m_toRemoveEntitys = [];

        /// <summary>Removes one object. While it is null, the objects stay queued.</summary>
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

        /// <summary>Removes a queued object immediately; false when it isn't queued.</summary>
        public bool Remove(ulong code)
        {
            if (!m_toRemoveEntitys.Remove(new(code))) return false;
            handler?.Invoke(new(code));
            return true;
        }

        public void Remove(List<ulong>? codeList)
        {
            foreach (var code in codeList ?? []) Remove(code);
        }

        /// <summary>Passes the queued objects to the handler, or just clears them.</summary>
        public void ClearAll(Action<RemoveEntity>? handler = null)
        {
            if (handler != null) Empty(handler);
            m_toRemoveEntitys.Clear();
        }

        public void Tick()
        {
            if (handler != null) Empty(handler);
        }

        // Removing one object may remove others from the list.
        private void Empty(Action<RemoveEntity> remove)
        {
            while (m_toRemoveEntitys is [var first, ..])
            {
                m_toRemoveEntitys.RemoveAt(0);
                remove(first);
            }
        }
    }
}
