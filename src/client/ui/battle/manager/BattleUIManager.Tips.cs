namespace Mirad;

// Banners, messages and questions.
public sealed partial class BattleUIManager
{
    public void SetTaskType(TaskTargetType type) => Tell(m_battleTipPanel, panel => panel.SetTaskType(type));

    /// <summary>Shows the map's objective if it has this trigger.</summary>
    public void EnterTaskType(TaskTargetType type) => Tell(m_battleTipPanel, panel => panel.EnterTaskType(type));

    /// <summary>Called when the map moves the player elsewhere.</summary>
    public void StopBattleTip() => m_battleTipPanel.Get()?.EndTaskVFX();

    public void SafeTriggerTip(bool isIn) => Tell(m_battleTipPanel, panel => panel.SafeTriggerTip(isIn));

    /// <summary>Counts down to the start of the fight. Doesn't wait for the other panels.</summary>
    public void ShowStartCountDown(int time)
    {
        if (!QueueIfLoading(() => ShowStartCountDown(time))) RequireBattleTips()?.ShowStartCountDown(time);
    }

    public void HideStartCountDown() => m_battleTipPanel.Get()?.HideStartCountDown();

    /// <summary>Shows a countdown in large digits. While the map is loading, it becomes the countdown to the start.</summary>
    public void ShowBattleCountDown(int time, string des)
    {
        if (!QueueIfLoading(() => ShowStartCountDown(time))) RequireBattleTips()?.ShowBattleStartCountDown(time, des);
    }

    public void HideBattleCountDown() => m_battleTipPanel.Get()?.HideBattleStartCountDown();

    /// <summary>Shows a hint on the controls, on the guide map.</summary>
    public void ShowPlayerOperation() => m_battleTipPanel.Get()?.InitPlayerOperation();

    /// <summary>Shows once how much this map increases the player's strength.</summary>
    /// <param name="value">The previous strength.</param>
    public void ShowMapBattleValue(ulong value)
    {
        if (QueueIfNotReady(() => ShowMapBattleValue(value))) return;
        if (!m_openBattleValue) m_battleTipPanel.Get()?.ShowBattleValue(value);
        m_openBattleValue = true;
    }

    public void ShowVFXTips(string vfxPath) => m_battleTipPanel.Get()?.ShowVFXTip(vfxPath);

    public void ShowSpecTips(string text) => m_specTipPanel.Get()?.ShowSpecTips(text);
    public void ShowSpecTips(string text, string sprite) => m_specTipPanel.Get()?.ShowSpecTips(text, sprite);
    public void ShowTextTips(string text, float stime) => m_specTipPanel.Get()?.ShowTextTips(text, stime);

    public void ShowLocalInfoText(string? text) => ShowLocalInfoText([text ?? ""]);

    public void ShowLocalInfoText(List<string>? text) => Tell(m_localInfoPanel, panel =>
    {
        panel.active = true;
        panel.PopTip(text);
    });

    public void ShowCollectionProcess(float time, bool isCollection, string playerNmae = "") => m_collectionProcess.Get()?.InitProcess(time);
    public void HideCollectionProcess() => m_collectionProcess.Get()?.HideProcess();

    /// <param name="showToggle">If true, shows a "don't ask again" option.</param>
    /// <param name="framePath">The key for storing that option.</param>
    public void OpenMessageBox(string content, string ok, string cancel, Action? okCall, Action? cancelCall, bool showToggle, string framePath) =>
        m_standardMessageBox.Get()?.OpenMessageBox(content, ok, cancel, okCall, cancelCall, showToggle, framePath);

    public void OpenConfirmBox(string content, string ok, Action? okCall) =>
        Tell(m_standardMessageBox, panel => panel.OpenConfirmBox(content, ok, okCall));

    private BattleTipPanel? RequireBattleTips()
    {
        if (m_battleTipPanel.Get() == null) InitBattleTipPanel();
        return m_battleTipPanel.Get();
    }
}
