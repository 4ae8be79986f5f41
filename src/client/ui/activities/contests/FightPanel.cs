/*
 * Shows an arena fight's score and follows its phases by the clock. UpdateState stores the phase
 * and its end time, and SecondUpdate works out the remaining seconds from the server's clock, so
 * no counter can drift. While the phase is Ready, a notice counts down on the map; in Fight, the
 * panel is visible and the gates are open. UpdateScore fills the columns independently of the
 * phase.
 */
using Network.Messages;

namespace Mirad;

/// <summary>The state of an arena fight, with the server's numbers.</summary>
public enum EFightState { None = 0, Ready = 2, Fight = 3, Settle = 4, CancelSettle = 5 }

/// <summary>The score of the arena's two camps and the time left. Counts down to the fight and then opens the gates.</summary>
public sealed class FightPanel : ActivityPanel
{
    private const string OwnSide = "BranchAuto1474", OtherSide = "BranchAuto1475";
    private const int FullScore = 1000, SpokenSeconds = 5;

    [Child("Panel")] private readonly GameObject m_uiPanel = null!;
    [Child("Panel/Score")] private readonly Button m_openResult = null!;
    [Child("Panel/Score/Text")] private readonly Text m_settleTimeText = null!;
    [Child("Panel/Score/Left")] private readonly Transform _left = null!;
    [Child("Panel/Score/Right")] private readonly Transform _right = null!;

    private readonly HeldTip m_readyTimeTip = new();
    private EFightState m_state;
    private uint m_time;

    protected override void InitBattleUI()
    {
        Captions("Panel/Score/", ("Right/Yellow", "BranchAuto2716"), ("Left/Blue", "EquipCharacter2"), ("Des", "KF_Text47"));
        m_openResult.Clicked.Add(OpenResult);
        m_uiPanel.SetActive(false);
        InitPanel();
    }

    public void InitPanel()
    {
        ShowScore(_left, 0, 0);
        ShowScore(_right, 0, 0);
    }

    /// <param name="time">The end of the state, in seconds of server time.</param>
    public void UpdateState(EFightState state, uint time)
    {
        (m_state, m_time) = (state, time);
        m_uiPanel.SetActive(state == EFightState.Fight);
        // Must follow the assignment of m_state, which OpenTeleport reads.
        OpenTeleport();
        if (state == EFightState.Fight) BattleManager.Instance.CountDown = (float)(time - Scripts.serverTime);
    }

    public void OpenTeleport()
    {
        // Callers may use this at any time; outside the fight it does nothing.
        if (m_state != EFightState.Fight) return;
        foreach (var gate in FightRing.Map?.ActiveTrigger ?? []) Scene.OpenTeleport((uint)gate);
    }

    public void UpdateScore(List<CroFightRingScore>? list)
    {
        // An empty or missing list leaves the last scores and titles in place.
        if (list is not { Count: > 0 }) return;
        foreach (var camp in list)
        {
            var side = FightRing.SideOf(camp.m_groupID);
            if (side != FightSide.Nobody)
                ShowScore(side == FightSide.First ? _left : _right, camp.m_score, camp.m_killNum);
        }
        // The first camp is always in the left column. Only the titles change sides, depending on
        // the player's camp.
        var isLeft = Scene.localPlayer is { } player && FightRing.SideOf(player.CampId) == FightSide.First;
        _left.Write("Title", Text(isLeft ? OwnSide : OtherSide));
        _right.Write("Title", Text(isLeft ? OtherSide : OwnSide));
    }

    public override void SecondUpdate()
    {
        // Falls below zero once the end has passed, which is what closes the notice if no new
        // state has arrived.
        var left = (int)(m_time - GetServerTime());
        if (m_state == EFightState.Fight) m_settleTimeText.Value = CovertTimeToString(left);
        if (m_state == EFightState.Ready && left >= 0) UpdateReadyTime(left);
        else CloseReadyTip();
    }

    public void CloseReadyTip()
    {
        // Close returns true only if a notice was open, so the sound plays once at the end of a
        // countdown.
        if (m_readyTimeTip.Close()) SFXManager.Instance.Play2DSound("Sounds/speech/lingdi_start02");
    }

    private static void OpenResult() => NetSender.Instance.SendGetFightInfo();

    private void UpdateReadyTime(int left)
    {
        // With 6 seconds left only the notice changes; from 5 down to 0 the large number and its
        // sound are added. Maps without notices get neither.
        if (!m_readyTimeTip.Show("Melee_Desc13", left) || left > SpokenSeconds) return;
        Manager.ShowBattleCountDown(left, Text("AutoExport1384"));
        BattleManager.Instance.PlayBattleCountSound(left);
    }

    private static void ShowScore(Transform column, uint score, uint kills)
    {
        // The cast avoids integer division, which would leave the bar empty below the full score:
        // 250 of 1000 fills a quarter.
        column.At<Image>("Exp").FillAmount = (float)score / FullScore;
        column.Write("Exp/Text", $"{score}/{FullScore}");
        column.Write("Kill/Text", Format("BranchAuto1473", kills));
    }
}
