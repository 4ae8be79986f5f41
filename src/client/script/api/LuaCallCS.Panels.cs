namespace Mirad;

/// <summary>Opening, finding and closing panels, and the panels that show notices.</summary>
public static partial class LuaCallCS
{
    public static UpFloatTextPanel? GetUpFloatTextPanel() => Unbuilt.Report<UpFloatTextPanel?>();

    /// <summary>Shows a notice that rises and fades.</summary>
    public static void ShowFloatText(string name) => Unbuilt.Report();

    /// <summary>The same for a key of the text table.</summary>
    public static void ShowFloatTextByName(string name) => Unbuilt.Report();

    public static LuaUIBaseExecutor? TryOpenUIScene(string panelName, int sortLayerID, string luaPath, int cameraLayer = 0, bool play = true,
        bool persistentPanel = false) => Unbuilt.Report<LuaUIBaseExecutor?>();

    public static LuaUIBaseExecutor? TryOpenPanel(string panelName, string luaPath = "", bool play = true) =>
        TryOpenUIScene(panelName, 100, luaPath, 0, play);

    public static void TryCloseUIScene(string panelName, bool play = true) => Unbuilt.Report();
    public static void TryClosePanel(string panelName, bool play = true) => TryCloseUIScene(panelName, play);
    public static void TryHideUIScene(string panelName, bool play = false) => Unbuilt.Report();
    public static void TryShowUIScene(string panelName, bool play = false) => Unbuilt.Report();
    public static void ShowWaitMsgPanel(string str = "") => Unbuilt.Report();
    public static void CloseWaitMsgPanel() => Unbuilt.Report();
    public static void ShowWaitPanelBlackGround(bool enable) => Unbuilt.Report();
    public static void ShowSampeWait() => Unbuilt.Report();
    public static void CloseSampleWait() => Unbuilt.Report();
    public static void CloseWaitPanel() => Unbuilt.Report();
}
