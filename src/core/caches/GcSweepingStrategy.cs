namespace Common;

/// <summary>Limits how often a cache is swept.</summary>
public class GcSweepingStrategy(int intervalMS) : IGcSweepingStrategy
{
    public const int DefaultInterval = 8000;

    private readonly int _interval = intervalMS < 1 ? DefaultInterval : intervalMS;
    private int _past = GcGenerationStrategy.Now;

    public virtual bool Sweepable(object? value) => true;

    public virtual bool Sweepable()
    {
        var now = GcGenerationStrategy.Now;
        if (unchecked(now - _past) <= _interval) return false;
        _past = now;
        return true;
    }
}
