using Network.Messages;

namespace Mirad.Sample;

/// <summary>Gold on the ground, for the one who has slain its bearer.</summary>
public sealed record GoldDrop(Player Owner, uint Gold, float X, float Z)
{
    private const uint Item = 1001;

    /// <param name="source">From whom it falls; 0 when it lies there already.</param>
    public DropItem Look(ulong code, ulong source = 0) =>
        new() { m_uid = code, m_playerid = Owner.Code, m_id = Item, m_num = Gold, m_x = X, m_y = Z, m_source_id = source };
}
