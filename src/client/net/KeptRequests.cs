using Mirad;
using Mirad.Engine;
using Network.Messages;

namespace Network;

/// <summary>
/// The requests of a login that must not be lost: the result of a fight, the way into a map, and what the client reports of its triggers and tasks.
/// A connection can be silent for half a minute before it counts as lost. So each is kept until the server has shown that it has it, by its
/// answer or by that to a later heartbeat, and otherwise is sent again when the player has logged in again.
/// </summary>
public sealed class KeptRequests
{
    // Whoever asked for a map minutes ago doesn't expect to be taken there any more.
    private const float WaySeconds = 120;

    // What arrives so long after a report shows that the line has carried it.
    private const float ReportSeconds = 2;

    private sealed class Request(ushort id, byte[] frame, int beat)
    {
        public ushort Id => id;
        public byte[] Frame => frame;
        /// <summary>How many heartbeats were sent before it.</summary>
        public int Beat => beat;
        public float SentAt { get; set; } = Clock.UnscaledTime;
    }

    // Those that the server may not have.
    private readonly List<Request> _unconfirmed = [];

    // The latest way into a map, and the arrival there. A server may forget an entry that wasn't completed, so they are kept until it is.
    private Request? _way, _arrival;
    private DateTime _wayAskedAt;
    private PendingAnswer _wayAnswer, _resultAnswer;
    private int _beatsSent, _beatsAnswered;

    public static bool IsKept(ushort id) => id == U2GS_EnterMap.ID || IsReport(id) || IsFight(id) || IsWay(id);

    /// <summary>True if the player asks for the same map again because the answer takes a while. It would be entered twice.</summary>
    public bool IsAsked(ushort id, ReadOnlySpan<byte> frame) =>
        // Other ways have refusals of their own, after which the player may try again at once.
        id is U2GS_RequestEnterMap.ID or U2GS_ChangeMapLine.ID && _wayAnswer.IsAwaited && frame.SequenceEqual(_way?.Frame);

    /// <summary>False if the player came through a gate, which only works where it stands, or was led by the server.</summary>
    public bool CanRepeatWay => _way is { Id: not U2GS_UseTeleporter.ID };

    /// <summary>True once if the result of a fight was sent again, and the server says nothing to it.</summary>
    public bool GivesResultUp()
    {
        if (!_resultAnswer.IsOverdue) return false;
        _resultAnswer = default;
        return true;
    }

    /// <summary>Keeps a copy of the frame if it is one of these requests.</summary>
    public void Add(ushort id, ReadOnlySpan<byte> frame)
    {
        if (!IsKept(id)) return;
        var request = new Request(id, frame.ToArray(), _beatsSent);
        if (id == U2GS_EnterMap.ID)
        {
            _arrival = request;
            // They belong to the last map.
            _unconfirmed.Clear();
            return;
        }
        if (IsWay(id))
        {
            EndWay();
            (_way, _wayAskedAt, _wayAnswer, _resultAnswer) = (request, WallClock.Now, PendingAnswer.Await(), default);
        }
        _unconfirmed.Add(request);
    }

    /// <summary>Called with the id of each message that is handled, which may be an answer.</summary>
    public void OnReceived(ushort id)
    {
        switch (id)
        {
            case GS2U_EnterMapResult.ID:
                EndWay();
                (_arrival, _resultAnswer) = (null, default);
                break;
            case GS2U_RequestEnterMapResult.ID or GS2U_UseTeleporter.ID or GS2U_ChangeMapLineRet.ID
                or GS2U_Guild_enter_CampRet.ID or GS2U_RequestEnterCeremonyMapRet.ID:
                _unconfirmed.RemoveAll(static request => IsWay(request.Id));
                _wayAnswer = default;
                // On the way into a map, further answers lead nowhere.
                if (id != GS2U_RequestEnterMapResult.ID || !GameSceneManager.Instance.IsOnMap) break;
                // The server may also lead the player somewhere by itself. That ends what was answered before, or refused in another way.
                if (IsWayOld) EndWay();
                _wayAskedAt = default;
                break;
            case GS2U_TaskProgressUpdate.ID:
                _unconfirmed.RemoveAll(static request => request.Id == U2GS_TaskProgressUpdate.ID);
                break;
            case GS2U_CopyMapSettleAccounts.ID or GS2U_MainCopyMapSettleAccounts.ID or GS2U_TeamCopyMapSettleAccounts.ID
                or GS2U_DungeonGodSettleAccounts.ID or GS2U_DungeonDragonpSettleAccounts.ID or GS2U_DungeonOrnamentSettleAccounts.ID
                or GS2U_DungeonPreDepositsSettleAccounts.ID or GS2U_DungeonCoupleSettleAccounts.ID:
                _unconfirmed.RemoveAll(static request => IsFight(request.Id));
                _resultAnswer = default;
                break;
        }
    }

