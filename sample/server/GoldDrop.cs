using Network.Messages;

namespace Mirad.Sample;

/// <summary>
/// Gold on the ground, which only the player who killed the monster can pick up. Others aren't told of it, or the game would warn them whenever
/// they stand on it.
/// </summary>
public sealed record GoldDrop(Player Owner, uint Gold, float X, float Z)
{
    private const uint Item = 1001;

    /// <param name="source">The monster that drops it; 0 if it was dropped earlier.</param>
    public DropItem Look(ulong code, ulong source = 0) =>
        new() { m_uid = code, m_playerid = Owner.Code, m_id = Item, m_num = Gold, m_x = X, m_y = Z, m_source_id = source };
}
