/*
 * Polls for the top three while the list is expanded. Pressing the title bar sets m_show and asks
 * at once; SecondUpdate then counts m_updateTime and asks again through Ask, which restarts the
 * count. WorldBossRankList takes the ranking and rewrites the player's damage and the rows.
 * Collapsing clears m_show and so stops the requests.
 */
using Network.Messages;

namespace Mirad;

/// <summary>An expandable list of the top three in the world boss's damage ranking, updated regularly.</summary>
public sealed class MiniRankList : ActivityPanel
{
    private const string Clip = "RankList", Context = "Panel/HurtSort/HurtSortContext";
    public const int Asked = 3;
    private const int AskEvery = 5;

    [Child("Panel/HurtSort")] private readonly ClipPlayer m_animation = null!;
    [Child("Panel/HurtSort/HurtTitleBar")] private readonly Button m_buttonShow = null!;
    [Child(Context)] private readonly Button m_buttonContext = null!;
    [Child(Context + "/Title")] private readonly Button m_buttonTitle = null!;
    [Child(Context + "/HurtContext/HurtItem")] private readonly Transform m_item = null!;
    [Child(Context + "/Owner/Damage")] private readonly Text m_myDamage = null!;

    private RowList m_group = null!;
    private bool m_show;
    private int m_updateTime;

    protected override void InitBattleUI()
    {
        m_group = new RowList(m_item);
        m_buttonShow.Clicked.Add(ShowDetailInfo);
        m_buttonContext.Clicked.Add(HideDetailInfo);
        m_buttonTitle.Clicked.Add(Manager.ShowDamageRank);
    }

    public void WorldBossRankList(ulong damage, List<WorldBossRankInfo>? rankList)
    {
        m_myDamage.Value = GetValueStr(damage);
        FillRankData(rankList);
    }

    private void FillRankData(List<WorldBossRankInfo>? rankList)
    {
        m_group.Clear();
        // Keeps to three rows even if the list is longer; null leaves it empty.
        foreach (var entry in (rankList ?? []).Take(Asked))
        {
            var row = m_group.Add();
            row.Write("Name", $"{entry.m_rank}.{entry.m_playerName}");
            row.Write("Damage", GetValueStr(entry.m_damage));
        }
    }

    public override void SecondUpdate()
    {
        // The count only advances while the list is expanded: calls 1 to 4 do nothing more, the
        // fifth asks, and Ask sets the count back to 0.
        if (m_show && ++m_updateTime >= AskEvery) Ask();
    }

    /// <summary>
    /// Unlike LargeNumbers.InTenThousands, this keeps the fraction: 9999 stays as it is, while
    /// 12345 passes 1.2345 to the format.
    /// </summary>
    private static string GetValueStr(ulong value) =>
        value < LargeNumbers.TenThousand ? $"{value}" : Format("BranchAuto1442", (float)value / LargeNumbers.TenThousand);

    private void ShowDetailInfo()
    {
        // A press during the animation is ignored, so m_show does not change while the list is
        // still moving.
        if (m_animation.IsPlayingAny) return;
        m_show = true;
        Ask();
        PlayAnimation(m_animation, Clip, false);
    }

    private void HideDetailInfo()
    {
        if (m_animation.IsPlayingAny) return;
        m_show = false;
        PlayAnimation(m_animation, Clip, true);
    }

    private void Ask()
    {
        m_updateTime = 0;
        Manager.AskForRanking(Asked);
    }
}
