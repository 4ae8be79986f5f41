namespace Mirad;

/// <summary>Effects that belong to the interface.</summary>
public partial class UIVFXManager : Singleton<UIVFXManager>
{
    public void PlayPathFindingVFX() => Unbuilt.Report();
    public void StopPathFindingVFX() => Unbuilt.Report();
}
