using Mirad.Engine;

namespace Mirad;

/// <summary>A timer, driven either by frame times (<see cref="TimesUp"/>) or by the game's clock (<see cref="OverTime"/>).</summary>
public class Clocks(float lifeTime, bool ringOnce = false, Action? preDelegate = null, Action? laterDelegate = null)
{
    private readonly bool m_ringOnce = ringOnce;
    private readonly Action? myPreDelegate = preDelegate;
    private readonly Action? myLaterDelegate = laterDelegate;
    private float m_startTime = Clock.Time;
    private float m_elapsedTime;
    private bool m_switch = true;
    private bool m_alarm;

    /// <summary>The interval in seconds.</summary>
    public float lifeTime { get; } = lifeTime;

    /// <summary>The actual duration of the last interval.</summary>
    public float lastInterval { get; private set; }

    /// <summary>Adds a frame's time; true when the interval is over. Excess time counts for the next interval.</summary>
    public bool TimesUp(float deltaTime)
    {
        if (!m_switch) return false;
        m_elapsedTime += deltaTime;
        if (!(m_elapsedTime > lifeTime)) return false;
        var elapsed = m_elapsedTime;
        m_elapsedTime = lifeTime > 0f ? elapsed % lifeTime : 0f;
        Ring(elapsed);
        return true;
    }

    /// <summary>Starts or restarts the timer.</summary>
    public void SetAlarm()
    {
        m_startTime = Clock.Time;
        m_switch = m_alarm = true;
        m_elapsedTime = 0f;
        myPreDelegate?.Invoke();
    }

    public void StopAlarm() => m_switch = m_alarm = false;

    /// <summary>Ends the interval now.</summary>
    public void SetToEnd()
    {
        StopAlarm();
        myLaterDelegate?.Invoke();
    }

    /// <summary>True if the interval has passed since the start; it stays true until the timer is restarted.</summary>
    public bool OverTime()
    {
        var elapsed = Clock.Time - m_startTime;
        if (!m_alarm || !m_switch || !(elapsed > lifeTime)) return false;
        Ring(elapsed);
        return true;
    }

    public void ReCount(float setTime = 0f) => m_elapsedTime = setTime;

    private void Ring(float elapsed)
    {
        lastInterval = elapsed;
        m_switch = !m_ringOnce;
        myLaterDelegate?.Invoke();
    }
}
