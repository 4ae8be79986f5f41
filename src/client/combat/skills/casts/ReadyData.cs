namespace VeRazov;

/// <summary>A skill that is being charged up in stages.</summary>
public sealed class ReadyData
{
    public uint m_skillID;
    public float m_readyTime, m_startTime, m_time, m_totalTime;
    public short m_count;
    public Action<int>? LengthChange;
    private int m_curLength;
    private bool _isReleased;

    /// <summary>The current stage; 0 before the first.</summary>
    public int CurLength
    {
        get => m_curLength;
        set
        {
            if (value != m_curLength) LengthChange?.Invoke(value);
            m_curLength = value;
        }
    }

    /// <summary>Keeps the present stage.</summary>
    public void Stop() => _isReleased = true;

    public void Update(float dt)
    {
        if (_isReleased) return;
        m_readyTime += dt;
        if (m_readyTime > m_startTime && m_time > 0) CurLength = (int)((m_readyTime - m_startTime) / m_time) + 1;
    }
}
