namespace Mirad;

/// <summary>Asks before something large is downloaded.</summary>
public sealed class DownLoadConfirmPanel : UIScene;
