/*
 * Fills a box with the rewards for each band of ranks. OpenRewardPanel clears the old rows and
 * hands FillRewardData to OpenBox; that method reads the map's WildCoastData, adds the special
 * reward first, then the bands, and fits the list. BossRank holds the bands and AwardRank their
 * rewards, joined by a group number. InitRewards must run first, as it creates the row list and
 * connects the buttons.
 */
namespace Mirad;

// What each band of ranks gets for this map's boss.
public sealed partial class WildMapRankPanel
{
    private const string Preview = Sheet + "RewardPreview";

    [Child(Sheet + "Reward")] private readonly Button m_rewardButton = null!;
    [Child(Preview)] private readonly ClipPlayer m_rewardAnimation = null!;
    [Child(Preview + "/BackGround")] private readonly Button m_rewardClose = null!;
    [Child(Preview + "/Panel/ScrollView/itemList/itemTem")] private readonly Transform m_rewardItem = null!;

    private RowList m_rewardGridGroup = null!;

    private enum AwardKind { Item = 1, Currency = 2, Special = 3 }

    private void InitRewards()
    {
        m_rewardGridGroup = new RowList(m_rewardItem);
        m_rewardButton.Clicked.Add(OpenRewardPanel);
        m_rewardClose.Clicked.Add(CloseRewardPanel);
        m_rewardAnimation.Show(false);
    }

    private void OpenRewardPanel()
    {
        m_rewardGridGroup.Clear();
        OpenBox(m_rewardAnimation, FillRewardData);
    }

    private void CloseRewardPanel() => CloseBox(m_rewardAnimation);

    private void FillRewardData()
    {
        // A map that lacks either table gets no rows at all, not even the special reward.
        if (WildCoastData.Get(Scene.mapId) is not { BossRank: not null, AwardRank: not null } data) return;
        FillSpecItem();
        FillNormalItem(data);
        m_rewardGridGroup.FitAndRewind();
    }

    private void FillSpecItem()
    {
        // Only the first entry counts, and it needs at least an item and a count; otherwise this
        // row is left out.
        if (globalSetupTextData.Get("WildAuto_Reward1")?.Param2 is [[var item, var count, ..], ..])
            FillItem(Text("WildAuto_Desc42"), Text("WildAuto_Desc42"), [new UIItem { m_id = item, m_count = count }]);
    }

    private void FillNormalItem(WildCoastData data)
    {
        foreach (var band in data.BossRank!)
        {
            if (band is [var group, var first, var last])
                FillItem(BandText(first, last), Text("WildAuto_Desc41"), GetAwardList(group, data.AwardRank!));
        }
    }

    /// <param name="last">0 for a band without an end.</param>
    private static string BandText(int first, int last) =>
        first == last ? Format("WildAuto_Desc38", first) : last == 0 ? Format("WildAuto_Desc39", first) : Format("WildAuto_Desc40", first, last);

    private static IEnumerable<UIItem> GetAwardList(int index, List<List<int>> awardRank)
    {
        foreach (var award in awardRank)
        {
            // An award has exactly four numbers, and those of other groups are passed over. For
            // index 2, [2, 1, 500, 3] yields item 500 with a count of 3.
            if (award is not [var group, var kind, var id, var count] || group != index) continue;
            // Only the id of an item is used as it stands: a currency is shifted by
            // UIItem.Currencies, and a special award takes its id from the settings.
            var item = (AwardKind)kind switch
            {
                AwardKind.Item => id,
                AwardKind.Currency => UIItem.Currencies + id,
                AwardKind.Special when globalSetupTextData.Get("WildAuto_Reward2")?.Param2 is [[var special, ..], ..] => special,
                _ => 0,
            };
            yield return new UIItem { m_id = item, m_count = count };
        }
    }

    private void FillItem(string text, string titleText, IEnumerable<UIItem> rewards)
    {
        var row = m_rewardGridGroup.Add();
        row.Write("myRank", text);
        row.Write("Image/Text", titleText);
        // The cell prefab lies inside the new row, so each row needs a list of its own for its
        // rewards.
        var cells = new RowList(row.At("ItemScroll/ItemGrid/ItemClassPrefab"));
        AddRewards(cells, rewards);
        cells.FitSideways();
    }
}
