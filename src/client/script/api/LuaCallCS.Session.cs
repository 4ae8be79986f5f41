using Common;
using Network;
using Network.Messages;
using VeRazov;

namespace Mirad;

/// <summary>The connection to the game server, and what the server wants to know of the device.</summary>
public static partial class LuaCallCS
{
    /// <summary>Given by the scripts. From 2 on players of several servers meet, and names carry theirs.</summary>
    public static int m_severState;

    public static void SetServerState(int state) => m_severState = state;

    /// <summary>Whether the connection is being restored right now.</summary>
    public static bool NetIsConnection() => Scene.HeartBeater?.IsConnecting() ?? false;

    /// <summary>
    /// The scripts have logged in again after a lost connection. All that the server placed in the scene goes, because it
    /// tells of everything anew.
    /// </summary>
    public static void HeartResume()
    {
        Scene.HeartBeater?.Resume();
        Scene.HeartBeater?.SendHeartBeat(null, true);
        if (MarryCruiseManager.Instance.IsOnCurising) MarryCruiseManager.Instance.Clear();
        if (!Scene.isLocalMode) ForgetServerObjects();
        ConvoyManager.Instance.ReconectNotifyRefresh();
        BattleManager.Instance.CheakAreaWhenReConnet();
        DatingActionManager.Instance.OnResume();
        ReturnToMap();
    }

    private static void ForgetServerObjects()
    {
        var own = Scene.localPlayer;
        foreach (var entity in Scene.entities?.GetAll(true) ?? [])
            if (entity != own && entity is Character)
                Scene.PostRemove(entity.code);
        if (own is null) return;
        own.ClearTargetList();
        own.OnRevive();
        own.ClearBuff();
        if (own.IsOnConvoyCar()) own.TeleportToConvoyCar();
    }

    private static void ReturnToMap()
    {
        const int leaveWhenLost = 3;
        const EMapAI LoversFB = (EMapAI)19, Dwarf = (EMapAI)26, Sprite = (EMapAI)28;
        if (BattleManager.Instance.RequestServer || Scene.mapsettingData?.MapAi1_Type == leaveWhenLost) AskForCity();
        else if (Scene.IsLoadingAllOk || DownLoadAssetHelper.IsDownloadLevelLimitAssets) return;
        else if (Scene.currentMapAI is LoversFB or Dwarf or Sprite) AskForCity();
        else
        {
            Scene.localPlayer?.SetPosition(Vector3.Zero, false);
            NetSender.Instance.ResetEnterMap();
        }
    }

    private static void AskForCity() => NetSender.Instance.SendRequestEnterMap(0, 0);

    public static void SendClientInfoToServer() => Networker.Instance.SendMessage(new U2GS_ClientHardInfo
    {
        m_loginConsumeTime = Clock.RealTime,
        m_network = "wifi",
        m_systemHardware = Device.Model,
        m_systemSoftware = Device.OperatingSystem,
        m_platID = (int)App.Platform,
    });

    public static void SendSystemInfoToServer() =>
        Networker.Instance.SendMessage(new U2GS_ClientHardInfoSummary { m_systemHardware = Device.Model, m_systemSoftware = Device.OperatingSystem });
}
