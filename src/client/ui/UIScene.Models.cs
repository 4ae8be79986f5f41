namespace Mirad;

// Models and effects that stand in the panel.
public partial class UIScene
{
    /// <summary>The engine layer that the panel's flat parts are drawn on.</summary>
    public int GetUILayer() => InterfaceLayer;

    private void ReleasePatternObjects() => Unbuilt.Report();

    private void ReleaseAllVFX() => Unbuilt.Report();

    private void ReleaseAllCachedMaterials() => Unbuilt.Report();
}
