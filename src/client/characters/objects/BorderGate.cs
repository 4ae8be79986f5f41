using Mirad;

namespace VeRazov;

/// <summary>Gates of the city that several servers share. One that leads to more than one of them lets the player choose.</summary>
static class BorderGate
{
    private const string Panel = "StormDragonCityTransferPanel", Script = "StormDCManager";

    // The gate that has opened the panel.
    private static TransferDoor? s_offering;

    public static bool HasChoice(int door) => GameSceneManager.Instance.GetStormDCTransferCanGoCount(door - GameSceneManager.FirstBorderGate) >= 2;

    public static void Offer(TransferDoor door, bool inside)
    {
        var panel = UIManager.Instance.FindUISceneByName(Panel);
        bool open = panel != null;
        if (inside)
        {
            if (open || s_offering != null) return;
            s_offering = door;
            LuaConfigManager.Instance.GetCfg(Script)?.Get<LuaFunction>("OpenStormDragonCityTransferPanel")?.Call(door);
            return;
        }
        if (s_offering != door) return;
        if (open) UIManager.Instance.CloseScene(panel);
        s_offering = null;
    }

    public static ushort? FirstServer(int door) =>
        GameSceneManager.Instance.GetBorderListByTransIndex(door - GameSceneManager.FirstBorderGate) is [var first, ..] ? first.m_server_id : null;

    public static bool IsCityOpen() => LuaConfigManager.Instance.GetCfg(Script)?.Get<LuaFunction>("isOpen")?.CallWithO_O(true) is true;
}
