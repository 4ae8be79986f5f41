namespace Mirad;

/// <summary>A boss's health in several stacked bars. The displayed value follows the real one smoothly, across several bars if necessary.</summary>
public sealed class BossHealth
{
    // The distance at which an animated value snaps to its target, and the fractions of the distance that it moves per frame.
    private const float Close = 0.01f, m_slowSpeed = 0.1f, m_middleBarSpeed = 0.05f;

    // In bars.
    private double m_nowTargetValue, _shown;
    private long m_oneFoldHP = 1;

    /// <summary>The number of full bars below the visible one.</summary>
    public int m_foldCount => (int)_shown;

    /// <summary>The fill of the visible bar, from 0 to 1.</summary>
    public float Fill => (float)(_shown - m_foldCount);

    /// <summary>The recently lost part, which is still visible behind the bar.</summary>
    public float Lag { get; private set; }

    public void Set(long health, long max, int folds)
    {
        m_oneFoldHP = Math.Max(max / Math.Max(folds, 1), 1);
        m_nowTargetValue = _shown = InBars(health);
        Lag = 0;
    }

    /// <summary>A loss of less than one bar is shown immediately, and the lost part fades out. Larger losses and healing are animated.</summary>
    public void SetBossHP(long health)
    {
        var loss = m_nowTargetValue - InBars(health);
        m_nowTargetValue = InBars(health);
        var isSmall = loss is > 0 and < 1;
        Lag = !isSmall ? 0 : (int)m_nowTargetValue == m_foldCount ? Fill : 1;
        if (isSmall) _shown = m_nowTargetValue;
    }

    /// <summary>Called every frame.</summary>
    public void MoveNowBar() =>
        _shown = Math.Abs(m_nowTargetValue - _shown) <= Close ? m_nowTargetValue : _shown + (m_nowTargetValue - _shown) * m_slowSpeed;

    /// <summary>Called every frame.</summary>
    public void MoveMiddleBar() => Lag = Lag - Fill <= Close ? 0 : Lag + (Fill - Lag) * m_middleBarSpeed;

    private double InBars(long health) => (double)Math.Max(health, 0) / m_oneFoldHP;
}
