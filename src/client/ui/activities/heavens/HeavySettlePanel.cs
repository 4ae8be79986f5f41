/*
 * Shows the final result of the heavens and then takes the player off the map. InitBattleUI hides
 * the panel and creates the two lists and the countdown, so it must run before the other methods.
 * ShowSettle fills the panel and starts _exit, which SecondUpdate drives. The button and the
 * countdown share OnClickExit as their way out.
 */
using Network.Messages;

namespace Mirad;

/// <summary>The result of the three heavens: the player's rank, score and rewards, and the top three. Leaves the map automatically.</summary>
public sealed class HeavySettlePanel : ActivityPanel
{
    private const string WinVFX = "Prefabs/VFX/UI/HD/UI_win006";
    private const string Info = "Panel/Panel/Info";

    /// <summary>
    /// By place: the first colour is for rank 1, the last for rank 3.
    /// </summary>
    private static readonly Color[] m_colorArrar = [new Color32(255, 245, 167, 255), new Color32(230, 230, 230, 255), new Color32(255, 138, 0, 255)];

    [Child("Panel")] private readonly GameObject m_uiPanel = null!;
    [Child("Panel/Panel/Effect")] private readonly Transform m_effect = null!;
    [Child("Panel/Panel/Continue")] private readonly Button m_exit = null!;
    [Child("Panel/Panel/Continue/Text")] private readonly Text m_exitText = null!;
    [Child(Info)] private readonly Transform m_infoPanel = null!;
    [Child(Info + "/MyRank/Text")] private readonly Text m_myRank = null!;
    [Child(Info + "/MyScore/Text")] private readonly Text m_myScore = null!;
    [Child(Info + "/ScoreReward/Text")] private readonly Text m_nullItem = null!;
    [Child(Info + "/ItemScroll/ItemGrid/ItemClassPrefab")] private readonly Transform m_item = null!;
    [Child(Info + "/RankInfo/grid/Item")] private readonly Transform m_rankItem = null!;

    private RowList m_itemGrid = null!, m_rankGrid = null!;
    private ExitCountDown _exit = null!;

    protected override void InitBattleUI()
    {
        m_exitText.Value = Text("exit");
        Captions(Info, ("/MyRank", "BranchAuto2448"), ("/MyScore", "ZhuanPan_JiFen2"), ("/ScoreReward", "Arena_NewDesc28"),
            ("/ScoreReward/Text", "BranchAuto2812"), ("/RankInfo/Text", "BranchAuto2813"));
        (m_itemGrid, m_rankGrid, _exit) = (new(m_item), new(m_rankItem), new(m_exitText, OnClickExit));
        m_exit.Clicked.Add(OnClickExit);
        m_uiPanel.SetActive(false);
    }

    /// <param name="rank">0 for none, like <paramref name="bossRank"/>.</param>
    public void ShowSettle(uint rank, uint score, List<CoinInfo>? coinList, List<itemInfo>? itemList, List<ThreeHeavenTopPlayer>? topList,
        int bossRank, int bossScore)
    {
        m_uiPanel.SetActive(true);
        m_myRank.Value = rank == 0 ? Text("BranchAuto1446") : $"{rank}";
        // The boss's part appears only if the player has both a rank and a score there; otherwise
        // the text has the score alone.
        m_myScore.Value = bossRank >= 1 && bossScore > 0 ? Format("Heaven_Desc42", score, bossRank, bossScore) : Format("Heaven_Desc43", score);
        // Without this, a second result would be added to the rewards of the first.
        m_itemGrid.Clear();
        AddRewards(m_itemGrid, [.. GetUIItem(null, itemList), .. GetUIItem(coinList, (List<itemInfo>?)null)]);
        m_itemGrid.FitSideways();
        // Has to follow the filling of the grid, because the text for no rewards depends on its
        // final count.
        m_nullItem.Show(m_itemGrid.Count == 0);
        ShowBest(topList ?? []);
        PlayVFX(WinVFX, m_effect);
        RaiseOverEffects(m_infoPanel);
        SFXManager.Instance.Play2DSound("Sounds/UI/shegnli");
        _exit.Start();
    }

    public override void SecondUpdate() => _exit.SecondUpdate();

    private void ShowBest(List<ThreeHeavenTopPlayer> topList)
    {
        m_rankGrid.Clear();
        // Sorted here, so the message may list the players in any order.
        foreach (var player in topList.OrderBy(player => player.m_rank))
        {
            var row = m_rankGrid.Add();
            // The rank starts at 1 and the index at 0. Clamping keeps unexpected ranks in the
            // array: 0 gets the first colour, 4 the last.
            var color = m_colorArrar[Math.Clamp(player.m_rank - 1, 0, m_colorArrar.Length - 1)];
            row.Write("name", player.m_name).Color = color;
            row.Write("score", player.m_score + Text("RANKING_INTEGRAL")).Color = color;
        }
    }

    private void OnClickExit()
    {
        // Stopped first, so that the countdown doesn't ask to leave a second time after a click.
        _exit.Stop();
        NetSender.Instance.SendRequestEnterMap(0, 0);
    }
}
