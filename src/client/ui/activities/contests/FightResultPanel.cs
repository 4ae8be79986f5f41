/*
 * Fills a table of both camps and plays it open, either as a report through GetFightInfo or as the
 * final result through FightSettle. In both cases the verdict and the close button appear only
 * when the opening animation has ended. FightSettle also sets m_isEnd and starts the exit
 * countdown. The button, the back key and the countdown all end in ClosePanel, which leaves the
 * map if m_isEnd is set and otherwise just closes the report.
 */
using Network.Messages;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>The players of both camps of the arena with their kills: a report during the fight, or its result, which leaves the map.</summary>
public sealed class FightResultPanel : ActivityPanel
{
    private const string WinVFX = "Prefabs/VFX/UI/Fx_UI_MainCity_Get", FailVFX = "Prefabs/VFX/UI/Fx_UI_Challenge_Lose_Nostar";
    private const string Clip = "FightResult", Sheet = "Panel/Panel/";

    private static readonly Vector3 FailOffset = new(0, 20, 0);
    private static readonly (Color Top, Color Bottom) WonColors = (new Color32(255, 241, 241, 255), new Color32(187, 147, 62, 255));
    private static readonly (Color Top, Color Bottom) LostColors = (new Color32(243, 243, 243, 255), new Color32(111, 111, 111, 255));

    [Child("Panel")] private readonly ClipPlayer m_animation = null!;
    [Child(Sheet + "Close")] private readonly Button m_closeButton = null!;
    [Child(Sheet + "Close/Text")] private readonly Text m_closeText = null!;
    [Child(Sheet + "Effect")] private readonly Transform m_effect = null!;
    [Child(Sheet + "Result")] private readonly Text m_score = null!;
    [Child(Sheet + "resultText")] private readonly Text m_resultText = null!;

    private Column m_leftGroup = null!, m_rightGroup = null!;
    private ExitCountDown _exit = null!;
    private VFXBase? m_resultVFX;
    /// <summary>
    /// Set by FightSettle and not cleared again, so from then on each closing leaves the map.
    /// </summary>
    private bool m_isEnd;

    protected override void InitBattleUI()
    {
        (m_leftGroup, m_rightGroup) = (MakeColumn("Left", "DanMu_text26"), MakeColumn("Right", "DanMu_text27"));
        _exit = new ExitCountDown(m_closeText, ClosePanel);
        m_closeButton.Clicked.Add(ClosePanel);
        m_closeText.Value = Text("exit");
        m_score.Value = "";
        // Puts the sheet into the first pose of its clip before it is hidden.
        PoseAtStart(m_animation, Clip);
        m_animation.Show(false);
    }

    /// <param name="winGroupID">0 while the fight is undecided.</param>
    public void GetFightInfo(int winGroupID, ulong mvpPlayerID, List<CroFightRingGroup>? groupList)
    {
        if (groupList == null) return;
        FillColumns(groupList, mvpPlayerID);
        // Hidden until the sheet is fully open. If another report arrives during the opening, its
        // table is filled in, but the running animation and its first callback stay, and that
        // callback shows the button again.
        m_closeButton.Show(false);
        OpenBox(m_animation, () =>
        {
            // The player's camp is looked up in the lists of the report. With winner 2, a player
            // listed in group 2 has won; one who is in no list gets the other verdict.
            if (winGroupID != 0)
                ShowVerdict(groupList.Find(group => group.m_playerList?.Exists(IsSelf) == true)?.m_groupID == winGroupID);
            m_closeButton.Show(true);
        }, Clip);
    }

    public void FightSettle(int winGroupID, ulong mvpPlayerID, List<CroFightRingGroup>? groupList, int score)
    {
        // Comes before the check for null, so the state is cleared even if the result has no
        // player lists.
        Scene.ClearStateOnSettle();
        if (groupList == null) return;
        FillColumns(groupList, mvpPlayerID);
        m_score.Value = Format("DanMu_text28", score);
        // Set before the animation, so that the back key leaves the map even while the result is
        // still opening.
        m_isEnd = true;
        m_closeButton.Show(false);
        // Stops a report that is still opening. Otherwise the result would not open, and its countdown would not start.
        m_animation.Stop();
        OpenBox(m_animation, () =>
        {
            // A result with winner 0 counts as not won. The test also keeps a player whose camp is
            // 0 from matching it.
            ShowVerdict(winGroupID != 0 && Scene.localPlayer?.CampId == winGroupID);
            m_closeButton.Show(true);
            // Started only now, so the opening animation does not use up any of the countdown.
            _exit.Start();
        }, Clip);
        // The fight is decided, so automatic fighting and the current action are ended while the
        // result is shown.
        Scene.localPlayer?.SetAILevel((int)EAutoBattle.Close);
        Scene.localPlayer?.actionCmdController?.StopAction();
    }

