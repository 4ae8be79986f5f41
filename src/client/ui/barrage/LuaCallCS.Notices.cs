namespace Mirad;

public static partial class LuaCallCS
{
    /// <inheritdoc cref="MarryNoticePanel.ShowNoticeMessage"/>
    public static void ShowMarryNotice(string message) => BattleUIManager.Instance.ShowMarryNotice(message);
}
