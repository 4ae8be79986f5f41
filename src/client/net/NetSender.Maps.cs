/*
 * Builds the requests that move the player between maps, lines and special areas, or revive the
 * player. Most methods fill one message and send it at once, but entering a map also updates scene
 * state, so the order of the calls matters there. The demon area methods first look up the map's
 * settings to find the type number to send, and send nothing for an unknown map. Methods without a
 * map parameter take the current map from Scene.
 */
using Network.Messages;

namespace Mirad;

/// <summary>Requests to enter maps, change lines and revive.</summary>
public sealed partial class NetSender
{
    // The server's number for reviving in the city.
    private const int ReviveInCity = 4;

    /// <summary>
    /// In the main city the start point is picked at random; elsewhere it is the stored
    /// StartPointId. The stored point must be read before the reset, which comes last so that a
    /// later entry doesn't reuse it.
    /// </summary>
    public void SendEnterMap()
    {
        var start = Scene.currentMapAI == EMapAI.MainCity ? (uint)Scene.FindRandomStartPointIndex() : Scene.StartPointId;
        Send(new U2GS_EnterMap { m_id = Self, m_index = (byte)start });
        Scene.ResetStartPointId();
    }

    /// <summary>
    /// Triggers are updated even if no request follows. When TryReqToOtherMap returns true, nothing
    /// is sent from here.
    /// </summary>
    public void SendRequestEnterMap(uint mapDataId, uint index)
    {
        Scene.UpdateTrigger();
        if (!Scene.TryReqToOtherMap()) Send(new U2GS_RequestEnterMap { m_mapDataID = mapDataId, m_index = index });
    }

    /// <summary>
    /// Reviving in the city is an ordinary map request with map 0 and index 0, and so also passes
    /// through the TryReqToOtherMap check. An unknown reviveId has no point type, fails the
    /// comparison and is sent as PlayerReborn.
    /// </summary>
    public void SendRequestRevive(int reviveId)
    {
        if (ReviveData.Get(reviveId)?.RevivePointType == ReviveInCity) SendRequestEnterMap(0, 0);
        else Send(new U2GS_PlayerReborn { m_reviveID = (byte)reviveId });
    }

    public void SendRequireReborn() => Send(new U2GS_requireReborn { m_type = 1 });
    public void SendRequestGetMapLine() => Send(new U2GS_GetDungeonLineInfo { m_mapDataID = CurrentMapSetting });
    public void SendRequestEnterLine(int line) => Send(new U2GS_ChangeMapLine { m_map_id = (uint)Scene.mapId, m_line = (byte)line });
    /// <summary>
    /// Uses the same message as SendRequestEnterWildMap, but for the current map and with a line
    /// number.
    /// </summary>
    public void SendRequestChangeLine(int line) => Send(new U2GS_EnterWildBOSS { m_mapDataID = CurrentMapSetting, m_lineNum = (byte)line });
    public void SendRequestChangeLine(uint mapDataId, int line) => Send(new U2GS_EnterBossWorld { m_map_id = mapDataId });
    public void SendRequestEnterWildMap(uint mapDataId) => Send(new U2GS_EnterWildBOSS { m_mapDataID = mapDataId });
    public void SendRequestEnterWilAuto(uint mapDataId) => Send(new U2GS_EnterWilAuto { m_dataID = mapDataId });
    public void SendRequestGetAllLineInfo(uint mapDataId) => Send(new U2GS_GetMapLineInfo { m_map_id = mapDataId });

    /// <summary>Does nothing: the server has no such request, but scripts still call it.</summary>
    public void SendRequestWildAllMap() { }

    public void SendGetMainCopyMapInfo() => Send(new U2GS_GetMainCopyMapInfo());
    public void SendGetMapInfo() => Send(new U2GS_GetMapInfo());
    public void SendRequestEnterYanmoMap() => Send(new U2GS_YanMoRequestEnterMap());
    public void SendRequestEnterManorWar(uint manor) => Send(new U2GS_EnterManorWar { m_manor_id = manor });
    public void SendManorExitSafeArea() => Send(new U2GS_ManorExitSafeArea());

    /// <summary>
    /// Takes its type from DemonAreaType just as ExitDemonArea does, so entering and leaving the
    /// same map report the same number.
    /// </summary>
    public void EnterDemonArea(uint mapDataId, uint boss)
    {
        if (MapsettingData.Get((int)mapDataId) is { } map)
            Send(new U2GS_enterDemonArea { m_type = DemonAreaType(map.MapAi), m_mapDataID = mapDataId, m_bossID = boss });
    }

    public void ExitDemonArea(uint mapDataId, uint boss)
    {
        if (MapsettingData.Get((int)mapDataId) is { } map)
            Send(new U2GS_exitDemonArea { m_type = DemonAreaType(map.MapAi), m_mapDataID = mapDataId, m_bossID = boss });
    }

    public void SendRequestEnterDemonMap(uint mapDataId)
    {
        if (MapsettingData.Get((int)mapDataId) is { } map)
            Send(new U2GS_EnterDemonMap { m_enter_type = DemonMapType(map.MapAi), m_mapDataID = mapDataId });
    }

    /// <summary>
    /// Differs from DemonAreaType only for Expedition, which gives 2 here and 0 there.
    /// GoldHouseTheOmen, for example, gives 6 in both.
    /// </summary>
    private static byte DemonMapType(int mapAi) => (EMapAI)mapAi == EMapAI.Expedition ? (byte)2 : DemonAreaType(mapAi);

    /// <summary>
    /// Kinds of map not listed give 0, and the request is still sent with it.
    /// </summary>
    private static byte DemonAreaType(int mapAi) => (EMapAI)mapAi switch
    {
        EMapAI.ExorcismTheOmen => 4,
        EMapAI.GoldHouseTheOmen => 6,
        EMapAI.WorldGoldHouseTheOmen => 8,
        EMapAI.HolyWarRelics => 9,
        _ => 0,
    };

    public void SendRequireEnterHolyWarRelicsMap(uint mapDataId, uint index) =>
        Send(new U2GS_HolyWarTransLayer { m_map_data_id = mapDataId, m_index = index });
    public void SendThreeHeavenEnterMap(int level) => Send(new U2GS_ThreeHeavenEnterMap { m_level = (byte)level });

    public void SendThreeHeavenRescueEvent(ulong id, int state, ulong target) =>
        Send(new U2GS_ThreeHeavenRescueEvent { m_objectId = id, m_state = (byte)state, m_targetId = target });

    public void SendEnterXoArea(int type) => Send(new U2GS_XOEnterArea { m_type = (byte)type });
    public void SendExitXoArea(int type) => Send(new U2GS_XOExitArea { m_type = (byte)type });
    public void SendU2GS_QuitRoom() => Send(new U2GS_QuitRoom());

    /// <summary>
    /// 0 while the scene has no map settings; the line requests are then sent with map 0.
    /// </summary>
    private static uint CurrentMapSetting => (uint)(Scene.mapsettingData?.ID ?? 0);
}
