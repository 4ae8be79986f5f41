namespace Mirad;

public partial class GameSceneManager
{
    /// <summary>Objects that leave the scene with the next frame.</summary>
    public sealed class PostRemoveCache(Action<ulong> remove)
    {
        readonly List<ulong> m_toRemoveEntitys = [];

        public int Count => m_toRemoveEntitys.Count;

        public void EnCache(ulong code)
        {
            if (!m_toRemoveEntitys.Contains(code)) m_toRemoveEntitys.Add(code);
        }

        /// <summary>Removes an object at once when it was about to leave; false when it was not.</summary>
        public bool Remove(ulong code)
        {
            if (!m_toRemoveEntitys.Remove(code)) return false;
            remove(code);
            return true;
        }

        /// <summary>Forgets who was about to leave.</summary>
        public void ClearAll() => m_toRemoveEntitys.Clear();

        public void Tick()
        {
            while (m_toRemoveEntitys.Count > 0)
            {
                ulong code = m_toRemoveEntitys[0];
                m_toRemoveEntitys.RemoveAt(0);
                remove(code);
            }
        }
    }
}
