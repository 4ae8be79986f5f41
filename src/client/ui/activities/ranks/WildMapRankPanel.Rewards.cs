namespace Mirad;

// What each band of ranks gets for this map's boss.
public sealed partial class WildMapRankPanel
{
    private const string Preview = Sheet + "RewardPreview";

    [Child(Sheet + "Reward")] private readonly Button m_rewardButton = null!;
    [Child(Preview)] private readonly ClipPlayer m_rewardAnimation = null!;
    [Child(Preview + "/BackGround")] private readonly Button m_rewardClose = null!;
    [Child(Preview + "/Panel/ScrollView/itemList/itemTem")] private readonly Transform m_rewardItem = null!;

    private RowList _bands = null!;

    private enum AwardKind { Item = 1, Currency = 2, Special = 3 }

    private void InitRewards()
    {
        _bands = new RowList(m_rewardItem);
        m_rewardButton.Clicked.Add(OpenRewardPanel);
        m_rewardClose.Clicked.Add(() => CloseBox(m_rewardAnimation));
        m_rewardAnimation.Show(false);
    }

    private void OpenRewardPanel()
    {
        _bands.Clear();
        OpenBox(m_rewardAnimation, FillRewardData);
    }

    private void FillRewardData()
    {
        if (WildCoastData.Get(Scene.mapId) is not { BossRank: { } bands, AwardRank: { } awards }) return;
        if (globalSetupTextData.Get("WildAuto_Reward1")?.Param2 is [[var item, var count, ..], ..])
            AddBand(Text("WildAuto_Desc42"), Text("WildAuto_Desc42"), [new UIItem { m_id = item, m_count = count }]);
        foreach (var band in bands)
        {
            if (band is [var group, var first, var last]) AddBand(BandText(first, last), Text("WildAuto_Desc41"), GetAwardList(group, awards));
        }
        _bands.FitAndRewind();
    }

    /// <param name="last">0 for a band without an end.</param>
    private static string BandText(int first, int last) =>
        first == last ? Format("WildAuto_Desc38", first) : last == 0 ? Format("WildAuto_Desc39", first) : Format("WildAuto_Desc40", first, last);

    private static IEnumerable<UIItem> GetAwardList(int index, List<List<int>> awardRank)
    {
        foreach (var award in awardRank)
        {
            if (award is not [var group, var kind, var id, var count] || group != index) continue;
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

    private void AddBand(string text, string title, IEnumerable<UIItem> rewards)
    {
        var row = _bands.Add();
        row.Write("myRank", text);
        row.Write("Image/Text", title);
        var cells = new RowList(row.At("ItemScroll/ItemGrid/ItemClassPrefab"));
        AddRewards(cells, rewards);
        cells.FitSideways();
    }
}
