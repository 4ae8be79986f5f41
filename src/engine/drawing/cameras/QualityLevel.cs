namespace Mirad.Engine;

/// <summary>Graphics quality. A change takes effect in the next frame.</summary>
/// <param name="ParticleShare">The fraction of particles that effects emit, from 0 to 1.</param>
/// <param name="UsesMipmaps">True if textures in the world get mipmaps; without them, distant ones shimmer.</param>
public sealed record QualityLevel(string Name, float ParticleShare, bool UsesMipmaps)
{
    public static IReadOnlyList<QualityLevel> All { get; } = [new("Low", 0.4f, false), new("Medium", 0.7f, true), new("High", 1f, true)];

    public static QualityLevel Current { get; private set; } = All[^1];

    /// <summary>Returns false, and changes nothing, if there is no level of this name.</summary>
    public static bool Select(string name)
    {
        if (All.FirstOrDefault(level => level.Name == name) is not { } chosen) return false;
        Current = chosen;
        return true;
    }

    internal static void Reset() => Current = All[^1];
}
