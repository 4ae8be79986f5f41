namespace Common;

/// <summary>Decides when a cache is swept.</summary>
public interface IGcSweepingStrategy
{
    bool Sweepable();
    bool Sweepable(object? value);
}
