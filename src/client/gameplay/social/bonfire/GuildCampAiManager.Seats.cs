using Network;
using Network.Messages;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

// Which player sits on which seat.
public sealed partial class GuildCampAiManager
{
    /// <summary>The codes of the players on a seat; 0 for a free place.</summary>
    public sealed class SitInfo(int sit)
    {
        public readonly int m_sit = sit;
        public ulong m_playerId1, m_playerId2;

        public bool Holds(ulong player) => player != 0 && (player == m_playerId1 || player == m_playerId2);
    }

    /// <summary>The server's value for a player who has stood up.</summary>
    internal const int StoodUp = 1;

    private const float NearSeat = 5;

    private sealed partial class OfMap
    {
        /// <summary>In the order in which they were first used; a seat stays in the list when it is left.</summary>
        public readonly OrderedDictionary<int, SitInfo> Seats = [];
        public readonly Dictionary<int, Transform> Desks = [];
        /// <summary>Players who were told to sit down but haven't done so yet.</summary>
        public readonly List<ulong> Called = [];
        public bool KnowsSeats;
        public (Character Who, int Point, Vector2 Place)? Coming;

        /// <summary>How often the local player has got up without the server having repeated it yet.</summary>
        public int Farewells;
    }

    public SA_Bonfire? GetPlayerBBQState(ulong playerid) => FindPlayer(playerid)?.BBQSate;

    private static Player? FindPlayer(ulong uid) => Scene.FindEntity(uid) as Player;

    public void OnMsg_GS2U_Guild_Camp_StateNotify(GS2U_Guild_Camp_StateNotify msg)
    {
        if (!Scene.IsGuildCampScene) return;
        foreach (var change in msg.m_act ?? [])
        {
            if (change.m_sit != StoodUp) PlaerFindSitAndStartBBQ(change.m_playerId, change.m_point);
            else GetUp(change.m_point, change.m_playerId);
        }
    }

    /// <summary>The local player has got up by itself.</summary>
    internal void AwaitFarewell() => _map.Farewells++;

    private void GetUp(int point, ulong player)
    {
        // It may have sat down again since.
        if (player == Scene.localPlayer?.code && _map.Farewells > 0)
        {
            _map.Farewells--;
            return;
        }
        ClaearPlayerIdByPos(point, player);
        if (GetPlayerBBQState(player) is { } sitting && sitting.CurPoint == point) sitting.Stop();
    }

    /// <summary>Applies the seats that the scripts received, once they have some.</summary>
    public void LoadSetInfo()
    {
        if (_map.KnowsSeats) return;
        using var script = LuaConfigManager.Instance.GetCfg("GuildBonfire");
        using var seats = script?["CampSits"] as LuaTable;
        if (seats == null) return;
        foreach (var point in AutoRobotManager.Instance.placeInfos.Keys)
        {
            using var members = seats[point] as LuaTable;
            if (members == null) continue;
            _map.KnowsSeats = true;
            PlaerFindSitAndStartBBQ(Convert.ToUInt64(members["m_member_id1"]), point);
            PlaerFindSitAndStartBBQ(Convert.ToUInt64(members["m_member_id2"]), point);
        }
    }

    /// <summary>Assigns a player to a seat if it has a free place, and lets both players there sit down.</summary>
    public void PlaerFindSitAndStartBBQ(ulong playerId, int point)
    {
        if (AddPlayerId2Sit(point, playerId) is not { } seat) return;
        Seat(seat.m_playerId1, seat);
        Seat(seat.m_playerId2, seat);
    }

    /// <summary>Seats a character at the end of its walk, if it is close enough to the place.</summary>
    internal void SeatOnArrival(Character who, int point, Vector2 place) => _map.Coming = (who, point, place);

    private void CheckArrival()
    {
        if (_map.Coming is not var (who, point, place) || who.IsMoveState() && !who.IsDead()) return;
        _map.Coming = null;
        NetSender.Instance.SendRequestStopMove(who);
        if (!who.IsDead() && Vector2.Distance(who.position2d, place) <= NearSeat) PlaerFindSitAndStartBBQ(who.code, point);
    }

