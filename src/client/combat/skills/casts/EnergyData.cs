namespace VeRazov;

/// <summary>The charges of a skill with several uses. They refill one after another.</summary>
public sealed class EnergyData
{
    public uint m_skillID;
    /// <summary>Progress towards the next use, and its total time, in seconds.</summary>
    public float m_time, m_totalTime;
    public int m_count, m_maxCount;

    public void Update(float dt)
    {
        if (m_count == m_maxCount) return;
        m_time += dt;
        if (m_time < m_totalTime) return;
        m_count = Math.Min(m_count + 1, m_maxCount);
        m_time = 0;
    }
}
