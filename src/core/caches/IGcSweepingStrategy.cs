namespace Common;

/// <summary>Decides when a cache looks for entries to drop.</summary>
public interface IGcSweepingStrategy
{
    bool Sweepable();
    bool Sweepable(object? value);
}
