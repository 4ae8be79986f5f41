using Network.Messages;

namespace Mirad;

// Lines: a crowded map runs in several parallel copies.
public partial class GameSceneManager
{
    private void BindLines()
    {
        Bind<GS2U_GetMapLineInfoRet>(OnNetMessage);
        Bind<GS2U_ChangeMapLineRet>(OnNetMessage);
    }

    private static void OnNetMessage(GS2U_GetMapLineInfoRet msg)
    {
        if (msg.m_err_code != 0) Log.Error($"错误信息result  {msg.m_err_code}"); // "Error"
        // The panel may have closed since it asked.
        if (UIManager.Instance.FindUISceneByName<MapNamePanel>("MapNamePanel") is not { } panel) return;
        var isHint = panel.IsShowGuide;
        // A further answer belongs to the hint, for which the panel asks on its own.
        (panel.Lines, panel.IsShowGuide) = (default, true);
        if (msg.m_err_code == 0) ShowLines(panel, msg.m_line_list ?? [], isHint);
    }

    private void OnNetMessage(GS2U_ChangeMapLineRet msg)
    {
        if (msg.m_err_code == 0) return;
        Log.Error($"换线失败：{msg.m_err_code}"); // "Changing the line failed"
        // Who loses the connection on the way to a line asks for it again, and is there already.
        if (IsOnMap) LuaCallCS.ShowFloatErrorMessage((int)msg.m_err_code);
    }

    private static void ShowLines(MapNamePanel panel, List<MapLineInfo> lines, bool isHint)
    {
        if (isHint)
        {
            if (lines.Count > 1) panel.ShowGuide();
        }
        else if (lines.Count > 1) BattleUIManager.Instance.SetMapLineInfo(lines, (byte)BattleManager.Instance.MapLine);
        else LuaConfigManager.Instance.ShowPopupText(LuaCallCS.String0("Change_Line_Text1"));
    }
}
