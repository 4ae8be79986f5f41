namespace Common;

/// <summary>Each generation may lie unused for one more minute.</summary>
public sealed class GcGenerationStrategy : IGcGenerationStrategy
{
    public const int MAX_GENERATION_INDEX = 32;
    private const int Minute = 60_000;

    public static GcGenerationStrategy sharedInstance { get; } = new();

    /// <summary>Milliseconds that wrap around: only differences have a meaning.</summary>
    public static int Now => Environment.TickCount;

    public int GetMaxGenerationCount() => MAX_GENERATION_INDEX;
    public bool NextGeneration(int gen, int lived) => gen * Minute < lived;
    public bool Collectable(int gen, int last) => gen * Minute < unchecked(Now - last);
}
