namespace Mirad;

/// <summary>The progress of the start-up.</summary>
public sealed class UpdatingPanel : UIScene;
