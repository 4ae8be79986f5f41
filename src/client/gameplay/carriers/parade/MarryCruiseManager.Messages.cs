/*
 * Turns the server's messages into steps of the parade and sends requests back.
 * GS2U_sendCruiseInfoHandle stores the data from which InitCruiseInfo builds the cars. A way point
 * broadcast then corrects the first car's distance and goes through Reach, which can start a talk,
 * a pause or the closing wait, until the finish message completes the parade. The handlers work on
 * _map, from which NextMap also reads where the next stage is.
 */
using Network;
using Network.Messages;
using VeRazov;
using static VeRazov.EMarryCruiseState;

namespace Mirad;

// What the server says about the parade.
public sealed partial class MarryCruiseManager
{
    private const float LastWords = 1;
    private const int CruiseEndWaypointIDIndex = 0, CruiseEndTalkIndex = 1, BoxDropDelatyTimeIndex = 3;

    /// <summary>In this kind of parade the couple is always put down at the end point, however far the car has come.</summary>
    private const int ParadeWithFixedEnd = 1;

    /// <summary>The first parade on this map counts until it is over or the player leaves.</summary>
    public void GS2U_sendCruiseInfoHandle(GS2U_sendCruiseInfo msg)
    {
        // WayPointsHere tests the old data with the old stage, so both are replaced together.
        if (_map.Info == null || WayPointsHere(_map.Info) == null) (_map.Info, _map.Stage) = (new(msg), msg.m_mapIndex);
    }

    public void GS2U_broadcastWayPointHandle(GS2U_broadcastWayPoint msg)
    {
        if (HeadWeddingCar is not { } head || head.code != msg.m_objectID) return;
        // The message holds an index, while Reach takes an id: with [501, 502, 503], 2 means 503.
        // Before the first way point, -1 skips this.
        if (msg.m_wayPoint >= 0 && msg.m_wayPoint < _map.PointIDs.Count)
            Reach(_map.PointIDs[msg.m_wayPoint]);
        CatchUp(head, msg.m_length, mayBrake: false);
        // The local car counts its own targets in Drive, and a late broadcast could set it back.
        if (!head.IsLocalHeadWeddingCar()) head.SetTargetWaypointIndex(msg.m_wayPoint, msg.m_length);
        if (_map.State == MarryCruiseReady) _map.State = MarryCruiseIdel;
    }

    private void Reach(int wayPoint)
    {
        if (_map.Talks.TryGetValue(wayPoint, out var talk)) BattleUIManager.Instance.BossTalk(talk);
        if (_map.BoxPoints.Contains(wayPoint))
        {
            _map.BoxPoints.Clear();
            // Row is set here, since ReadStops fills BoxPoints only after it. A delay of 2500 is
            // 2.5 seconds.
            if (_map.Row!.CruiseBox is { Count: > BoxDropDelatyTimeIndex } box)
                _map.Delay = box[BoxDropDelatyTimeIndex] / 1000f;
            SetCruiseCharacterState(MarryCruisePause);
        }
        // This comes last, so that at a way point that is both box and end point the closing wait
        // replaces the pause.
        CheckLastCruiseStage(wayPoint);
    }

    public void CheckLastCruiseStage(int waypointID)
    {
        if (_map.Row?.EndPoint is not { Count: > CruiseEndTalkIndex } end || end[CruiseEndWaypointIDIndex] != waypointID)
            return;
        BattleUIManager.Instance.BossTalk(end[CruiseEndTalkIndex]);
        _map.Delay = LastWords;
        Remove(ref _map.Sign);
        SetCruiseCharacterState(MarryCruiseWaitComplete);
    }

    public void GS2U_WeddingEscortFinishNotifyHandle(GS2U_WeddingEscortFinishNotify msg)
    {
        if (_map.Info is not { } info) return;
        if (msg.m_playerID1 != info.bridegroomID || msg.m_playerID2 != info.brideID)
        {
            Log.Error($"GS2U_WeddingEscortFinishNotify handle ERROR {info.bridegroomID},{info.brideID} - {msg.m_playerID1},{msg.m_playerID2}");
            return;
        }
        SetCruiseCharacterState(MarryCruiseComplete);
        if (_map.Row is not { ID: ParadeWithFixedEnd, EndPoint: [var end, ..] } || !IsLocalPlayerCurising())
            return;
        if (Scene.FindMonsterWayPointById(end) is not { } point) return;
        Scene.localPlayer!.RayCastToGround(point.pos);
        NetSender.Instance.SendRequestFlyMoveTo(point.pos.x, point.pos.z);
    }

    public void SendU2GS_readyTransCruise() => Networker.Instance.SendMessage(new U2GS_readyTransCruise());

    public void SendU2GS_RequestEnterCeremonyMap() => Networker.Instance.SendMessage(new U2GS_RequestEnterCeremonyMap());

    public void SendU2GS_requestBrideInfo() => Networker.Instance.SendMessage(new U2GS_requestBrideInfo { m_ownerID = _map.Bride });

    /// <summary>Type 1. When only the parade is over, the manager sends the message itself, with type 0.</summary>
    public void SendU2GS_WeddingFinish() => Networker.Instance.SendMessage(new U2GS_WeddingFinish { m_type = 1 });

    /// <param name="teleportMapId">The map behind the gate where the couple is; 0 for the next stage's map.</param>
    public void GS2U_readyTransCruiseResultHandle(GS2U_readyTransCruiseResult msg, int teleportMapId)
    {
        if (msg.m_result != 0 || MapsettingData.Get(teleportMapId != 0 ? teleportMapId : NextMap()) is not { } map)
            return;
        if (map.MapAi == (int)EMapAI.WildMap) NetSender.Instance.SendRequestEnterWilAuto((uint)map.ID);
        else LuaScriptManager.GetInstance().CallPushWithVoid("FBProg.U2GS_RequestEnterMap", map.ID);
    }

    internal bool IsOnLastMap => NextMap() == 0;

    /// <summary>
    /// An entry starts with its map's id. Past the last stage there is none, so the result is 0:
    /// with three stages, stage 2 looks for index 3. It is also 0 while Row is null.
    /// </summary>
    private int NextMap() => _map.Row?.MoveWayPoint?.ElementAtOrDefault(_map.Stage + 1) is [var map, ..] ? map : 0;
}
