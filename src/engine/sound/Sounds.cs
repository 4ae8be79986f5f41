namespace Mirad.Engine;

/// <summary>Mixes what all sources play.</summary>
public static class Sounds
{
    /// <summary>Moves all sounds on. The frame calls it once.</summary>
    public static void Frame() => Unbuilt.Report();
}
