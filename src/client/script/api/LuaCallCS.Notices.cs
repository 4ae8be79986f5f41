using Common;

namespace Mirad;

/// <summary>The game's common panels: notices, announcements and waiting. They are opened at the first use.</summary>
public static partial class LuaCallCS
{
    private static MarqueeNotice? noticePanel;
    private static FloatTextExPanel? frep;
    private static UpFloatTextPanel? uftp;
    private static PopTwoSideNotice? popTwoSidePanel;
    private static WaitMsgPanel? waitPanel;
    private static SampleWait? sampleWait;
    private static WaitPanel? waitPanel2;

    private static T? Shared<T>(ref T? panel, string name, int cameraLayer = 0, int order = OrdinaryOrder, bool persistent = true) where T : UIScene,
        new()
    {
        // A panel that the manager no longer knows was closed with its UI, so a new one is opened.
        if (panel == null || UIManager.Instance.FindUISceneByName(name) != panel)
            panel = UIManager.Instance.OpenScene<T>(name, cameraLayer, order, persistent);
        return panel != null ? panel : null;
    }

    // Finds the panel without opening it, for functions that only close it.
    private static T? IfOpen<T>(ref T? panel, string name) where T : UIScene => panel = UIManager.Instance.FindUISceneByName<T>(name).OrNull();

    public static UpFloatTextPanel? GetUpFloatTextPanel() => Shared(ref uftp, "UpFloatText", 3, 2000);

    /// <summary>Shows a floating message.</summary>
    public static void ShowFloatText(string? name)
    {
        if (!string.IsNullOrEmpty(name)) GetUpFloatTextPanel()?.ShowText(name);
    }

    public static void ShowFloatText(string? name, float x, float y, float z)
    {
        if (!string.IsNullOrEmpty(name)) GetUpFloatTextPanel()?.ShowText(name, new Vector3(x, y, z));
    }

    /// <summary>The same for a key of the text table.</summary>
    public static void ShowFloatTextByName(string? name) => GetUpFloatTextPanel()?.ShowText(TextManager.Instance.GetStringByName(name));

    /// <summary>Shows the message for an error code of the server; 0 is ignored.</summary>
    public static void ShowFloatErrorMessage(int code)
    {
        if (code != 0) ShowFloatText(ErrorMessageData.Get(code)?.ErrorString ?? String0("BranchAuto2342") + code);
    }

    public static void ClearFloatText() => IfOpen(ref uftp, "UpFloatText")?.ClearAllChache();

    /// <param name="delay">In seconds.</param>
    public static void ShowFrepText(string str, Transform? pos, float delay = 0.3f, int showType = 1) =>
        Shared(ref frep, "FloatTextExPanel")?.ShowText(str, showType, pos, delay);

    public static PopTwoSideNotice? GetPopTwoSidePanel() => Shared(ref popTwoSidePanel, "PopTwoSideUI");

    public static void ShowMarquee(string str, int times = 1) => Shared(ref noticePanel, "Marquee", persistent: false)?.ShowMarquee(str, times);

    public static void ClearMarquee()
    {
        if (noticePanel != null) noticePanel.ClearMarquee();
    }

    public static void ShowWaitMsgPanel(string str = "") => Shared(ref waitPanel, "WaitForMsg", 3, 3000)?.ShowPanel(str);
    public static void CloseWaitMsgPanel() => IfOpen(ref waitPanel, "WaitForMsg")?.HideUIScene();
    public static void ShowWaitPanelBlackGround(bool enable) => Shared(ref waitPanel, "WaitForMsg", 3, 3000)?.ShowBlackGround(enable);

    public static void ShowWait4Click() => Shared(ref sampleWait, "SampleWait", 1, 1799)?.SetActive(true);

    public static void ShowSampeWait()
    {
        ShowWait4Click();
        if (sampleWait != null) sampleWait.InitEffect();
    }

    public static void CloseSampleWait() => IfOpen(ref sampleWait, "SampleWait")?.SetActive(false);

    /// <summary>Blocks the UI while waiting for a response; the action is called after a time-out.</summary>
    public static void ShowWaitPanel(Action? action, float retimes = 3, float pertime = 3, string str = "") =>
        Shared(ref waitPanel2, "WaitForMsg2")?.ShowPanel(action, retimes, pertime, str);

    public static void CloseWaitPanel() => IfOpen(ref waitPanel2, "WaitForMsg2")?.HideUIScene();
}
