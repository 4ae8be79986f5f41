using Network.Messages;

namespace Mirad;

/// <summary>The rankings of the wild maps, one to a tab. Choosing a tab asks the server for it.</summary>
public sealed partial class WildMapRankPanel : ActivityPanel
{
    private const string Sheet = "Panel/Panel/";

    private static readonly Color m_normalColor = new Color32(148, 88, 24, 255), m_pushColor = Color.White;

    [Child("Panel")] private readonly ClipPlayer m_animation = null!;
    [Child(Sheet + "Close")] private readonly Button m_closeButton = null!;

    private Tab[] _tabs = [];

    /// <summary>The tabs. The server counts them from 1.</summary>
    public enum WildRankType { Boss = 0, Kill = 1, Dead = 2, KillBoss = 3, Chest = 4 }

    protected override void InitBattleUI()
    {
        _tabs = [.. Enum.GetValues<WildRankType>().Select(MakeTab)];
        m_closeButton.Clicked.Add(ClosePanel);
        InitRewards();
        m_animation.Show(false);
    }

    public void ShowRankPanel()
    {
        ShowOnly(null);
        OpenBox(m_animation, () =>
        {
            var first = _tabs[(int)WildRankType.Boss].m_toggleButton;
            if (first.On) OnClickToggle(WildRankType.Boss);
            else first.On = true;
        });
    }

    /// <param name="type">As the server counts.</param>
    /// <param name="rank">The player's own, like the value.</param>
    public void FillRankList(uint type, uint rank, ulong value, List<WildAutoRank>? rankList)
    {
        if (_tabs.ElementAtOrDefault((int)type - 1) is not { } tab) return;
        ShowOnly(tab);
        foreach (var entry in rankList?.OrderBy(entry => entry.m_rank).ToList() ?? [])
            RankRow.Fill(tab.Rows.Add(), entry.m_rank, entry.m_name, entry.m_guildName, entry.m_battleValue, entry.m_value);
        tab.Rows.FitAndRewind();
        tab.m_ownerObj.Write("Num/Count", $"{rank}");
        tab.m_ownerObj.Write("Damage/Count", $"{value}");
    }

    public void ClosePanel() => CloseBox(m_animation, () =>
    {
        foreach (var tab in _tabs) tab.m_toggleButton.On = false;
    });

    private Tab MakeTab(WildRankType type)
    {
        var index = (int)type;
        var toggle = Transform.At<Toggle>($"{Sheet}ToggleGroup/{index}");
        toggle.Changed.Add(on =>
        {
            if (on) OnClickToggle(type);
        });
        return new Tab(toggle, Transform.At($"{Sheet}Static/TextGroup/{index}"), Transform.At($"{Sheet}Owner/{index}"),
            new RowList(Transform.At($"{Sheet}ScrollView/Panel/{index}")));
    }

    private void OnClickToggle(WildRankType type)
    {
        NetSender.Instance.SendGetWildAutoRankInfo((int)type + 1);
        m_rewardButton.Show(type == WildRankType.Boss);
        foreach (var tab in _tabs)
            tab.m_toggleButton.Transform.At<Text>("Label").Color = tab == _tabs[(int)type] ? m_pushColor : m_normalColor;
    }

    /// <summary>The headers of one tab's columns; of none for another number.</summary>
    public void ShowTitle(int index)
    {
        for (int i = 0; i < _tabs.Length; i++) _tabs[i].m_title.Show(i == index);
    }

    private void ShowOnly(Tab? shown)
    {
        ShowTitle(Array.IndexOf(_tabs, shown));
        foreach (var tab in _tabs)
        {
            tab.Rows.Clear();
            tab.m_ownerObj.Show(tab == shown);
        }
    }

    private sealed record Tab(Toggle m_toggleButton, Transform m_title, Transform m_ownerObj, RowList Rows);
}
