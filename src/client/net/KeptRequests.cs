using Mirad;
using Network.Messages;

namespace Network;

/// <summary>
/// The requests of a login that must not be lost: the result of a fight, and the way into a map, which is also the way out of the last one.
/// A connection can be silent for half a minute before it counts as lost. So each request is kept until the server has answered it, with
/// yes or no, and is sent again when the player has logged in again. What the client reports of its triggers and tasks may have no answer: the next
/// heartbeat's tells that it has arrived.
/// </summary>
public sealed class KeptRequests
{
    // Some refusals are messages of their own. And whoever asked for a map minutes ago doesn't expect to be taken there any more.
    private const float WaySeconds = 120;

    // Only the latest request of each kind counts. They are repeated in this order, since a fight must be settled before its map is left.
    private enum Kind { FightData, FightResult, Arrival, Way, None }

    private readonly (ushort Id, byte[]? Frame)[] _requests = new (ushort, byte[]?)[(int)Kind.None];
    private DateTime _wayAskedAt;
    private PendingAnswer _way;

    // Some triggers fire only once, and call the next monsters. Each report knows how many heartbeats were sent before it.
    private readonly List<(ushort Id, byte[] Frame, int Beat)> _reports = [];
    private int _beatsSent, _beatsAnswered;

    public static bool IsKept(ushort id) => IsReport(id) || KindOf(id) != Kind.None;

    private static bool IsReport(ushort id) => id is U2GS_MoveTrigger.ID or U2GS_TaskProgressUpdate.ID;

    /// <summary>True if the player asks for the same map again because the answer takes a while. It would be entered twice.</summary>
    public bool IsAsked(ushort id, ReadOnlySpan<byte> frame) =>
        // Other ways have refusals of their own, after which the player may try again at once.
        id is U2GS_RequestEnterMap.ID or U2GS_ChangeMapLine.ID && _way.IsAwaited && frame.SequenceEqual(_requests[(int)Kind.Way].Frame);

    /// <summary>Keeps a copy of the frame if it is one of these requests.</summary>
    public void Add(ushort id, ReadOnlySpan<byte> frame)
    {
        if (IsReport(id)) _reports.Add((id, frame.ToArray(), _beatsSent));
        var kind = KindOf(id);
        if (kind == Kind.None) return;
        // They belong to the last map.
        if (kind == Kind.Arrival) _reports.Clear();
        _requests[(int)kind] = (id, frame.ToArray());
        if (kind == Kind.Way) (_wayAskedAt, _way) = (WallClock.Now, PendingAnswer.Await());
    }

    /// <summary>Called with the id of each received message, which may be an answer.</summary>
    public void OnReceived(ushort id)
    {
        switch (id)
        {
            case GS2U_EnterMapResult.ID:
                End(Kind.Arrival);
                // The fight of the last map is over, whether its result was accepted or not.
                EndFight();
                break;
            case GS2U_RequestEnterMapResult.ID or GS2U_UseTeleporter.ID or GS2U_ChangeMapLineRet.ID
                or GS2U_Guild_enter_CampRet.ID or GS2U_RequestEnterCeremonyMapRet.ID:
                EndWay();
                break;
            case GS2U_CopyMapSettleAccounts.ID or GS2U_MainCopyMapSettleAccounts.ID or GS2U_TeamCopyMapSettleAccounts.ID
                or GS2U_DungeonGodSettleAccounts.ID or GS2U_DungeonDragonpSettleAccounts.ID or GS2U_DungeonOrnamentSettleAccounts.ID
                or GS2U_DungeonPreDepositsSettleAccounts.ID or GS2U_DungeonCoupleSettleAccounts.ID:
                EndFight();
                break;
        }
    }

    public void OnBeatSent() => _beatsSent++;

    public void OnBeatAnswered()
    {
        _beatsAnswered++;
        _reports.RemoveAll(report => report.Beat < _beatsAnswered);
    }

    /// <summary>The last connection's heartbeats won't be answered any more.</summary>
    public void OnConnecting() => _beatsAnswered = _beatsSent;

    private void EndFight()
    {
        End(Kind.FightData);
        End(Kind.FightResult);
    }

    public void EndWay() => End(Kind.Way);

    private void End(Kind kind) => _requests[(int)kind] = default;

    /// <summary>Sends all that are unanswered again.</summary>
    /// <returns>True if one of the answers decides on which map the player will be.</returns>
    public bool Repeat(Networker session)
    {
        if (WallClock.SecondsSince(_wayAskedAt) > WaySeconds) EndWay();
        for (var i = 0; i < _reports.Count; i++)
        {
            _reports[i] = _reports[i] with { Beat = _beatsSent };
            Repeat(session, _reports[i].Id, _reports[i].Frame);
        }
        for (var kind = (Kind)0; kind < Kind.None; kind++) Repeat(session, kind);
        return IsOpen(Kind.FightResult) || IsOpen(Kind.Way);
    }

    public void RepeatWay(Networker session) => Repeat(session, Kind.Way);

    private bool IsOpen(Kind kind) => _requests[(int)kind].Frame != null;

    private void Repeat(Networker session, Kind kind)
    {
        if (_requests[(int)kind] is not (var id, { } frame)) return;
        if (kind == Kind.Way) _way = PendingAnswer.Await();
        Repeat(session, id, frame);
    }

    private static void Repeat(Networker session, ushort id, byte[] frame)
    {
        if (!session.isConnected) return;
        // Each connection has its own keys.
        session.WriteHeader(frame, id, frame.Length);
        session.SendBytes(frame, frame.Length);
    }

    private static Kind KindOf(ushort id) => id switch
    {
        U2GS_RequestSettleAccounts2.ID => Kind.FightData,
        U2GS_RequestSettleAccounts_info.ID or U2GS_RequestSettleAccounts.ID => Kind.FightResult,
        U2GS_EnterMap.ID => Kind.Arrival,
        U2GS_RequestEnterMap.ID or U2GS_UseTeleporter.ID or U2GS_ChangeMapLine.ID
            or U2GS_EnterGuildGuardMap.ID or U2GS_EnterArtiCopyMap.ID or U2GS_EnterExceCopyMap.ID or U2GS_EnterGuildCamp.ID or U2GS_MeleeEnter.ID
            or U2GS_RequestEnterGC.ID or U2GS_EnterDungeonDemonCopyMap.ID or U2GS_enterDungeonDragon.ID or U2GS_enterDungeonTeamExp.ID
            or U2GS_EnterCopyMap.ID or U2GS_RequestXOEnterMap.ID or U2GS_BattlefieldEnter.ID or U2GS_EnterDemonMap.ID or U2GS_EnterRuneTower.ID
            or U2GS_YanMoRequestEnterMap.ID or U2GS_EnterActiveExtendDungeon.ID or U2GS_Guild_enter_Camp.ID or U2GS_EnterBossWorld.ID
            or U2GS_EnterArena.ID or U2GS_RequestEnterCeremonyMap.ID or U2GS_TrystEnter.ID or U2GS_AshuraEnter.ID or U2GS_EnterBondYard.ID
            or U2GS_EnterWildBOSS.ID or U2GS_EnterWilAuto.ID or U2GS_EnterManorWar.ID or U2GS_ThreeHeavenEnterMap.ID or U2GS_HolyWarTransLayer.ID
            or U2GS_dragon_city_enter.ID or U2GS_dragon_city_border_enter.ID or U2GS_AFExitMap.ID
            or U2GS_AcPlayEnterMap.ID or U2GS_BlzForestEnterMap.ID => Kind.Way,
        _ => Kind.None,
    };
}
