/*
 * Changes players' mounts and wings, tells their map, and makes up the figures that aren't real
 * players. Mount changes go through SetRiding, which the fighting code also calls to dismount a
 * player who falls or uses certain skills. The choice of wings is kept in the hero and sent by
 * Outfit as indexed properties. Townsman derives each figure from its position in the name list,
 * so nothing is stored for them.
 */
using Network.Messages;

namespace Mirad.Sample;

/// <summary>Mounts and wings, the townsfolk that wear them, and the statue of the top player.</summary>
public sealed partial class GameServer
{
    // Property indices of a player's look, and the type code of a 32-bit unsigned value.
    private const byte MountIndex = 31, WingsIndex = 37, NumberType = 9;
    private const uint FirstTownsman = 900_000;

    private static readonly string[] Townsfolk = ["Maud", "Osric", "Pell", "Runa", "Sorrel", "Tobin", "Una"];

    private void RegisterOutfit()
    {
        _requests.On<U2GS_MountChangeStatus>((client, request) =>
        {
            if (client.Player is { IsDead: false } player) SetRiding(player, request.m_mountStatus != 0);
        });
        _requests.On<U2GS_WingNewEquipOP>((client, request) =>
        {
            if (client.Player is not { } player) return;
            // Any other ID takes the wings off.
            player.Hero.WearsWings = request.m_wing_id == Player.Wings;
            player.Map.Send(Outfit(player));
        });
        _requests.On<U2GS_BasePlayerList>((client, request) =>
            client.Peer.Send(new GS2U_BasePlayerList { m_info_list = [.. Townsfolk.Take(request.m_maxCount).Select(Townsman)] }));
    }

    private GS2U_BattleTopModelInfo Champion() =>
        new() { m_topPlayers = [new() { m_rank = 1, m_name = "Aldric the First", m_career = (ushort)_plan.Careers[0].Id }] };

    private static void SetRiding(Player player, bool rides)
    {
        // Without a change nothing is sent, so callers needn't check first whether the player
        // rides.
        if (player.Rides == rides) return;
        player.Rides = rides;
        player.Map.Send(new GS2U_MountChangeStatus { m_playerID = player.Code, m_mountStatus = (byte)(rides ? 1 : 0), m_move_speed = player.Pace });
    }

    private static GS2U_LookInfoPlayer_update Outfit(Player player) => new()
    {
        m_id = player.Code, m_value_list = [Property(MountIndex, Player.Mount), Property(WingsIndex, player.WornWings)],
    };

    /// <summary>
    /// The bytes are in the machine's own order, little-endian on common processors: 300 becomes
    /// 44, 1, 0, 0.
    /// </summary>
    private static index_value Property(byte index, uint number) =>
        new() { m_index = index, m_value = new() { m_type = NumberType, m_value = BitConverter.GetBytes(number) } };

    /// <summary>
    /// The position decides the look: 1 and 5 (Osric, Tobin) wear wings, 2 and 6 (Pell, Una) ride,
    /// and the rest do neither.
    /// </summary>
    private LookBasePlayerInfo Townsman(string name, int number) => new()
    {
        m_id = Codes.Player(FirstTownsman + (uint)number), m_name = name, m_career = _plan.Careers[0].Id, m_level = 1,
        m_move_speed = Player.Speed / 2,
        m_mountDataID = number % 4 == 2 ? Player.Mount : 0, m_wingCfgID = number % 4 == 1 ? Player.Wings : 0,
    };
}
