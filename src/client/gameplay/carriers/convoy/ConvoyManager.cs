using Network;
using Network.Messages;
using VeRazov;

namespace Mirad;

/// <summary>The escort of a car across several maps. Its menus and rules are scripts; this class does what needs the scene and the server.</summary>
public sealed class ConvoyManager : Singleton<ConvoyManager>
{
    /// <summary>The player's request: to board or to get off.</summary>
    public const int DefaultOnCarrierAttributeState = 0, DefaultUnCarrierAttributeState = 1;

    private const int Usual = 1, BorderGuards = 2, KindsOfRoute = 4;

    private readonly List<ConvoyNpcInfo> m_convoyNpcInfos = [];
    private Dictionary<(int Map, int Kind), globalSetupTextData>? m_convoyWaypointData;
    private ConvoyTransData? m_convoyTransData;
    private PendingAnswer _boarding;
    private const string Script = "FourSeaEscortManager";
    private string? unAttackedStr;

    /// <summary>Null while the player has no car.</summary>
    public ConvoyTransData? convoyTransData => m_convoyTransData;

    public List<ConvoyNpcInfo> convoyNpcInfos => m_convoyNpcInfos;
    public LocalPlayer? localPlayer => Scene.localPlayer;
    public LocalConvoyCar? localConvoyCar => localPlayer?.LocalConvoyCar;
    public bool IsInConvoyMap => IsConvoyMap(Scene.mapId);
    public string UnAttackedTipStr => unAttackedStr ??= LuaCallCS.String0("HSMJ_shuangbei04");

    /// <summary>The character leaves the game. The stations of its escort are known on all maps until then.</summary>
    public void BackToLogin() => m_convoyNpcInfos.Clear();

    private static GameSceneManager Scene => GameSceneManager.Instance;

    public bool IsConvoyMap(int mpId) => RouteOver(mpId, Usual) != null || RouteOver(mpId, BorderGuards) != null;

    /// <summary>The row of the player's route: a list for each map, with the map's id before its way points.</summary>
    public globalSetupTextData? GetGlobalConvoyWaypoint() =>
        convoyTransData is { } escort ? RouteOver((int)escort.recMapDataID, GetIsBorderGuardsConvoy()) : null;

    /// <summary>The type of the escort: 1 normal, 2 border guards.</summary>
    public int GetIsBorderGuardsConvoy() => ScriptTables.Ask(Script, "GetIsBorderGuards", false) ? BorderGuards : Usual;

    private globalSetupTextData? RouteOver(int map, int kind) => (m_convoyWaypointData ??= InitConvoyWaypointData()).GetValueOrDefault((map, kind));

    private static Dictionary<(int, int), globalSetupTextData> InitConvoyWaypointData()
    {
        var routes = new Dictionary<(int, int), globalSetupTextData>();
        for (var kind = 1; kind <= KindsOfRoute; kind++)
        {
            if (globalSetupTextData.Get($"Convoy_waypoint{kind}") is not { Param2: { } ways } row) continue;
            foreach (var way in ways)
                if (way is [var map, ..]) routes.TryAdd((map, kind), row);
        }
        return routes;
    }

    /// <summary>Asks once, because the refusal of a second request would put the player out of the car again.</summary>
    public void TryOnConvoy()
    {
        if (_boarding.IsAwaited) return;
        _boarding = PendingAnswer.Await();
        U2GS_requestVehicleState(DefaultOnCarrierAttributeState);
    }

    public void BoardingAnswered() => _boarding = default;

    public void UnConvoy(bool syncUI, bool sendMsg)
    {
        if (syncUI) SyncLuaConvoyBattleStatus(DefaultUnCarrierAttributeState);
        if (sendMsg) U2GS_requestVehicleState(DefaultUnCarrierAttributeState);
    }

    public void U2GS_requestVehicleState(uint state) => Send(new U2GS_requestVehicleState { m_state = (byte)state });
    public void U2GS_requestRescueVehicle(ulong id) => Send(new U2GS_requestRescueVehicle { m_targetID = id });
    public void U2GS_readyTransferVehicle() => Send(new U2GS_readyTransferVehicle());
    public void U2GS_CompleteConvoy(int npcId) => Send(new U2GS_CompleteConvoy { m_npcID = (ulong)npcId });