    /// <summary>Called when a message arrives on a working line.</summary>
    public void OnHeard() =>
        _unconfirmed.RemoveAll(static request => IsReport(request.Id) && Clock.UnscaledTime - request.SentAt >= ReportSeconds);

    public void OnBeatSent() => _beatsSent++;

    public void OnBeatAnswered()
    {
        _beatsAnswered++;
        _unconfirmed.RemoveAll(request => request.Beat < _beatsAnswered);
    }

    /// <summary>What the next connection brings tells nothing of those that were sent on the last one.</summary>
    public void OnConnecting()
    {
        _beatsAnswered = _beatsSent;
        (_wayAnswer, _resultAnswer) = (default, default);
        foreach (var request in _unconfirmed) request.SentAt = float.MaxValue;
    }

    private bool IsWayOld => WallClock.SecondsSince(_wayAskedAt) > WaySeconds;

    public void EndWay()
    {
        _unconfirmed.RemoveAll(static request => IsWay(request.Id));
        (_way, _wayAnswer) = (null, default);
    }

    /// <summary>Sends all again that the server may not have.</summary>
    /// <param name="isLoading">True on the way into a map, which is asked for again in any case.</param>
    /// <returns>True if one of the answers decides on which map the player will be.</returns>
    public bool Repeat(Networker session, bool isLoading)
    {
        var isWayLost = _unconfirmed.RemoveAll(static request => IsWay(request.Id)) > 0 && !IsWayOld;
        var isResultLost = _unconfirmed.Exists(static request => IsFight(request.Id));
        // A fight must be settled before its map is left.
        Request?[] requests = [.. _unconfirmed, isWayLost || isLoading ? _way : null, _arrival];
        _unconfirmed.Clear();
        foreach (var request in requests) Repeat(session, request);
        if (isResultLost) _resultAnswer = PendingAnswer.Await();
        return isWayLost || isResultLost;
    }

    public void RepeatWay(Networker session) => Repeat(session, _way);

    private void Repeat(Networker session, Request? request)
    {
        if (request == null) return;
        // Each connection has its own keys.
        session.WriteHeader(request.Frame, request.Id, request.Frame.Length);
        Add(request.Id, request.Frame);
        if (session.isConnected) session.SendBytes(request.Frame, request.Frame.Length);
    }

    private static bool IsReport(ushort id) => id is U2GS_MoveTrigger.ID or U2GS_TaskProgressUpdate.ID;

    private static bool IsFight(ushort id) =>
        id is U2GS_RequestSettleAccounts2.ID or U2GS_RequestSettleAccounts_info.ID or U2GS_RequestSettleAccounts.ID;

    private static bool IsWay(ushort id) => id is U2GS_RequestEnterMap.ID or U2GS_UseTeleporter.ID or U2GS_ChangeMapLine.ID
        or U2GS_EnterGuildGuardMap.ID or U2GS_EnterArtiCopyMap.ID or U2GS_EnterExceCopyMap.ID or U2GS_EnterGuildCamp.ID or U2GS_MeleeEnter.ID
        or U2GS_RequestEnterGC.ID or U2GS_EnterDungeonDemonCopyMap.ID or U2GS_enterDungeonDragon.ID or U2GS_enterDungeonTeamExp.ID
        or U2GS_EnterCopyMap.ID or U2GS_RequestXOEnterMap.ID or U2GS_BattlefieldEnter.ID or U2GS_EnterDemonMap.ID or U2GS_EnterRuneTower.ID
        or U2GS_YanMoRequestEnterMap.ID or U2GS_EnterActiveExtendDungeon.ID or U2GS_Guild_enter_Camp.ID or U2GS_EnterBossWorld.ID
        or U2GS_EnterArena.ID or U2GS_RequestEnterCeremonyMap.ID or U2GS_TrystEnter.ID or U2GS_AshuraEnter.ID or U2GS_EnterBondYard.ID
        or U2GS_EnterWildBOSS.ID or U2GS_EnterWilAuto.ID or U2GS_EnterManorWar.ID or U2GS_ThreeHeavenEnterMap.ID or U2GS_HolyWarTransLayer.ID
        or U2GS_dragon_city_enter.ID or U2GS_dragon_city_border_enter.ID or U2GS_AFExitMap.ID
        or U2GS_AcPlayEnterMap.ID or U2GS_BlzForestEnterMap.ID;
}
