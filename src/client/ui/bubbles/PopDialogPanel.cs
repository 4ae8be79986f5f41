namespace Mirad;

/// <summary>Speech bubbles over characters.</summary>
public sealed class PopDialogPanel : UIScene;
