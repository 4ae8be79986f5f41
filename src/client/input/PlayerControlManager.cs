namespace Mirad;

/// <summary>Turns what the player does on the screen into what its character does.</summary>
public partial class PlayerControlManager : Singleton<PlayerControlManager>;
