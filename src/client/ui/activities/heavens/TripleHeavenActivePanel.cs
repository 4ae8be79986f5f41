/*
 * Turns the server's start time and the map's HeavenPlan into countdown lines and tips that are
 * refreshed every second. BattleHeavenState sets m_openTime and _plan together, and SecondUpdate
 * does nothing before that. UpdateTimes switches once from Ready to Open and chooses the lines for
 * the boss, the end and the next heaven. Collection points follow their own messages. Their tip
 * also depends on m_bossRefreshed and m_collectionRefreshed, so it is updated after the times.
 */
namespace Mirad;

/// <summary>Countdowns of the three heavens: the fight, the next heaven, collection points, the boss and the end; also the score.</summary>
public sealed class TripleHeavenActivePanel : ActivityPanel
{
    private const string Lines = "Prompt/Group/";
    private const int ClosingSeconds = 5;
    private const float RollingSeconds = 0.5f;

    [Child("Prompt")] private readonly GameObject m_promptObj = null!;
    [Child("Rank")] private readonly Button m_rankObj = null!;
    [Child("Rule")] private readonly Button m_ruleObj = null!;
    [Child("Score")] private readonly GameObject m_scoreObj = null!;
    [Child("Score/MyScore/Count")] private readonly Text m_scoreText = null!;
    [Child(Lines + "BossTime")] private readonly Transform m_bossTimeObj = null!;
    [Child(Lines + "EndTime")] private readonly Transform m_endTimeObj = null!;
    [Child(Lines + "CollectionTime")] private readonly Transform m_collectionTimeObj = null!;
    [Child(Lines + "CollectionCount")] private readonly Transform m_collectionCountObj = null!;
    [Child(Lines + "2stHeavenTime")] private readonly Transform m_secondHeavenTimeObj = null!;
    [Child(Lines + "2stOpened")] private readonly Transform m_secondOpenedObj = null!;
    [Child(Lines + "3stHeavenTime")] private readonly Transform m_thirdHeavenTimeObj = null!;
    [Child(Lines + "3stOpened")] private readonly Transform m_thirdOpenedObj = null!;
    [Child(Lines + "OpenAll")] private readonly Transform m_openAll = null!;

    private readonly HeldTip m_readyTimeTip = new(), m_collectionTimeTip = new(), m_closeTip = new();

    // Null until the server has sent the start time.
    private HeavenPlan? _plan;
    /// <summary>
    /// The first two are moments in server time; m_closeTime is a number of seconds left.
    /// </summary>
    private int m_openTime, m_collectionServerTime, m_closeTime;
    private uint m_currentScore;
    private EHeavenState m_currentState;
    private bool m_bossRefreshed, m_collectionRefreshed;

    private enum EHeavenState { UnOpen = 0, Ready = 1, Open = 2 }

    private bool IsFighting => m_currentState == EHeavenState.Open;

    protected override void InitBattleUI()
    {
        m_rankObj.Clicked.Add(OpenRankPanel);
        m_ruleObj.Clicked.Add(OpenRulePanel);
        // No fight has started yet, so this leaves only the rule button of the four objects it
        // switches.
        ShowFight();
    }

    /// <param name="start">In seconds of server time, like all times in messages.</param>
    public void BattleHeavenState(uint start)
    {
        (m_openTime, _plan) = ((int)start, HeavenPlan.OfThisMap());
        (m_collectionRefreshed, m_closeTime) = (false, 0);
        m_collectionTimeObj.Show(false);
        m_openAll.Show(_plan.m_currentType == BattleHeavenType.ThirdHeaven);
        // Fills the lines at once instead of waiting for the next second.
        UpdateTimes(_plan);
    }

    /// <summary>The time at which the next collection points appear.</summary>
    public void HeavenCollectionTime(uint time)
    {
        m_collectionServerTime = (int)time;
        // A time that has already passed doesn't bring the countdown line back.
        if (CollectionTime > 0) ShowCollection(areOut: false);
        UpdateCollectionTime();
        UpdateCollectionTip();
    }

    public void HeavenCollectionCount(uint count)
    {
        m_collectionCountObj.Write("Text", $"{count}");
        // Before the boss appears, a count of 0 leaves the current line alone, so a running
        // countdown isn't replaced. Afterwards the count is shown even at 0.
        if (count != 0 || m_bossRefreshed) ShowCollection(areOut: true);
    }

    public void ShowMyScore(uint score)
    {
        // Rolls from the previous score, so it must run before m_currentScore is overwritten.
        UIComponentAnim.Instance.Add(m_scoreText, m_currentScore, score, RollingSeconds);
        m_currentScore = score;
        m_scoreText.Value = $"{score}";
        BattleManager.Instance.HeavyScore = (int)score;
    }

    public void ActiveTimeUp()
    {
        m_closeTime = ClosingSeconds;
        // Shows 5 immediately; each SecondUpdate then shows one less, and the tip closes after 1.
        UpdateCloseTip();
    }

