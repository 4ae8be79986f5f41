namespace Common;

/// <summary>Allows one more minute without use for each generation.</summary>
public sealed class GcGenerationStrategy : IGcGenerationStrategy
{
    public const int MAX_GENERATION_INDEX = 32;
    private const int Minute = 60_000;

    public static GcGenerationStrategy sharedInstance { get; } = new();

    /// <summary>In milliseconds. Wraps around, so only use differences.</summary>
    public static int Now => Environment.TickCount;

    public int GetMaxGenerationCount() => MAX_GENERATION_INDEX;
    public bool NextGeneration(int gen, int lived) => gen * Minute < lived;
    public bool Collectable(int gen, int last) => gen * Minute < unchecked(Now - last);
}
