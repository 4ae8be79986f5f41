using Mirad.Maths;

namespace MathEx;

/// <summary>Interpolates between two rotations in a given time.</summary>
public sealed class Interpolator_Quaternion
{
    private const float SameRotation = 1f - 1e-6f;

    private Quaternion m_from = Quaternion.Identity;
    private Quaternion m_to = Quaternion.Identity;
    private Quaternion m_cur = Quaternion.Identity;
    private float m_time;
    private float m_speedTimeSec = 1f;
    private float m_scale;

    public void SetInitial(Quaternion from, Quaternion to, float speedTimeSec)
    {
        (m_from, m_to, m_cur) = (from, to, from);
        m_speedTimeSec = speedTimeSec;
        m_time = Same(from, to) ? 1f : 0f;
        m_scale = 1f;
    }

    public Quaternion Get() => m_cur;

    /// <summary>Multiplies the duration.</summary>
    public void SetScale(float scale) => m_scale = scale;

    public void Update(float dt)
    {
        if (Same(m_from, m_to) || Same(m_cur, m_to)) return;
        if (m_time < 1f && m_speedTimeSec > 0f)
        {
            m_time += dt / (m_speedTimeSec * m_scale);
            m_cur = Quaternion.Lerp(m_from, m_to, m_time);
        }
        else
        {
            m_cur = m_to;
        }
    }

    // q and -q are the same rotation, but interpolating between them would make a full turn.
    private static bool Same(Quaternion a, Quaternion b) => Quaternion.Dot(a, b) > SameRotation;
}