    public void SyncLuaConvoyBattleStatus(int state) => ScriptTables.Tell(Script, "ConvoyBattleStatus", state);
    public void SyncLuaConvoyBattleStatusOn() => SyncLuaConvoyBattleStatus(DefaultOnCarrierAttributeState);
    public void SyncUIHP(float currentHPPercent) => ScriptTables.Tell(Script, "ShowCarrierHP", currentHPPercent);
    public void RequestConvoyInfo() => ScriptTables.Tell(Script, "sendToGetConvoyInfo");
    public void ShowOnCarrierCDTime() => ScriptTables.Tell(Script, "ShowOnCarrierCDTime");

    public void ReconectNotifyRefresh()
    {
        if (IsInConvoyMap) RequestConvoyInfo();
    }

    /// <summary>The car and its owner may come into view in either order.</summary>
    public void HandleConvoyHost(ConvoyCar convoyCar)
    {
        if (Scene.FindEntity(convoyCar.hostCode) is Player host) convoyCar.SetHost(host);
    }

    public void HandleRemotePlayerConvoy(RemotePlayer player)
    {
        foreach (var carrier in Scene.carriers)
        {
            if (carrier is not ConvoyCar car || car.hostCode != player.code) continue;
            car.SetHost(player);
            return;
        }
    }

    /// <summary>At the two stations an NPC stands in for the car while the player has none.</summary>
    public void HandleConvoyVehicleNPC(Npc npc, bool show)
    {
        if (convoyTransData is not { } escort || npc.ResId != escort.comVehicleNpcID && npc.ResId != escort.recVehicleNpcID)
            return;
        npc.Hide(Holder.Convoy, !show);
        if (show) HUDManager.Instance.AddHUD(npc);
        else HUDManager.Instance.RemoveHUD(npc);
    }

    public void GS2U_convoyTransDataHandle(GS2U_convoyTransData msg)
    {
        m_convoyTransData = new(msg.m_recMapDataID, msg.m_recNpcDataID, msg.m_recVehicleNpcID,
            msg.m_comMapDataID, msg.m_comNpcDataID, msg.m_comVehicleNpcID);
        ShowVehicleNpcs(false);
    }

    public void GS2U_sendConvoyNpcInfoHandle(GS2U_sendConvoyNpcInfo msg)
    {
        convoyNpcInfos.Clear();
        convoyNpcInfos.Add(new((int)msg.m_npcDataID, msg.m_x, msg.m_y, receiveNpc: true));
        convoyNpcInfos.Add(new((int)msg.m_npcDataID1, msg.m_x1, msg.m_y1, receiveNpc: false));
        BattleUIManager.Instance.ShowConvoyNpcs();
    }

    /// <summary>Delivers the car; false while the NPC that receives it isn't in the scene.</summary>
    public bool OnCompleteConvoyCallBack()
    {
        foreach (var npc in Scene.npcs)
        {
            if (npc.dataId != convoyTransData?.comNpcDataID) continue;
            U2GS_CompleteConvoy(npc.dataId);
            return true;
        }
        return false;
    }

    public void GS2U_CompleteConvoyResultHanle(GS2U_CompleteConvoyResult msg)
    {
        if (msg.m_result != 0 || localConvoyCar is not { } car) return;
        Scene.localPlayer!.BreakOnConvoyCar(syncUI: true, sendMsg: false);
        if (msg.m_npcID != 0) TalkOfDelivery(msg, car.IsDestoryed);
        ShowVehicleNpcs(true);
        BattleUIManager.Instance.SetCarrier(null);
        Scene.PostRemove(car.code);
        m_convoyTransData = null;
    }

    /// <summary>The player leaves the map. On the next one the server sends the car's data again.</summary>
    public void Clear()
    {
        if (m_convoyTransData != null) UnConvoy(syncUI: false, sendMsg: true);
        (m_convoyTransData, m_convoyWaypointData, _boarding) = (null, null, default);
    }

    private void TalkOfDelivery(GS2U_CompleteConvoyResult msg, bool isWreck)
    {
        var dialogue = (isWreck ? "Convoy_FailCutsence" : "Convoy_SuccessCutsence") + (GetIsBorderGuardsConvoy() == BorderGuards ? "2" : "");
        ScriptTables.Tell(Script, "CompleteConvoyResult");
        if (globalSetupTextData.Get(dialogue)?.Param2 is not [{ Count: > 0 } lines, ..]) return;
        Scene.StopLoaclCharacterAction(Holder.Dialogue, false);
        Scene.PlayDialogue(lines, () => ScriptTables.Tell(Script, "ShowCompleteRewardNotice", msg));
    }

    private void ShowVehicleNpcs(bool show)
    {
        foreach (var npc in Scene.npcs.OfType<Npc>()) HandleConvoyVehicleNPC(npc, show);
    }

    private static void Send(BaseMessage message) => Networker.Instance.SendMessage(message);
}
