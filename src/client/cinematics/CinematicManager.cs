using Mirad;

namespace UniCinematic;

/// <summary>Plays the films of the game.</summary>
public sealed class CinematicManager : Singleton<CinematicManager>
{
    public override void Initialize() => Unbuilt.Report();
}
