namespace Mirad;

/// <summary>The service that authenticates the player: the game's own login server, or a publisher's.</summary>
public enum LOGIN_TYPE
{
    NORMAL = 1,
    SDK = 2,
}
