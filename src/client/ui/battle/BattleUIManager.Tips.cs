using VeRazov;

namespace Mirad;

// Tips, count-downs and questions.
public sealed partial class BattleUIManager
{
    private PopTips? m_createBossTip, m_leaveTimeTip, m_activeOpenTip, pop;

    public void SetTaskType(TaskTargetType type)
    {
        if (!TooEarly(() => SetTaskType(type))) Panel<BattleTipPanel>()?.SetTaskType(type);
    }

    /// <summary>The moment has come at which the map shows its aim, if this is its kind.</summary>
    public void EnterTaskType(TaskTargetType type)
    {
        if (!TooEarly(() => EnterTaskType(type))) Panel<BattleTipPanel>()?.EnterTaskType(type);
    }

    public void SafeTriggerTip(bool safe)
    {
        if (!TooEarly(() => SafeTriggerTip(safe))) Panel<BattleTipPanel>()?.SafeTriggerTip(safe);
    }

    /// <summary>Counts down to the start of the fight.</summary>
    public void ShowStartCountDown(int seconds)
    {
        if (!TooEarly(() => ShowStartCountDown(seconds))) Panel<BattleTipPanel>()?.ShowStartCountDown(seconds);
    }

    public void HideStartCountDown() => Panel<BattleTipPanel>()?.HideStartCountDown();

    public void ShowBattleCountDown(int seconds, string text)
    {
        if (!TooEarly(() => ShowBattleCountDown(seconds, text))) Panel<BattleTipPanel>()?.ShowBattleStartCountDown(seconds, text);
    }

    /// <summary>The player is put somewhere else by the map.</summary>
    public void StopBattleTip() => Panel<BattleTipPanel>()?.EndTaskVFX();

    public void ShowVFXTips(string path) => Panel<BattleTipPanel>()?.ShowVFXTip(path);

    public void ShowPKType() => Panel<BattleTipPanel>()?.RefreshPKTip();

    /// <summary>The tip comes with <see cref="ShowPKType"/>.</summary>
    public void ChangePKMode(PKFlag mode) { }

    public void ShowSpecTips(string text, string icon = "") => Panel<SpecTipPanel>()?.ShowSpecTips(text, icon);
    public void ShowTextTips(string text, float seconds) => Panel<SpecTipPanel>()?.ShowTextTips(text, seconds);
    public void ShowLocalInfoText(string text) => Panel<LocalInfoPanel>()?.PopTip(text);

    public void ShowCollectionProcess(float seconds, bool collecting) => Panel<CollectionProcess>()?.InitProcess(seconds);
    public void HideCollectionProcess() => Panel<CollectionProcess>()?.HideProcess();

    /// <summary>A notice that is not shown yet; null on maps without notices.</summary>
    public PopTips? GetFinalPopTip() => Panel<PopTipsPanel>()?.GetFinalPopTip();

    /// <param name="text">{0} stands for the time left.</param>
    public void PopCountDownTip(string text, float seconds, LuaFunction? ended = null)
    {
        if (!TooEarly(() => PopCountDownTip(text, seconds, ended))) pop = Panel<PopTipsPanel>()?.PopTip(text, seconds, ended == null ? null : ended.CallV_V);
    }

    public void DestroyPopTips() => Drop(ref pop);
    public void ClearLeaveTime() => Drop(ref m_leaveTimeTip);
    public void CloseCreateBossTime() => Drop(ref m_createBossTip);
    public void CloseActiveOpenTime() => Drop(ref m_activeOpenTip);

    /// <summary>Counts down to the coming of a boss.</summary>
    /// <param name="time">In seconds of the server.</param>
    public void SetCreateBossTime(int time)
    {
        if (!TooEarly(() => SetCreateBossTime(time))) CountTo(ref m_createBossTip, time, "BranchAuto1449");
    }

    public void SetActiveOpenTime(int time) => CountTo(ref m_activeOpenTip, time, "BranchAuto1448");

    /// <summary>Counts down to the end of the map.</summary>
    public void RefreshLeaveTime()
    {
        if (TooEarly(RefreshLeaveTime)) return;
        var seconds = BattleManager.Instance.CountDown;
        if (m_leaveTimeTip is { IsAlive: true }) m_leaveTimeTip.SetTime(seconds);
        else m_leaveTimeTip = Panel<PopTipsPanel>()?.PopTip(LuaCallCS.String0("DemonSquare_Desc44"), seconds, null);
    }

    public void OpenMessageBox(string content, string ok, string cancel, Action? okCall, Action? cancelCall, bool showToggle, string framePath) =>
        Panel<StandardMessageBox>()?.OpenMessageBox(content, ok, cancel, okCall, cancelCall, showToggle, framePath);

    public void OpenConfirmBox(string content, string ok, Action? okCall) => Panel<StandardMessageBox>()?.OpenConfirmBox(content, ok, okCall);

    public void OnScreenChange() => Call("OnScreenChange");

    // The panel of talking bosses is still to come.
    public void BossTalk(int talk) => Unbuilt.Report();
    public void SystemTip(string text, int head) => Unbuilt.Report();

    private void CountTo(ref PopTips? tip, int time, string key)
    {
        if (time <= LuaScriptManager.GetInstance().serverTime) return;
        if (tip is { IsAlive: true }) tip.SetServerTime(time);
        else if (GetFinalPopTip() is { } fresh)
        {
            tip = fresh;
            tip.CountTo(LuaCallCS.String0(key), time);
        }
    }

    private static void Drop(ref PopTips? tip)
    {
        tip?.Delete();
        tip = null;
    }
}
