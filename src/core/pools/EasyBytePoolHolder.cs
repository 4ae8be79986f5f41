namespace Mirad;

/// <summary>A pool of byte arrays by size. They are returned by length alone, in the order in which they were taken.</summary>
public class EasyBytePoolHolder(bool autoSlim = false, float slimTime = 10f)
{
    private readonly Dictionary<uint, EasyBytePool> m_netMsgPoolDict = [];
    private readonly bool m_autoSlim = autoSlim;
    private readonly float m_slimTime = slimTime;

    /// <summary>An array whose length is the next power of two; null if the limit for that size is reached.</summary>
    public byte[]? GetByteArrayData(uint byteLength) => PoolOf(byteLength).GetByteArrayData();

    /// <summary>Returns the oldest array that was taken for this length.</summary>
    public void GiveBackByteArrayData(uint byteLength) => PoolOf(byteLength).GiveBackByteArrayData();

    public void ReleaseData() => m_netMsgPoolDict.Clear();

    private static uint DataDecision(uint byteLength) => EasyMath.NextPowerOf2(byteLength);

    private EasyBytePool PoolOf(uint byteLength)
    {
        var size = DataDecision(byteLength);
        if (!m_netMsgPoolDict.TryGetValue(size, out var pool))
            m_netMsgPoolDict[size] = pool = new(size, m_autoSlim, m_slimTime);
        return pool;
    }

    public sealed class EasyBytePool
    {
        private const int ms_basePoolSize = 2;
        private const int ms_enlargePoolNum = 5;
        private const int ms_maxPoolSize = 65_535;

        private readonly Queue<byte[]> m_linkedByteMsgs_using = [];
        private readonly Queue<byte[]> m_linkedByteMsgs_free = [];
        private readonly uint m_byteLength;
        private readonly Clocks? m_slimClock;

        public EasyBytePool(uint byteLength, bool autoSlim = false, float slimTime = 10f)
        {
            m_byteLength = byteLength;
            EnlargePool(ms_basePoolSize);
            if (autoSlim)
            {
                m_slimClock = new(slimTime, false, null, SlimPool);
                m_slimClock.SetAlarm();
            }
        }

        public int FreeCount => m_linkedByteMsgs_free.Count;

        public byte[]? GetByteArrayData()
        {
            if (FreeCount == 0) EnlargePool(ms_enlargePoolNum);
            if (!m_linkedByteMsgs_free.TryDequeue(out var data)) return null;
            m_linkedByteMsgs_using.Enqueue(data);
            return data;
        }

        public void GiveBackByteArrayData()
        {
            if (m_linkedByteMsgs_using.TryDequeue(out var data)) m_linkedByteMsgs_free.Enqueue(data);
            if (m_slimClock?.OverTime() == true) m_slimClock.SetAlarm();
        }

        private void EnlargePool(int enlargeSize)
        {
            if (m_linkedByteMsgs_using.Count + FreeCount >= ms_maxPoolSize) return;
            for (var i = 0; i < enlargeSize; i++) m_linkedByteMsgs_free.Enqueue(new byte[m_byteLength]);
        }

        // Frees half of the unused arrays beyond the initial ones while most are unused.
        private void SlimPool()
        {
            if (FreeCount <= 2 * m_linkedByteMsgs_using.Count || FreeCount <= 2 * ms_basePoolSize) return;
            for (var surplus = (FreeCount - ms_basePoolSize) / 2; surplus > 0; surplus--)
                m_linkedByteMsgs_free.Dequeue();
        }
    }
}
