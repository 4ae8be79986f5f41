namespace Mirad;

/// <summary>The stick that the player walks with.</summary>
public sealed class ControlPadInput : UIScene;
