using Common;
using Network;
using Network.Messages;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

// The city that several servers share, and its gates to the border of each.
public partial class GameSceneManager
{
    /// <summary>The row of the first gate in the table of doors.</summary>
    public const int FirstBorderGate = 210;
    private const int BorderGates = 8, BorderBetweenServers = 2;

    private sealed partial class OfLogin
    {
        public readonly Dictionary<int, List<dragon_city_border>> BordersByGate = [];
        public List<dragon_city_border> Borders = [];
        public bool OpensPraisePanel;
    }

    private Dictionary<int, List<dragon_city_border>> transBorderDict => _login.BordersByGate;
    private List<dragon_city_border> transBorderList => _login.Borders;

    /// <summary>The next message about the statues should open their panel.</summary>
    public bool IsOpenPraisePanel => _login.OpensPraisePanel;

    public bool IsInStormDC => mapId == StormDCMapId;
    public bool IsInStormDCBorder => mapId == BorderMapId;
    public int CurrBorderServerId => StoredSettings.GetInt("ServerID", 0);

    private static LuaScriptManager? Scripts() => LuaScriptManager.Instance.OrNull();

    /// <summary>2 on the border maps between servers; -1 while no scripts are running.</summary>
    public int GetBorderType() => Scripts()?.CallPushBInt("StormDCManager.GetBorderType") ?? -1;

    // The borders are distributed among the gates.
    private void OnNetMessage(GS2U_dragon_city_info msg)
    {
        if (msg.m_error_code != 0 || msg.m_border_list is not { } borders)
        {
            if (msg.m_error_code != 0) LuaCallCS.ShowFloatErrorMessage((int)msg.m_error_code);
            return;
        }
        transBorderDict.Clear();
        foreach (var gate in borders.Index().GroupBy(border => border.Index % BorderGates, border => border.Item))
            transBorderDict[gate.Key] = [.. gate];
        _login.Borders = borders;
        // The gates are named after them.
        foreach (var gate in transferDoor)
        {
            HUDManager.Instance.RemoveHUD(gate);
            HUDManager.Instance.AddTeleportHUD(gate);
        }
        Scripts()?.CallPushWithVoid("StormDCManager.OpenStormDCPanel");
    }

    public List<dragon_city_border> GetStormDCAllBorder() => transBorderList;

    public List<dragon_city_border>? GetBorderListByTransIndex(int index) => transBorderDict.GetValueOrDefault(index);

    public int GetStormDCTransferCanGoCount(int index) => GetBorderListByTransIndex(index)?.Count ?? 0;

    /// <summary>The gate to a server's border; the first one for an unknown server.</summary>
    public int GetTransIndexByBorderId(int borderId) =>
        transBorderDict.FirstOrDefault(gate => gate.Value.Exists(border => border.m_server_id == borderId)).Key;

    public string GetStormDCTransferName(dragon_city_border? data) =>
        data == null ? "" : data.m_server_id == CurrBorderServerId ? LuaCallCS.String0("AutoExport2483") : data.m_server_name ?? "";

    public string GetStormDCTransferName(int borderId) => GetStormDCTransferName(transBorderList.Find(border => border.m_server_id == borderId));

    /// <summary>The text over a gate: a line for each border behind it.</summary>
    public string GetStormTransferDoorName(int index)
    {
        if (!IsInStormDC) return "";
        if (GetBorderListByTransIndex(index) is not { } borders) return "  ";
        return string.Join('\n', borders.Select(border => LuaCallCS.String1("longchengbianjing01", GetStormDCTransferName(border))));
    }

    public string GetStormTransferDoorName(Entity? entity) =>
        entity is TransferDoor door ? GetStormTransferDoorName(door.dataId - FirstBorderGate) : "";

    /// <summary>From another server's border the player can only return to the city. True when it is sent there.</summary>
    public bool TryReqToOtherMap()
    {
        if (GetBorderType() != BorderBetweenServers) return false;
        Scripts()?.CallPushWithVoid("StormDCManager.MoveToBorderTransStormDC");
        return true;
    }

    /// <param name="id">The server.</param>
    /// <param name="index">The door.</param>
    public void ReqGoBorder(ushort id, uint index)
    {
        if (TakeLeave())
            Networker.Instance.SendMessage(new U2GS_dragon_city_border_enter { m_server_id = id, m_index = index });
    }

    public void ReqGoStormDC()
    {
        if (!TakeLeave()) return;
        ReqStormDCStatueInfo(false);
        Networker.Instance.SendMessage(new U2GS_dragon_city_enter());
    }

    // The couple can't leave its own wedding.
    private static bool TakeLeave()
    {
        if (Scripts()?.CallPushBO("StormDCManager.JudgeIsWedding") is true) return false;
        Scripts()?.CallPushWithVoid("StormDCManager.ReqMainPanelInfo", false);
        return true;
    }

    public void ReqStormDCStatueInfo(bool isOpenPanel)
    {
        _login.OpensPraisePanel = isOpenPanel;
        Networker.Instance.SendMessage(new U2GS_dragon_city_statue_info());
    }
}
