/*
 * SetInitial stores both ends and restarts the clock, each Update advances it and recomputes the
 * value that Get returns, and updates do nothing once the end is reached.
 */
using Mirad.Maths;

namespace MathEx;

/// <summary>Interpolates between two values in a given time.</summary>
public sealed class Interpolator_SimpleLinear
{
    private float m_from;
    private float m_to;
    private float m_cur;
    private float m_time;
    private float m_speedTimeSec = 1f;
    private float m_scale;

    public void SetInitial(float from, float to, float speedTimeSec)
    {
        (m_from, m_to, m_cur) = (from, to, from);
        m_speedTimeSec = speedTimeSec;
        m_time = from == to ? 1f : 0f;
        // Drops any earlier scale, so SetScale has to be called after SetInitial.
        m_scale = 1f;
    }

    public float Get() => m_cur;

    /// <summary>Multiplies the duration.</summary>
    public void SetScale(float scale) => m_scale = scale;

    public void Update(float dt)
    {
        if (m_from == m_to || m_cur == m_to) return;
        if (m_time < 1f && m_speedTimeSec > 0f)
        {
            m_time += dt / (m_speedTimeSec * m_scale);
            m_cur = Numbers.Lerp(m_from, m_to, m_time);
        }
        else
        {
            // Ends exactly on the target once time is up, or on the first update if the duration
            // is not positive.
            m_cur = m_to;
        }
    }
}
