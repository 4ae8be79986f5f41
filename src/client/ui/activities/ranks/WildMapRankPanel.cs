/*
 * Shows one ranking at a time, chosen by toggles, with a second box for the rewards. ShowRankPanel
 * empties the tabs and turns on the first toggle; a toggle turned on calls OnClickToggle, which
 * sends the request, and FillRankList later shows the tab with its rows. _tabs holds a Tab for
 * each WildRankType in order, so the type's value is the index and the server's number is one
 * higher. InitBattleUI builds the tabs and calls InitRewards, and must run before the panel is
 * shown or filled.
 */
using Network.Messages;

namespace Mirad;

/// <summary>The rankings of the wild maps, one per tab. Selecting a tab requests its ranking.</summary>
public sealed class WildMapRankPanel : ActivityPanel
{
    private const string Sheet = "Panel/Panel/";

    private static readonly Color m_normalColor = new Color32(148, 88, 24, 255), m_pushColor = Color.White;

    [Child("Panel")] private readonly ClipPlayer m_animation = null!;
    [Child(Sheet + "Close")] private readonly Button m_closeButton = null!;

    private Tab[] _tabs = [];

    private const string Preview = Sheet + "RewardPreview";

    [Child(Sheet + "Reward")] private readonly Button m_rewardButton = null!;
    [Child(Preview)] private readonly ClipPlayer m_rewardAnimation = null!;
    [Child(Preview + "/BackGround")] private readonly Button m_rewardClose = null!;
    [Child(Preview + "/Panel/ScrollView/itemList/itemTem")] private readonly Transform m_rewardItem = null!;

    private RowList m_rewardGridGroup = null!;

    /// <summary>The tabs. The server numbers them from 1.</summary>
    public enum WildRankType { Boss = 0, Kill = 1, Dead = 2, KillBoss = 3, Chest = 4 }

    protected override void InitBattleUI()
    {
        // The type's value serves as the index into _tabs, so the values must run from 0 without
        // gaps, and each needs its numbered nodes in the groups that MakeTab reads.
        _tabs = [.. Enum.GetValues<WildRankType>().Select(MakeTab)];
        m_closeButton.Clicked.Add(ClosePanel);
        InitRewards();
        m_animation.Show(false);
    }

    public void ShowRankPanel()
    {
        // Null matches no tab, so the old rows, headers and own values are gone until FillRankList
        // brings new ones.
        ShowOnly(null);
        OpenBox(m_animation, () =>
        {
            var first = _tabs[(int)WildRankType.Boss].m_toggleButton;
            // A toggle that is already on has no change to report, so the request is sent
            // directly.
            if (first.On) OnClickToggle(WildRankType.Boss);
            else first.On = true;
        });
    }

    /// <param name="type">As the server counts.</param>
    /// <param name="rank">The player's own, like the value.</param>
    public void FillRankList(uint type, uint rank, ulong value, List<WildAutoRank>? rankList)
    {
        // Type 1 is index 0. Types 0 and 6 fall outside the five tabs, give null and are ignored.
        if (_tabs.ElementAtOrDefault((int)type - 1) is not { } tab) return;
        ShowOnly(tab);
        // Sorted first, because the rows are filled in the order they are added; a null list adds
        // none.
        foreach (var entry in rankList?.OrderBy(entry => entry.m_rank).ToList() ?? [])
            RankRow.Fill(tab.Rows.Add(), entry.m_rank, entry.m_name, entry.m_guildName, entry.m_battleValue, entry.m_value);
        tab.Rows.FitAndRewind();
        tab.m_ownerObj.Write("Num/Count", $"{rank}");
        tab.m_ownerObj.Write("Damage/Count", $"{value}");
    }

    public void ClosePanel() => CloseBox(m_animation, () =>
    {
        // With all toggles off, the next ShowRankPanel can turn the first one on and so trigger
        // its request.
        foreach (var tab in _tabs) tab.m_toggleButton.On = false;
    });

    /// <summary>
    /// The rewards are tried first. If that call reports true, the ranking is left open, so one key
    /// press does not close both boxes.
    /// </summary>
    public override bool OnESCKeyDown() => CloseByKey(m_rewardAnimation, CloseRewardPanel) || CloseByKey(m_animation, ClosePanel);

