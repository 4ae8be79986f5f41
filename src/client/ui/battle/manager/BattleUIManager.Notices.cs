using Common;

namespace Mirad;

// Notices with countdowns. In their texts, {0} stands for the time left.
public sealed partial class BattleUIManager
{
    private const string OpensIn = "BranchAuto1448", BossComesIn = "BranchAuto1449";

    /// <summary>Shows the scripts' last count-down once the panels exist.</summary>
    private Action? _earlyPop;

    private PopTips? m_activeOpenTip, m_createBossTip, m_leaveTimeTip, pop;

    private static double ServerTime => LuaScriptManager.GetInstance().serverTime;

    /// <summary>A free notice; null on maps without notices.</summary>
    public PopTips? GetFinalPopTip() => m_popTipsPanel.Get()?.GetFinalPopTip();

    public void PopTip(string text) => m_popTipsPanel.Get()?.PopTip(text);

    /// <summary>Null if it is queued until the panels exist, and on maps without notices.</summary>
    public PopTips? PopCountDownTip(string text, float time)
    {
        var end = ServerTime + time;
        if (!QueueIfNotReady(_earlyPop = ShowRest)) return PopCountDownTipForLua(text, time, null);
        return null;

        void ShowRest()
        {
            if (end > ServerTime) PopCountDownTipForLua(text, (float)(end - ServerTime), null);
        }
    }

    public void PopCountDownTip(string text, float time, LuaFunction? call)
    {
        var end = ServerTime + time;
        if (QueueIfNotReady(ShowRest)) return;
        if (m_popTipsPanel.Get() is { } panel) panel.PopTip(text, time, call);
        // Cities have no notices, but the script still waits for the end.
        else Root.UILoadingCoro!.StartTask(KivoUtils.Wait(() => call?.Tell(), time));

        void ShowRest()
        {
            if (end > ServerTime) PopCountDownTip(text, (float)(end - ServerTime), call);
            else call?.Tell();
        }
    }

    public void PopCountDownTip(string text, float time, Action? call) => m_popTipsPanel.Get()?.PopTip(text, time, call);

    /// <summary>A count-down that <see cref="DestroyPopTips"/> ends.</summary>
    public PopTips? PopCountDownTipForLua(string text, float time, LuaFunction? call) =>
        m_popTipsPanel.Get() is { } panel ? pop = panel.PopTip(text, time, call) : null;

    public void DestroyPopTips()
    {
        if (_earlyPop != null) m_cacheList.Remove(_earlyPop);
        Drop(ref pop);
    }

    /// <summary>Counts down to the appearance of a boss.</summary>
    /// <param name="time">In seconds of server time.</param>
    public void SetCreateBossTime(int time) => Tell(m_popTipsPanel, _ => CountTo(ref m_createBossTip, time, BossComesIn));

    /// <param name="time">Seconds from now.</param>
    public void SetBossTime(int time) => CountTo(ref m_createBossTip, ServerTime + time, BossComesIn);

    public void CloseCreateBossTime() => Drop(ref m_createBossTip);

    /// <summary>Counts down to the opening of an activity.</summary>
    /// <param name="time">In seconds of server time.</param>
    public void SetActiveOpenTime(int time) => CountTo(ref m_activeOpenTip, time, OpensIn);

    /// <param name="time">Seconds from now.</param>
    public void SetActiveTime(int time) => CountTo(ref m_activeOpenTip, ServerTime + time, OpensIn);

    public void CloseActiveOpenTime() => Drop(ref m_activeOpenTip);

    /// <summary>Counts down to the end of the map.</summary>
    public void RefreshLeaveTime() => Tell(m_popTipsPanel, panel =>
    {
        var seconds = BattleManager.Instance.CountDown;
        if (m_leaveTimeTip is { IsAlive: true }) m_leaveTimeTip.SetTime(seconds);
        else m_leaveTimeTip = panel.PopTip(LuaCallCS.String0("DemonSquare_Desc44"), seconds);
    });

    public void ClearLeaveTime() => Drop(ref m_leaveTimeTip);

    private void CountTo(ref PopTips? tip, double end, string key)
    {
        if (end <= ServerTime) return;
        if (tip is not { IsAlive: true }) tip = GetFinalPopTip();
        tip?.CountTo(LuaCallCS.String0(key), end);
    }

    private static void Drop(ref PopTips? tip)
    {
        tip?.Delete();
        tip = null;
    }
}
