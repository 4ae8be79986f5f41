/*
 * Keeps a ranking on screen and marks the characters who own a drop. UpdateRankList sorts the
 * list, fills a row for each entry, writes the player's own line and hands the list to SetDropOwn,
 * which stores it in _ranking and marks the players in the scene. PlayerInit reads _ranking again
 * for a character who appears later. An empty list leads to HideRankList, which also takes the
 * marks off. Server names, shortened names and flags come from script calls, read through Answer.
 */
using Common;
using Network.Messages;
using VeRazov;

namespace Mirad;

/// <summary>The live ranking in a boss's area: a bar for each player relative to the first, and the owners of the drops.</summary>
public sealed class TheOmenRankPanel : ActivityPanel
{
    private const int MaxNameWidth = 120, MinNameLength = 7, OwnsDrop = 1;

    [Child("Panel")] private readonly GameObject m_uiPanel = null!;
    [Child("Panel/Self")] private readonly Transform m_self = null!;
    [Child("Panel/Panel/grid/Item")] private readonly Transform rankItem = null!;

    // Lists may arrive with every hit, so rows are reused.
    private RowList m_rankList = null!;
    /// <summary>
    /// The last ranking received, empty once hidden. AwardOf searches it, so SetDropOwn replaces it
    /// before marking anyone.
    /// </summary>
    private List<demonRankInfo> _ranking = [];

    protected override void InitBattleUI()
    {
        Captions("Panel/Panel/grid/Item/", ("state/Name", "BranchAuto2806"));
        m_rankList = new RowList(rankItem);
        m_uiPanel.SetActive(false);
    }

    /// <param name="myRank">0 for none.</param>
    public void UpdateRankList(ulong myDamage, uint myRank, List<demonRankInfo>? rankList)
    {
        if (rankList is not { Count: > 0 })
        {
            HideRankList();
            return;
        }
        // Sorts the caller's own list, which _ranking then keeps as well, so the caller should not
        // change it afterwards.
        rankList.Sort(static (one, other) => one.m_rank.CompareTo(other.m_rank));
        var best = rankList[0].m_damage;
        while (m_rankList.Count < rankList.Count) m_rankList.Add();
        for (var i = 0; i < m_rankList.Count; i++)
        {
            // Surplus rows are hidden, not removed: after 8 entries, a list of 5 fills five rows
            // and hides three.
            m_rankList[i].Show(i < rankList.Count);
            if (i < rankList.Count) FillRow(m_rankList[i], rankList[i], best);
        }
        m_self.Write("Rank", myRank == 0 ? "-" : $"{myRank}");
        m_self.Write("Name", Scene.localPlayer?.Name);
        ShowShare(m_self, myDamage, best, Answer(Scripts.CallPushWithArrays("PlayerInfoManager.GetSelfCountryPath")));
        m_uiPanel.SetActive(true);
        SetDropOwn(rankList);
    }

    public void HideRankList()
    {
        // With an empty ranking AwardOf returns 0 for everyone, which clears the marks.
        SetDropOwn([]);
        m_uiPanel.SetActive(false);
    }

    /// <summary>Marks a player who owns the drop, who may come into view after the ranking.</summary>
    public void PlayerInit(Character player) => player.DropOwn = AwardOf(player.code);

    private static void FillRow(Transform row, demonRankInfo entry, ulong best)
    {
        var hasMedal = entry.m_rank <= RankRow.Medals;
        var medal = row.At<Image>("Rank/Image");
        medal.Show(hasMedal);
        if (hasMedal) SpriteLoader.SetSprite(medal, $"Atlas03/03_oth_{entry.m_rank}");
        row.Write("Rank", hasMedal ? "" : $"{entry.m_rank}");
        var name = row.Write("Name", entry.m_name);
        if (Scene.currentMapAI is EMapAI.Expedition or EMapAI.WorldGoldHouseTheOmen)
        {
            var server = Answer(Scripts.CallPushWithArrays("WorldServerManager.GetServerIDByName", entry.m_serverName));
            // Replaces the plain name written above. The label is passed along because its font
            // and size decide how wide the text is.
            name.Value = GetserverName(server + entry.m_name, name);
        }
        row.At("state").Show(entry.m_isAward == OwnsDrop);
        ShowShare(row, entry.m_damage, best, Answer(Scripts.CallPushWithArrays("PlayerInfoManager.GetCountryPathById", entry.m_nationality_id)));
    }

    private static void ShowShare(Transform row, ulong damage, ulong best, string flag)
    {
        row.Write("Damage", LargeNumbers.GetDamageString(damage));
        // 300 against a best of 1200 gives 0.25. With a best of 0 the division would not give a
        // usable number, hence the check.
        row.Get<Slider>()!.Value = best > 0 ? (float)damage / best : 0;
        // A reused row must not keep the previous player's flag.
        row.Find("Name/Img_Country").OrNull()?.Show(flag.Length > 0);
        if (flag.Length > 0) LuaCallCS.SetTitleSprite(row.At("Name"), "Img_Country", flag);
    }

    /// <summary>Lets the scripts truncate a name that is too wide for its row.</summary>
    private static string GetserverName(string name, Text label)
    {
        if (!IsTooWide(name)) return name;
        // Lengthens the cut from 7 letters, one at a time, and returns the first that is wider
        // than 120. A name of up to 7 letters skips the loop and stays whole.
        for (var letters = MinNameLength; letters < name.Length; letters++)
        {
            var cut = Answer(Scripts.CallPushWithArrays("WorldServerManager.GetSubName", name, letters));
            if (IsTooWide(cut)) return cut;
        }
        return name;

        bool IsTooWide(string text) => KivoUtils.CalculateTextWidth(label.Font, label.Size, text) > MaxNameWidth;
    }

    /// <summary>
    /// Null, an empty array and a null first result all give an empty string, which ShowShare takes
    /// as no flag.
    /// </summary>
    private static string Answer(object?[]? results) => results is [{ } first, ..] ? $"{first}" : "";

    private void SetDropOwn(List<demonRankInfo> rankList)
    {
        _ranking = rankList;
        foreach (var player in Scene.remotePlayers) PlayerInit(player);
        if (Scene.localPlayer is { } self) PlayerInit(self);
    }

    private uint AwardOf(ulong player)
    {
        foreach (var entry in _ranking)
        {
            if (entry.m_playerID == player) return entry.m_isAward;
        }
        return 0;
    }
}
