/*
 * Reports where entities move, stop and face, and what the player does with objects in the scene.
 * Moving and stopping are skipped in local mode and send whole hundredths through ToCentimetres,
 * while flying and the cruise length pass their floats on unchanged. The remaining methods copy
 * their arguments into one message, with booleans mostly sent as a byte of 1 or 0.
 */
using Common;
using Network.Messages;
using ZuzOzidi;

namespace Mirad;

/// <summary>Movement, positions and scene objects.</summary>
public sealed partial class NetSender
{
    /// <summary>Sends a move. Ignored on maps that the client simulates itself.</summary>
    public void SendRequestMoveTo(ulong code, float startX, float startY, float targetX, float targetY)
    {
        if (Scene.isLocalMode) return;
        // The conversion cuts off towards zero and doesn't round: 1.239 becomes 123, and -0.005
        // becomes 0.
        var start = new PosInfo { m_x = ToCentimetres(startX), m_y = ToCentimetres(startY) };
        var target = new PosInfo { m_x = ToCentimetres(targetX), m_y = ToCentimetres(targetY) };
        // The start is sent twice, as the position and as the first point of the path, so the path
        // always has two points.
        Send(new U2GS_MoveTo { m_id = code, m_posX = start.m_x, m_posY = start.m_y, m_posInfos = [start, target], m_timestamp = ServerTime });
    }

    /// <summary>
    /// The facing direction is scaled like the position: (0.5, -0.25) is sent as 50 and -25.
    /// </summary>
    public void SendRequestStopMove(Entity entity)
    {
        if (Scene.isLocalMode) return;
        var (place, facing) = (entity.position2d, entity.GetFacingDirection2d());
        Send(new U2GS_StopMove
        {
            m_id = entity.code,
            m_posX = ToCentimetres(place.x),
            m_posY = ToCentimetres(place.y),
            m_angleX = ToCentimetres(facing.x),
            m_angleY = ToCentimetres(facing.y),
        });
    }

    /// <summary>In whole metres, unlike the other moves.</summary>
    public void SendRequestFlyMoveTo(float x, float y) => Send(new U2GS_FlyMoveTo { m_id = Self, m_posX = x, m_posY = y });

    public void SendGetObjectPos(ulong id) => Send(new U2GS_GetObjectPos { m_objectID = id });
    /// <summary>
    /// Self is 0 while there is no local player, and the request is sent all the same.
    /// </summary>
    public void SendRequestMoveTrigger(List<TriggerInfo>? triggers) => Send(new U2GS_MoveTrigger { m_objectid = Self, m_info = triggers });
    public void SendSyncCruiseWayPoint(int wayPoint, float length) =>
        Send(new U2GS_syncCruiseWayPoint { m_wayPoint = (ushort)wayPoint, m_length = length });
    public void SendRequestCharacter(List<ulong>? add, List<ulong>? delete) => Send(new U2GS_AppearUpdate { m_addList = add, m_delList = delete });
    public void SendRequestMapObjects() => Send(new U2GS_AllMapObjectsInfo());
    public void SendMountChangeStatus(bool mounted) => Send(new U2GS_MountChangeStatus { m_mountStatus = (byte)(mounted ? 1 : 0) });
    public void SendChangeBattleState(bool inBattle) => Send(new U2GS_BattleStatus { m_battleStatus = (byte)(inBattle ? 1 : 0) });
    public void SendRequestCollectStart(ulong collection) => Send(new U2GS_CollectStart { m_collectionID = collection });
    public void SendRequestCollectStop(ulong collection, bool succeeded) =>
        Send(new U2GS_CollectStop { m_collectionID = collection, m_isSucceed = succeeded });
    public void SendRequestGetDropItem(ulong uid) => Send(new U2GS_GetDropItem { m_uid = uid });
    public void SendUseTeleporter(ulong id) => Send(new U2GS_UseTeleporter { m_id = id });
    public void SendRequestUpdateMapSutra(ulong player, uint dataId) => Send(new U2GS_updateMapSutra { m_playerID = player, m_cur_data_id = dataId });
}
