namespace Mirad;

/// <summary>A boss's health in several bars, one under the other. The shown one follows the real one, through as many bars as it takes.</summary>
public sealed class BossHealth
{
    private const float Close = 0.01f, Slow = 0.1f, LagSpeed = 0.05f;

    private double _whole, _shown;

    /// <summary>Health in one bar.</summary>
    public long OneFold { get; private set; } = 1;

    /// <summary>Whole bars under the shown one.</summary>
    public int Folds => (int)Math.Floor(_shown);

    /// <summary>How full the shown bar is, 0 to 1.</summary>
    public float Fill => (float)(_shown - Folds);

    /// <summary>What was lost a moment ago still shows behind the bar.</summary>
    public float Lag { get; private set; }

    public void Set(long health, long max, int folds)
    {
        OneFold = Math.Max(max / Math.Max(folds, 1), 1);
        _whole = _shown = Place(health);
        Lag = Fill;
    }

    public void Change(long health)
    {
        var before = _whole;
        _whole = Place(health);
        // A small loss shows at once, and what was lost runs out behind it. Larger ones run through the bars.
        if (_whole > before || before - _whole >= 1 || (int)_whole != Folds) return;
        Lag = MathF.Max(Lag, Fill);
        _shown = _whole;
    }

    /// <summary>Each frame.</summary>
    public void Move()
    {
        var folds = Folds;
        _shown = Math.Abs(_whole - _shown) <= Close ? _whole : _shown + (_whole - _shown) * Slow;
        if (Folds != folds) Lag = Fill;
        Lag = MathF.Max(Lag + (Fill - Lag) * LagSpeed, Fill);
    }

    // A boss in full health shows its last bar full, not an empty one above it.
    private double Place(long health) => health <= 0 ? 0 : health % OneFold == 0 ? (double)health / OneFold - 1e-9 : (double)health / OneFold;
}
