namespace Mirad.Engine;

/// <summary>How much the picture may cost. A choice takes effect in the next frame.</summary>
/// <param name="ParticleShare">How many of its particles an effect shows, from 0 to 1.</param>
/// <param name="SmoothsDistance">Whether textures in the world get smaller copies, without which they shimmer far away.</param>
public sealed record QualityLevel(string Name, float ParticleShare, bool SmoothsDistance)
{
    public static IReadOnlyList<QualityLevel> All { get; } = [new("Low", 0.4f, false), new("Medium", 0.7f, true), new("High", 1f, true)];

    public static QualityLevel Current { get; private set; } = All[^1];

    /// <summary>False, and nothing changes, when no level has this name.</summary>
    public static bool Select(string name)
    {
        if (All.FirstOrDefault(level => level.Name == name) is not { } chosen) return false;
        Current = chosen;
        return true;
    }

    internal static void Forget() => Current = All[^1];
}
