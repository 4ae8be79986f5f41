namespace Mirad;

/// <summary>What a cinematic says and shows over the picture.</summary>
public sealed class CinematicPanel : UIScene
{
    public void ShowSkip() => Unbuilt.Report();
}