    private Tab MakeTab(WildRankType type)
    {
        var index = (int)type;
        var toggle = Transform.At<Toggle>($"{Sheet}ToggleGroup/{index}");
        toggle.Changed.Add(on =>
        {
            // Turning a toggle off, as ClosePanel does, must not send a request.
            if (on) OnClickToggle(type);
        });
        return new Tab(toggle, Transform.At($"{Sheet}Static/TextGroup/{index}"), Transform.At($"{Sheet}Owner/{index}"),
            new RowList(Transform.At($"{Sheet}ScrollView/Panel/{index}")));
    }

    private void OnClickToggle(WildRankType type)
    {
        NetSender.Instance.SendGetWildAutoRankInfo((int)type + 1);
        // The rewards are for the boss ranking, so the other tabs hide the button.
        m_rewardButton.Show(type == WildRankType.Boss);
        foreach (var tab in _tabs)
            tab.m_toggleButton.Transform.At<Text>("Label").Color = tab == _tabs[(int)type] ? m_pushColor : m_normalColor;
    }

    /// <summary>Shows the column headers of one tab; none if the index is out of range.</summary>
    public void ShowTitle(int index)
    {
        for (var i = 0; i < _tabs.Length; i++) _tabs[i].m_title.Show(i == index);
    }

    private void ShowOnly(Tab? shown)
    {
        // IndexOf gives -1 for null, which matches no header in ShowTitle.
        ShowTitle(Array.IndexOf(_tabs, shown));
        foreach (var tab in _tabs)
        {
            tab.Rows.Clear();
            tab.m_ownerObj.Show(tab == shown);
        }
    }

    private sealed record Tab(Toggle m_toggleButton, Transform m_title, Transform m_ownerObj, RowList Rows);

    // The rewards for this map's boss by range of ranks.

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
        // FillRewardData only adds rows, so those of an earlier opening, perhaps on another map,
        // must go first.
        m_rewardGridGroup.Clear();
        OpenBox(m_rewardAnimation, FillRewardData);
    }

    private void CloseRewardPanel() => CloseBox(m_rewardAnimation);

    private void FillRewardData()
    {
        // The box itself opens in any case; without both tables for the map it just stays empty.
        if (WildCoastData.Get(Scene.mapId) is not { BossRank: not null, AwardRank: not null } data) return;
        FillSpecItem();
        FillNormalItem(data);
        m_rewardGridGroup.FitAndRewind();
    }

    private void FillSpecItem()
    {
        if (globalSetupTextData.Get("WildAuto_Reward1")?.Param2 is [[var item, var count, ..], ..])
            FillItem(Text("WildAuto_Desc42"), Text("WildAuto_Desc42"), [new UIItem { m_id = item, m_count = count }]);
    }

    private void FillNormalItem(WildCoastData data)
    {
        foreach (var band in data.BossRank!)
        {
            // [2, 4, 10] is group 2 for ranks 4 to 10, and [3, 11, 0] is group 3 from rank 11 on.
            // Bands that do not have exactly three numbers are skipped.
            if (band is [var group, var first, var last])
                FillItem(BandText(first, last), Text("WildAuto_Desc41"), GetAwardList(group, data.AwardRank!));
        }
    }

    /// <param name="last">0 for an open-ended range.</param>
    private static string BandText(int first, int last) =>
        first == last ? Format("WildAuto_Desc38", first) : last == 0 ? Format("WildAuto_Desc39", first) : Format("WildAuto_Desc40", first, last);

    /// <summary>
    /// Runs only as AddRewards goes through it, and yields in the order of the table, so several
    /// awards of one group end up side by side in the same row.
    /// </summary>
    private static IEnumerable<UIItem> GetAwardList(int index, List<List<int>> awardRank)
    {
        foreach (var award in awardRank)
        {
            if (award is not [var group, var kind, var id, var count] || group != index) continue;
            // An unknown kind, or a special one without its setting, gives the id 0; the entry is
            // still yielded with its count.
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
        var cells = new RowList(row.At("ItemScroll/ItemGrid/ItemClassPrefab"));
        AddRewards(cells, rewards);
        cells.FitSideways();
    }
}
