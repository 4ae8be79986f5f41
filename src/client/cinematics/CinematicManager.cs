/*
 * Offers one shared entry point for loading, starting, advancing and ending films. It holds no
 * state of its own: each member passes its call to Unbuilt.Report, and those with a result return
 * what that call gives.
 */
using Mirad;

namespace UniCinematic;

/// <summary>Plays the films of the game.</summary>
public sealed class CinematicManager : Singleton<CinematicManager>
{
    public override void Initialize() => Unbuilt.Report();
    public bool IsCinematicEnd(string? name = null) => Unbuilt.Report<bool>();
    public void EndCinematic(bool force) => Unbuilt.Report();
    public void Dispose() => Unbuilt.Report();
    public bool IsLooping => Unbuilt.Report<bool>();
    public void LoadCinematic(string path) => Unbuilt.Report();
    /// <summary>
    /// Takes one callback for the start and one for the end, and answers with a bool that the
    /// caller can check before StartCinematic.
    /// </summary>
    public bool InitCinematic(string name, CinematicCallFunction start, CinematicCallFunction end) => Unbuilt.Report<bool>();
    public void StartCinematic(int delayFrames, bool skippable) => Unbuilt.Report();
    public void Update(float dt) => Unbuilt.Report();
}
