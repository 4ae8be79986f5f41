/*
 * Ties a film to the character given at construction, which stays its Host for good. Apart from
 * Host, the members pass their calls to Unbuilt.Report and keep nothing here.
 */
using VeRazov;

namespace UniCinematic;

/// <summary>A film that belongs to one character.</summary>
public partial class PrivateCinematic(Character host)
{
    public Character Host { get; } = host;
    /// <summary>
    /// Static, so it is called without a Host, unlike the members that serve one film.
    /// </summary>
    public static void UnloadPrivateCinematic() => Unbuilt.Report();
    public bool InitCinematic(string name, CinematicCallFunction? start, CinematicCallFunction? end, bool cameraBindHost) => Unbuilt.Report<bool>();
    public void StartCinematic(int delay, bool skippable) => Unbuilt.Report();
    public void UpdateCinematic() => Unbuilt.Report();
    public bool LoadCinematic(string path) => Unbuilt.Report<bool>();
    public void EndCinematic(bool force) => Unbuilt.Report();
    public bool IsCinematicEnd() => Unbuilt.Report<bool>();
    public void Dispose() => Unbuilt.Report();
}
