/*
 * Turns the server's messages about a parade into states, talk and corrections of the head car.
 * The first news is kept in m_curiseInfo, from which the stage is built. Way point messages then
 * go through Reach, which may pause the parade for boxes or begin its end, and through CatchUp. A
 * finish message completes the parade, and a transfer result sends the client to the next map.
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

    /// <summary>Its couple is put down at the end point, however far the car has come.</summary>
    private const int ParadeWithFixedEnd = 1;

    /// <summary>The first news holds until the map is left.</summary>
    public void GS2U_sendCruiseInfoHandle(GS2U_sendCruiseInfo msg) => m_curiseInfo ??= msg;

    public void GS2U_broadcastWayPointHandle(GS2U_broadcastWayPoint msg)
    {
        if (HeadWeddingCar is not { } head || head.code != msg.m_objectID) return;
        // The message carries an index into this map's list, while Reach wants the id: with ids 7,
        // 8 and 9, index 1 means 8. InitCruiseInfo sets the row together with the list, so an
        // index that fits implies a row.
        if (msg.m_wayPoint >= 0 && msg.m_wayPoint < m_currentCruiseWaypointIDs.Count) Reach(m_currentCruiseWaypointIDs[msg.m_wayPoint], m_loveCruiseData!);
        CatchUp(head, msg.m_length, mayBrake: false);
        if (!head.IsLocalHeadWeddingCar()) head.SetTargetWaypointIndex(msg.m_wayPoint, msg.m_length);
        // A parade that is still getting ready leaves that state with the first message about its
        // head car.
        if (m_cruiseState == MarryCruiseReady) m_cruiseState = MarryCruiseIdel;
    }

    private void Reach(int wayPoint, LoveCruiseData row)
    {
        if (row.WayPointTalk?.Find(entry => entry is [var map, var at, _, ..] && map == Scene.mapId && at == wayPoint) is { } talk)
            BattleUIManager.Instance.BossTalk(talk[2]);
        // One pause for each stage: InitCruiseInfo clears the flag again. The fourth number of
        // CruiseBox is the wait in milliseconds, so 5000 gives 5 seconds.
        if (!_hasPausedForBoxes && row.BoxPoint?.Exists(entry => entry is [var map, .. var points] && map == Scene.mapId && points.Contains(wayPoint)) == true)
        {
            _hasPausedForBoxes = true;
            if (row.CruiseBox is [_, _, _, var milliseconds, ..]) m_delayTime = milliseconds / 1000f;
            SetCruiseCharacterState(MarryCruisePause);
        }
        // Comes after the pause, so at a way point that is both, the end replaces the delay and
        // the state just set.
        CheckLastCruiseStage(wayPoint);
    }

    public void CheckLastCruiseStage(int waypointID)
    {
        if (m_loveCruiseData?.EndPoint is not [var end, var talk, ..] || end != waypointID) return;
        BattleUIManager.Instance.BossTalk(talk);
        m_delayTime = LastWords;
        Remove(ref m_curiseTipVFX);
        SetCruiseCharacterState(MarryCruiseWaitComplete);
    }

    public void GS2U_WeddingEscortFinishNotifyHandle(GS2U_WeddingEscortFinishNotify msg)
    {
        if (m_curiseInfo is not { } info) return;
        // Both ids must match, in the order groom and then bride, or the parade isn't completed.
        if (msg.m_playerID1 != info.m_bridegroomID || msg.m_playerID2 != info.m_brideID)
        {
            Log.Error($"GS2U_WeddingEscortFinishNotify handle ERROR {info.m_bridegroomID},{info.m_brideID} - {msg.m_playerID1},{msg.m_playerID2}");
            return;
        }
        SetCruiseCharacterState(MarryCruiseComplete);
        if (m_loveCruiseData is not { ID: ParadeWithFixedEnd, EndPoint: [var end, ..] } || !IsLocalPlayerCurising()) return;
        if (Scene.FindMonsterWayPointById(end) is not { } point) return;
        // The player is put on the ground at the end point here, and the server is then asked for
        // a move to the same x and z.
        Scene.localPlayer!.RayCastToGround(point.pos);
        NetSender.Instance.SendRequestFlyMoveTo(point.pos.x, point.pos.z);
    }

    public void SendU2GS_readyTransCruise() => Networker.Instance.SendMessage(new U2GS_readyTransCruise());

    /// <param name="teleportMapId">The map behind the gate that the couple stands in; 0 for that of the next stage.</param>
    public void GS2U_readyTransCruiseResultHandle(GS2U_readyTransCruiseResult msg, int teleportMapId)
    {
        // A result other than 0 or a map without settings ends the transfer. Wild maps have a
        // request of their own, and others are entered through a script call.
        if (msg.m_result != 0 || MapsettingData.Get(teleportMapId != 0 ? teleportMapId : NextMap()) is not { } map) return;
        if (map.MapAi == (int)EMapAI.WildMap) NetSender.Instance.SendRequestEnterWilAuto((uint)map.ID);
        else LuaScriptManager.GetInstance().CallPushWithVoid("FBProg.U2GS_RequestEnterMap", map.ID);
    }

    /// <summary>
    /// Looks one entry past the present stage: at index 0 it returns the first number of the second
    /// entry. After the last stage it gives 0.
    /// </summary>
    private int NextMap() => m_loveCruiseData?.MoveWayPoint?.ElementAtOrDefault(m_curiseInfo!.m_mapIndex + 1) is [var map, ..] ? map : 0;
}
