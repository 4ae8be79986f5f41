using Mirad.Engine;

namespace Mirad;

/// <summary>An alarm, driven either by its owner's frame times (<see cref="TimesUp"/>) or by the game's clock (<see cref="OverTime"/>).</summary>
public class Clocks(float lifeTime, bool ringOnce = false, Action? preDelegate = null, Action? laterDelegate = null)
{
    private readonly bool m_ringOnce = ringOnce;
    private readonly Action? myPreDelegate = preDelegate;
    private readonly Action? myLaterDelegate = laterDelegate;
    private float m_startTime = Clock.Time;
    private float m_elapsedTime;
    private bool m_switch = true;
    private bool m_alarm;

    /// <summary>Seconds until it rings.</summary>
    public float lifeTime { get; } = lifeTime;

    /// <summary>How long it had taken when it rang last.</summary>
    public float lastInterval { get; private set; }

    /// <summary>Adds a frame's time. When it rings, what is over counts for the next time.</summary>
    public bool TimesUp(float deltaTime)
    {
        if (!m_switch) return false;
        m_elapsedTime += deltaTime;
        if (!(m_elapsedTime > lifeTime)) return false;
        var elapsed = m_elapsedTime;
        m_elapsedTime -= MathF.Floor(elapsed / lifeTime) * lifeTime;
        Ring(elapsed);
        return true;
    }

    /// <summary>Starts it, or starts it again.</summary>
    public void SetAlarm()
    {
        m_startTime = Clock.Time;
        m_switch = m_alarm = true;
        m_elapsedTime = 0f;
        myPreDelegate?.Invoke();
    }

    public void StopAlarm() => m_switch = m_alarm = false;

    /// <summary>Stops it as if it had rung.</summary>
    public void SetToEnd()
    {
        StopAlarm();
        myLaterDelegate?.Invoke();
    }

    /// <summary>Whether the time since the start is over. It rings on every call until it is started again.</summary>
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
