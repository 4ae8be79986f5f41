using Common;
using Network;
using Network.Messages;
using VeRazov;

namespace Mirad;

/// <summary>The connection to the game server, and device information for the server.</summary>
public static partial class LuaCallCS
{
    /// <summary>Set by scripts. From 2 on, players of several servers meet, and names include their server.</summary>
    public static int m_severState;

    public static void SetServerState(int state) => m_severState = state;

    /// <summary>True while the connection is being restored.</summary>
    public static bool NetIsConnection() => Scene.HeartBeater?.IsConnecting() ?? false;

    /// <summary>
    /// Called when the scripts have logged in again after a lost connection. Removes all objects that the server has created in the scene,
    /// because it sends them again.
    /// </summary>
    public static void HeartResume()
    {
        Scene.HeartBeater?.Resume();
        Scene.HeartBeater?.SendHeartBeat(null, true);
        if (MarryCruiseManager.Instance.IsOnCurising) MarryCruiseManager.Instance.Clear();
        if (!Scene.isLocalMode) RemoveServerObjects();
        if (Scene.currentMapAI == EMapAI.Melee) ClearCharacter(Scene.transferDoor);
        BattleManager.Instance.CheakAreaWhenReConnet();
        DatingActionManager.Instance.OnResume();
        GuildCampAiManager.Instance.OnResume();
        // The last steps may be lost, and a gate opens only for who stands before it.
        if (Scene.IsOnMap && Scene.localPlayer is { } player) NetSender.Instance.SendRequestStopMove(player);
        ReturnToMap();
    }

    // What the map's own file has placed, the player's followers and the models in panels are kept.
    private static void RemoveServerObjects()
    {
        ReadOnlySpan<List<Character>> lists =
        [
            Scene.monsters, Scene.mirrorMonster, Scene.summons, Scene.remotePlayers, Scene.mirrorPlayers, Scene.collections, Scene.dropBuff,
            Scene.dropItems, Scene.carriers, Scene.attackableObjects, Scene.ActiveDungeon, Scene.PassiveDungeon,
        ];
        foreach (var list in lists) ClearCharacter(list);
        if (Scene.localPlayer is { } own)
        {
            own.ClearTargetList();
            own.OnRevive();
            own.ClearBuff();
            if (own.IsOnConvoyCar()) own.TeleportToConvoyCar();
        }
        ConvoyManager.Instance.ReconectNotifyRefresh();
    }

    private static void ClearCharacter(List<Character> characters)
    {
        // Removing a character may remove others from the list too.
        for (var i = characters.Count - 1; i >= 0; i = Math.Min(i, characters.Count) - 1)
            if (!Scene.IsOfMapFile(characters[i].code)) Scene.PostRemove(characters[i].code);
    }

    private static void ReturnToMap()
    {
        var isLoading = !Scene.IsLoadingAllOk && !DownLoadAssetHelper.IsDownloadLevelLimitAssets;
        var mustLeave = BattleManager.Instance.RequestServer || Scene.MapVariant == EMapAI1.Boom
            || (isLoading && Scene.currentMapAI is EMapAI.LoversFB or EMapAI.Dwarf or EMapAI.Sprite);
        var isRepeated = Networker.Instance.Kept.Repeat(Networker.Instance, isLoading && !mustLeave);
        if (mustLeave && !isRepeated) NetSender.Instance.SendRequestEnterMap(0, 0);
    }

    public static void SendClientInfoToServer() => Networker.Instance.SendMessage(new U2GS_ClientHardInfo
    {
        m_loginConsumeTime = Clock.RealTime,
        m_network = Is4G() ? "4G" : "wifi",
        m_systemHardware = Device.Model,
        m_systemSoftware = Device.OperatingSystem,
        m_platID = (int)App.Platform,
    });

    public static void SendSystemInfoToServer() =>
        Networker.Instance.SendMessage(new U2GS_ClientHardInfoSummary { m_systemHardware = Device.Model, m_systemSoftware = Device.OperatingSystem });
}
