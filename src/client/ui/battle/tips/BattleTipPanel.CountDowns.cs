/*
 * Runs two independent countdowns of the battle tip panel. The start countdown can hold the fight
 * through Scene.FightHold; UpdateStartCountDown runs it down frame by frame, and
 * HideStartCountDown then releases the hold and, on some maps, starts a guide script. The digits
 * are counted in whole seconds by SecondUpdate and affect only their own text and object.
 * DestroyUI calls EndStartCountDown directly, so closing the panel releases the fight without
 * starting the guide.
 */
namespace Mirad;

// Two countdowns: the map's own effect before its fight, and large digits for activities.
public sealed partial class BattleTipPanel
{
    private const string ArenaCountDown = "UI/Fx_UI_jjc_daojishi";
    private const int FirstArenaGuide = 2350001, LastArenaGuide = 2350007, ArenaGuide = 1600;

    [Child("Panel/StartCountDown")] private readonly Transform m_countDown = null!;
    [Child("Panel/StartCountDown/BattleCountDown")] private readonly GameObject m_battleCountDown = null!;
    [Child("Panel/StartCountDown/BattleCountDown/num")] private readonly Text m_countNumText = null!;
    [Child("Panel/StartCountDown/BattleCountDown/Text")] private readonly Text _countText = null!;

    private VFXBase? m_countDownVFX;
    private float m_countDownTime;
    private int m_battleCountDownTime;

    public void ShowStartCountDown(int time)
    {
        // A time below 1 must hold nothing: Ends ignores a timer that is already at zero, so the
        // hold would not be released.
        if (time < 1) return;
        StopVFX(ref m_countDownVFX);
        if (Map?.ShowCountVFX is { Length: > 0 } effect) m_countDownVFX = PlayVFX("Prefabs/VFX/" + effect, m_countDown);
        if (Map?.ShowCountVFX == ArenaCountDown) SFXManager.Instance.Play2DSound("*daojishi");
        if (Map is { ShowCountVFX.Length: > 0, CountingHideUI: 0 }) HideAllUI();
        m_countDownTime = time;
        if (Map?.CountingMove == 0) Scene.FightHold.Set(Holder.CountDown, true);
    }

    public void HideStartCountDown()
    {
        EndStartCountDown();
        if (Scene.mapId is >= FirstArenaGuide and <= LastArenaGuide) StartArenaGuide();
    }

    /// <param name="des">The text below the digits.</param>
    public void ShowBattleStartCountDown(int time, string des = "")
    {
        if (time < 1) return;
        m_battleCountDownTime = time;
        // An empty text leaves the one from the previous countdown in place.
        if (!string.IsNullOrEmpty(des)) _countText.Value = des;
        m_countNumText.Value = $"{time}";
        m_battleCountDown.SetActive(true);
    }

    public void HideBattleStartCountDown()
    {
        m_battleCountDownTime = 0;
        m_battleCountDown.SetActive(false);
    }

    public override void SecondUpdate()
    {
        // At 1 the next tick hides the digits instead of showing 0: a start at 3 shows 3, 2, 1 and
        // is then gone.
        if (m_battleCountDownTime == 1) HideBattleStartCountDown();
        else if (m_battleCountDownTime > 1) m_countNumText.Value = $"{--m_battleCountDownTime}";
    }

    private void UpdateStartCountDown(float time)
    {
        // Ends is true only in the frame in which the time reaches zero, so this runs once per
        // countdown.
        if (Ends(ref m_countDownTime, time)) HideStartCountDown();
    }

    private void EndStartCountDown()
    {
        // Clearing the time keeps UpdateStartCountDown from ending the countdown a second time
        // after an early end.
        m_countDownTime = 0;
        Scene.FightHold.Set(Holder.CountDown, false);
        // Scripts leave the start of the fight to the count-down.
        if (Map?.CountingMove == 0) Scene.SetCombatWait(false);
        if (Map?.CountingHideUI == 0) ShowHideUI();
        StopVFX(ref m_countDownVFX);
    }

    // A dialogue holds up the count-down, and the player can't end it without its panel.
    private void HideAllUI() => UIManager.Instance.ClearScreen(Holder.CountDown, this, DialogueAction.Panel);

    private static void ShowHideUI()
    {
        UIManager.Instance.GiveScreenBack(Holder.CountDown);
        UIManager.Instance.ShowBeHideScene();
    }

    private static void StartArenaGuide()
    {
        using var guide = LuaScriptManager.GetInstance().RunLua("manager/GuideTask.lua")?.RawGetFunction("GuideFromServer");
        guide?.Tell(ArenaGuide);
    }
}