    /// <summary>Reconnecting has reset the player's state, which ends the meal.</summary>
    public void OnResume()
    {
        if (Scene.localPlayer is { } player && SeatOf(player.code) is { } seat) Seat(player.code, seat);
    }

    public SitInfo? AddPlayerId2Sit(int sit, ulong playerid)
    {
        if (playerid == 0) return null;
        // The server may report the new seat before the old one is free.
        if (SeatOf(playerid) is { } left && left.m_sit != sit) ClaearPlayerIdByPos(left.m_sit, playerid);
        if (!_map.Seats.TryGetValue(sit, out var seat)) _map.Seats[sit] = seat = new(sit);
        if (seat.Holds(playerid)) return seat;
        if (seat.m_playerId1 == 0) seat.m_playerId1 = playerid;
        else if (seat.m_playerId2 == 0) seat.m_playerId2 = playerid;
        return seat;
    }

    public void ClearPlayerId(ulong playerid)
    {
        if (SeatOf(playerid) is { } seat) ClaearPlayerIdByPos(seat.m_sit, playerid);
    }

    /// <summary>The player who stays moves to the first place.</summary>
    public void ClaearPlayerIdByPos(int sitpos, ulong playerid)
    {
        PlayerEnterBBq(playerid);
        if (!_map.Seats.TryGetValue(sitpos, out var seat) || !seat.Holds(playerid)) return;
        if (seat.m_playerId1 == playerid) seat.m_playerId1 = seat.m_playerId2;
        seat.m_playerId2 = 0;
        if (seat.m_playerId1 == 0) CancleBBQ(sitpos);
        else SquardLeaveResetPlayer(sitpos, seat.m_playerId1);
    }

    /// <summary>The player is now alone on the seat.</summary>
    public void SquardLeaveResetPlayer(int sitpos, ulong playerid) => GetPlayerBBQState(playerid)?.ResetData(0, BonfireSeat.FirstPlace, sitpos);

    /// <summary>A player has come into view, who may already have a seat.</summary>
    public void SetBonfireState(Character? character)
    {
        if (character is Player { BBQSate: null } && SeatOf(character.code) is { } seat) Seat(character.code, seat);
    }

    public void PlayerEnterBBq(ulong playerid) => _map.Called.Remove(playerid);

    public void AddDesk(int sit, Transform desk)
    {
        DestroyDesk(sit);
        _map.Desks[sit] = desk;
    }

    public void DestroyDesk(int sit)
    {
        if (_map.Desks.Remove(sit, out var desk)) GameAssetsLoader.Release(desk);
    }

    /// <param name="target">Its partner; 0 for none.</param>
    /// <param name="sitpos">Which of the seat's two places it gets.</param>
    public void FindPlayerStartBBQ(ulong code, ulong target, int point, int sitpos)
    {
        if (FindPlayer(code) is not { } player) return;
        if (!_map.Called.Contains(code)) _map.Called.Add(code);
        player.StartBonfire(target, sitpos, point);
    }

    private void Seat(ulong code, SitInfo seat)
    {
        var (partner, place) = code == seat.m_playerId1 ? (seat.m_playerId2, BonfireSeat.FirstPlace) : (seat.m_playerId1, BonfireSeat.SecondPlace);
        if (GetPlayerBBQState(code) is { } sitting) sitting.ResetData(partner, place, seat.m_sit);
        else FindPlayerStartBBQ(code, partner, seat.m_sit, place);
    }

    // Only an idle player can sit down, so the command is repeated until it works.
    private void CheckAllPlayerBBQ()
    {
        for (var i = _map.Called.Count - 1; i >= 0; i--)
        {
            if (FindPlayer(_map.Called[i]) is { BBQSate: null } player) SetBonfireState(player);
            else _map.Called.RemoveAt(i);
        }
    }

    private SitInfo? SeatOf(ulong player)
    {
        foreach (var seat in _map.Seats.Values)
            if (seat.Holds(player)) return seat;
        return null;
    }
}
