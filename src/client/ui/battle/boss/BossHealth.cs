namespace Mirad;

/// <summary>A boss's health in several bars, one under the other. The shown one follows the real one, through as many bars as it takes.</summary>
public sealed class BossHealth
{
    // The distance at which an animated value snaps to its target, and the shares of the distance that it moves in a frame.
    private const float Close = 0.01f, m_slowSpeed = 0.1f, m_middleBarSpeed = 0.05f;

    // In bars.
    private double m_nowTargetValue, _shown;
    private long m_oneFoldHP = 1;

    /// <summary>Whole bars under the shown one.</summary>
    public int m_foldCount => (int)_shown;

    /// <summary>How full the shown bar is, 0 to 1.</summary>
    public float Fill => (float)(_shown - m_foldCount);

    /// <summary>What was lost a moment ago still shows behind the bar.</summary>
    public float Lag { get; private set; }

    public void Set(long health, long max, int folds)
    {
        m_oneFoldHP = Math.Max(max / Math.Max(folds, 1), 1);
        m_nowTargetValue = _shown = InBars(health);
        Lag = 0;
    }

    /// <summary>A loss of less than one bar shows at once, and the lost part fades out behind it. Larger losses and healing are animated.</summary>
    public void SetBossHP(long health)
    {
        var loss = m_nowTargetValue - InBars(health);
        m_nowTargetValue = InBars(health);
        var isSmall = loss is > 0 and < 1;
        Lag = !isSmall ? 0 : (int)m_nowTargetValue == m_foldCount ? Fill : 1;
        if (isSmall) _shown = m_nowTargetValue;
    }

    /// <summary>Each frame.</summary>
    public void MoveNowBar() =>
        _shown = Math.Abs(m_nowTargetValue - _shown) <= Close ? m_nowTargetValue : _shown + (m_nowTargetValue - _shown) * m_slowSpeed;

    /// <summary>Each frame.</summary>
    public void MoveMiddleBar() => Lag = Lag - Fill <= Close ? 0 : Lag + (Fill - Lag) * m_middleBarSpeed;

    private double InBars(long health) => (double)Math.Max(health, 0) / m_oneFoldHP;
}