    public override void SecondUpdate() => _exit.SecondUpdate();

    public override bool OnESCKeyDown() => CloseByKey(m_animation, ClosePanel);

    private void ClosePanel()
    {
        // Stopped first, so the countdown cannot run on behind a sheet that is closing.
        _exit.Stop();
        // CloseBox ignores a sheet that is closed or closing, so a second call cannot request the
        // map change twice. If the sheet was still opening, the pending callback for its end is
        // dropped, and with it the start of the countdown.
        CloseBox(m_animation, () =>
        {
            StopVFX(ref m_resultVFX);
            // A later report of an undecided fight sets no verdict and would otherwise show this
            // one.
            m_resultText.Value = "";
            if (!m_isEnd) return;
            Scripts.CallPushWithVoid("CrossServerManager.OnCloseSettle");
            NetSender.Instance.SendRequestEnterMap(0, 0);
        }, Clip);
    }

    /// <summary>
    /// False for everyone if there is no local player.
    /// </summary>
    private static bool IsSelf(CroFightRingReportPlayer player) => player.m_playerID == Scene.localPlayer?.code;

    private Column MakeColumn(string name, string scoreKey)
    {
        Captions($"{Sheet}{name}/Title/", ("Name", "organize_team35"), ("BattleValue", "RankList_Desc47"), ("Kill", "KF_Text49"),
            ("Dead", "KF_Text50"));
        var column = Transform.At(Sheet + name);
        return new Column(column.At<Text>("Title/TeamScore"), scoreKey, new RowList(column.At("Group/Item")));
    }

    private void FillColumns(List<CroFightRingGroup> groups, ulong best)
    {
        foreach (var group in groups)
        {
            var side = FightRing.SideOf(group.m_groupID);
            // A group that belongs to neither side has no column.
            if (side == FightSide.Nobody) continue;
            var column = side == FightSide.First ? m_leftGroup : m_rightGroup;
            column.TeamScore.Value = Format(column.ScoreKey, group.m_score);
            // Rows are rebuilt from the template each time. A camp that is missing from the list
            // keeps its old rows and score.
            column.Rows.Clear();
            foreach (var player in group.m_playerList ?? []) FillPlayerInfo(column.Rows.Add(), player, best);
        }
    }

    private static void FillPlayerInfo(Transform row, CroFightRingReportPlayer player, ulong mvpPlayerID)
    {
        var head = row.At("SetPlayerHead_Prefabs");
        head.At("mvp").Show(player.m_playerID == mvpPlayerID);
        row.At("selfDi").Show(IsSelf(player));
        // Needs no counterpart for other players, since each row is a fresh copy of the template.
        if (IsSelf(player)) SpriteLoader.SetSprite(row.Get<Image>(), "UI/Atlas/OboneTextures/KF_Back23");
        row.Write("Name", player.m_name);
        // An office that is not in the table leaves the template's own text.
        if (FightBaseNewData.Get(player.m_office) is { } office) row.Write("BattleValue", Text(office.Name));
        row.Write("Kill", $"{player.m_killNum}");
        row.Write("Dead", $"{player.m_deadNum}");
        LuaCallCS.SetInLineText(row, "lvbg/lv", Scripts.CallPushOOS("MaxLevelManager.GetLevelText", player.m_level, null));
        Scripts.CallPushWithArrays("HeadManager.CreateHead", head, (int)player.m_headID, (int)player.m_career, 0);
    }

    private void ShowVerdict(bool won)
    {
        m_resultText.Value = Text(won ? "Arena_NewDesc17" : "Arena_NewDesc18");
        var (top, bottom) = won ? WonColors : LostColors;
        LuaCallCS.SetTextGradientShadowColor(m_resultText, top, bottom);
        // Removes the effect of an earlier verdict, which would otherwise play on beneath the new
        // one.
        StopVFX(ref m_resultVFX);
        m_resultVFX = PlayVFX(won ? WinVFX : FailVFX, m_effect, won ? Vector3.Zero : FailOffset, chainId);
    }

    /// <summary>
    /// The score's text key is kept with the column because each camp has its own wording.
    /// </summary>
    private sealed record Column(Text TeamScore, string ScoreKey, RowList Rows);
}
