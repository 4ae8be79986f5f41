using Mirad.Engine;

namespace Mirad;

public partial class ContainerUtils
{
    /// <summary>Caches an engine object for one frame.</summary>
    public sealed class CacheDataByFrame<T> where T : EngineObject
    {
        public delegate T? GetDataMethod();

        private readonly GetDataMethod? getMethod;
        private int m_frameCounter = -1;
        private T? m_cacheData;

        public CacheDataByFrame(GetDataMethod? getFunc)
        {
            getMethod = getFunc;
            m_cacheData = getFunc?.Invoke();
        }

        public T? GetCacheData()
        {
            if (m_frameCounter != Clock.Frame)
            {
                m_frameCounter = Clock.Frame;
                if (getMethod is not null) m_cacheData = getMethod();
            }
            return m_cacheData;
        }

        /// <summary>Clears the cache.</summary>
        public void Release() => m_cacheData = null;
    }

    /// <summary>Caches an engine object until the callback says that it is no longer valid.</summary>
    public sealed class CacheDataByCommand<T> where T : EngineObject
    {
        public delegate T? CacheDataByCommandMethod();

        /// <summary>True while the cached object is valid.</summary>
        public delegate bool CacheDataDecision();

        private readonly CacheDataByCommandMethod? m_getMethod;
        private readonly CacheDataDecision? m_decision;
        private bool m_cached;
        private T? m_cacheData;

        public CacheDataByCommand(CacheDataByCommandMethod? getFunc, CacheDataDecision? decisionFunc = null)
        {
            m_getMethod = getFunc;
            m_decision = decisionFunc;
            m_cacheData = getFunc?.Invoke();
        }

        public T? GetCacheData()
        {
            if (m_decision is not null) m_cached = m_decision();
            if (!m_cached)
            {
                m_cached = true;
                if (m_getMethod is not null) m_cacheData = m_getMethod();
            }
            return m_cacheData;
        }

        public void Release() => m_cacheData = null;
    }
}
