namespace Mirad.HUD;

/// <summary>Names, bars and numbers over heads.</summary>
public sealed class TextFollowPanel : UIScene;
