namespace Mirad;

/// <summary>Who knows the player: the game's own login server, or a publisher's service.</summary>
public enum LOGIN_TYPE
{
    NORMAL = 1,
    SDK = 2,
}
