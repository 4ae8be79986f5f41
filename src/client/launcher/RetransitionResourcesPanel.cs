namespace Mirad;

/// <summary>The button that repairs damaged game files.</summary>
public sealed class RetransitionResourcesPanel : UIScene
{
    public void EnableRefreshResources(bool enable) => Unbuilt.Report();

    public void ShowFixAssetsMessage() => Unbuilt.Report();
}
