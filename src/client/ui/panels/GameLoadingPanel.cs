namespace Mirad;

/// <summary>The picture with a bar that covers the screen while a map loads.</summary>
public sealed class GameLoadingPanel : UIScene
{
    /// <summary>A map load is using the screen, and nobody else may end it.</summary>
    [NotData] public bool IsGameLoadingEnable { get; set; }

    public override bool CanHide() => false;

    public void StartLoading() => Unbuilt.Report();

    /// <summary>0 to 1.</summary>
    public void SetLoadingProgress(float progress) => Unbuilt.Report();

    public void SetLoadingProgressInfo(string text) => Unbuilt.Report();

    public float GetLoadingProgress() => Unbuilt.Report<float>();

    public void EndLoading() => Unbuilt.Report();
}
