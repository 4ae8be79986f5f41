namespace Mirad;

/// <summary>Hints about where to go and what to fight next.</summary>
public sealed class SceneTipPanel : UIScene
{
    public RectTransform? directionTip => Unbuilt.Report<RectTransform?>();

    public RectTransform? battleTip => Unbuilt.Report<RectTransform?>();

    public RectTransform? gameplayEndTip => Unbuilt.Report<RectTransform?>();

    public void Init() => Unbuilt.Report();

    /// <summary>A tip node that nobody uses; null when all are taken.</summary>
    public RectTransform? GetFreeTipNode() => Unbuilt.Report<RectTransform?>();
}