    public override void SecondUpdate()
    {
        if (_plan == null) return;
        UpdateTimes(_plan);
        // UpdateTimes has already run, so the second in which the fight starts closes this tip
        // instead of showing 0.
        if (m_currentState != EHeavenState.Ready) CloseReadyTip();
        else m_readyTimeTip.Show("Heaven_Desc23", Until(_plan.m_readyConfigTime));
        UpdateCollectionTip();
        UpdateCloseTip();
    }

    public void CloseReadyTip() => m_readyTimeTip.Close();

    public void CloseCollectionTip() => m_collectionTimeTip.Close();

    public void CloseTimeUpTip() => m_closeTip.Close();

    private static void OpenRankPanel() => ScriptTables.Tell("TripleHeavenManager", "openRankPanel");

    private static void OpenRulePanel() => Scripts.CallPushWithVoid("CommonNotice.ShowHelpByContent", Text("Heaven_Desc1"));

    /// <summary>
    /// Zero or less once the points are due. It is also negative while no time has been received,
    /// so checks for a positive value cover both cases.
    /// </summary>
    private int CollectionTime => m_collectionServerTime - GetServerTime();

    /// <summary>Seconds until this time after the activity's start; negative afterwards.</summary>
    private int Until(int secondsAfterStart) => m_openTime + secondsAfterStart - GetServerTime();

    private void UpdateTimes(HeavenPlan plan)
    {
        // Open is never left again, so StartFight and its guide run once in the panel's life.
        if (!IsFighting) m_currentState = EHeavenState.Ready;
        if (!IsFighting && Until(plan.m_readyConfigTime) < 1) StartFight();
        // The boss's time counts from the start of the fight, so the preparation is added: 60 and
        // 600 make 660 seconds after the opening.
        var boss = Until(plan.m_readyConfigTime + plan.m_bossConfigTime);
        // At exactly 0 the countdown is still shown; a second later the line for the end takes its
        // place.
        m_bossRefreshed = boss < 0;
        ShowTime(m_bossTimeObj, !m_bossRefreshed, boss);
        ShowTime(m_endTimeObj, m_bossRefreshed, Until(plan.m_endConfigTime));

        // Also counted from the start of the fight. The first heaven shows it for the second, the
        // second for the third, and the third shows neither line.
        var next = Until(plan.m_readyConfigTime + plan.NextHeaven);
        ShowTime(m_secondHeavenTimeObj, plan.m_currentType == BattleHeavenType.FirstHeaven && next >= 0, next);
        m_secondOpenedObj.Show(plan.m_currentType == BattleHeavenType.FirstHeaven && next < 0);
        ShowTime(m_thirdHeavenTimeObj, plan.m_currentType == BattleHeavenType.SecondHeaven && next >= 0, next);
        m_thirdOpenedObj.Show(plan.m_currentType == BattleHeavenType.SecondHeaven && next < 0);
        UpdateCollectionTime();
    }

    private static void ShowTime(Transform line, bool shown, int seconds)
    {
        line.Show(shown);
        if (shown) line.Write("Text", CovertTimeToString(seconds));
    }

    private void StartFight()
    {
        // Set before ShowFight, which reads the state through IsFighting.
        m_currentState = EHeavenState.Open;
        ShowFight();
        Manager.ShowHeavyGuide();
    }

    private void ShowFight()
    {
        m_promptObj.SetActive(IsFighting);
        m_rankObj.Show(IsFighting);
        m_scoreObj.SetActive(IsFighting);
        m_ruleObj.Show(!IsFighting);
    }

    private void ShowCollection(bool areOut)
    {
        m_collectionRefreshed = areOut;
        m_collectionCountObj.Show(areOut);
        m_collectionTimeObj.Show(!areOut);
    }

    private void UpdateCollectionTime()
    {
        // Once the points are due, the last text is left as it is.
        if (CollectionTime > 0) m_collectionTimeObj.Write("Text", CovertTimeToString(CollectionTime));
    }

    private void UpdateCollectionTip()
    {
        // Seconds until the points are removed. With a life of 120, points that appeared 10
        // seconds ago have 110 left.
        var vanishIn = CollectionTime + (_plan?.m_collectionSurviveConfigTime ?? 0);
        // First comes the countdown to the points' appearance, then the warning before their
        // removal. With a life of 120 and a warning time of 30, the warning starts 90 seconds
        // after they appear. Without a plan the comparison with null is false, so there is no
        // warning.
        if (!m_collectionRefreshed && CollectionTime >= 1 && IsFighting) m_collectionTimeTip.Show("Heaven_Desc24", CollectionTime);
        else if (!m_bossRefreshed && vanishIn >= 1 && vanishIn <= _plan?.m_collectionIntervalConfigTime)
            m_collectionTimeTip.Show("Heaven_Desc37", vanishIn);
        else CloseCollectionTip();
    }

    private void UpdateCloseTip()
    {
        // The value is shown first and lowered afterwards, so each call uses up one second.
        if (m_closeTime > 0) m_closeTip.Show("Heaven_Desc35", m_closeTime--);
        else CloseTimeUpTip();
    }
}
