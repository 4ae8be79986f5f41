/*
 * Keeps a current value and a destination that callers set independently; only Update moves one
 * towards the other, and the speed is 0 until SetSpeed is called.
 */
namespace MathEx;

/// <summary>Moves a value towards its target at constant speed.</summary>
public sealed class Interpolator_Linear
{
    private float m_dest;
    private float m_cur;
    private float m_speed;

    public void SetDest(float value) => m_dest = value;
    public void SetCur(float value) => m_cur = value;
    public void Set(float value) => m_dest = m_cur = value;
    public float Get() => m_cur;
    public float GetDest() => m_dest;
    public float GetSpeed() => m_speed;

    /// <summary>Units per second; the sign is ignored.</summary>
    public void SetSpeed(float speed) => m_speed = MathF.Abs(speed);

    public bool IsRunning() => m_dest != m_cur;

    public void Update(float dt)
    {
        if (!IsRunning()) return;
        var next = m_cur + (m_dest > m_cur ? m_speed : -m_speed) * dt;
        // The product stays positive only short of the target; from 9 to 10 with a step of 2 it is
        // -1 * 1, so the value lands on 10.
        m_cur = (m_cur - m_dest) * (next - m_dest) > 0f ? next : m_dest;
    }
}
