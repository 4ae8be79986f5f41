/*
 * Shows the world boss ranking in two steps. ShowRankPanel only asks Manager for ten entries; the
 * box stays closed until WorldBossRankList is called, which writes the player's own rank and
 * damage, refills the rows through RankRow and then opens it. The reward button leads to a
 * separate scene, not to a part of this box.
 */
using Network.Messages;

namespace Mirad;

/// <summary>The damage ranking of the world boss. Opens when the server sends the ranking.</summary>
public sealed class DamageRankPanel : ActivityPanel
{
    private const string Rewards = "WorldBossRewardPanel";
    private const int Asked = 10;

    [Child("Panel")] private readonly ClipPlayer m_animation = null!;
    [Child("Panel/Panel/Close")] private readonly Button m_closeButton = null!;
    [Child("Panel/Panel/Reward")] private readonly Button m_rewardButton = null!;
    [Child("Panel/Panel/Owner/Damage/Count")] private readonly Text m_myDamage = null!;
    [Child("Panel/Panel/Owner/Num/Count")] private readonly Text m_myRank = null!;
    [Child("Panel/Panel/ScrollView/Panel/Item")] private readonly Transform m_item = null!;

    private RowList _rows = null!;

    protected override void InitBattleUI()
    {
        _rows = new RowList(m_item);
        m_closeButton.Clicked.Add(CloseRankPanel);
        m_rewardButton.Clicked.Add(OpenReward);
        m_myDamage.Value = m_myRank.Value = "";
        m_animation.Show(false);
    }

    public void ShowRankPanel() => Manager.AskForRanking(Asked);

    public void CloseRankPanel() => CloseBox(m_animation);

    public override bool OnESCKeyDown() => CloseByKey(m_animation, CloseRankPanel);

    /// <param name="rank">The player's own; 0 for none.</param>
    public void WorldBossRankList(int rank, ulong damage, List<WorldBossRankInfo>? rankList)
    {
        m_myRank.Value = rank == 0 ? Text("WorldBoss_text1") : $"{rank}";
        m_myDamage.Value = $"{damage}";
        _rows.Clear();
        // A null list counts as empty, so the box still opens, with the player's own values and no
        // rows.
        foreach (var entry in rankList ?? [])
        {
            // A null or empty guild name is replaced by a text, so that the column is not blank.
            var guild = string.IsNullOrEmpty(entry.m_guildName) ? Text("WorldBoss_text2") : entry.m_guildName;
            RankRow.Fill(_rows.Add(), entry.m_rank, entry.m_playerName, guild, entry.m_battleValue, entry.m_damage);
        }
        _rows.FitAndRewind();
        OpenBox(m_animation);
    }

    private static void OpenReward()
    {
        // A reward scene that is found is shown again; only otherwise is it opened through its Lua
        // script.
        if (UIManager.Instance.FindUISceneByName(Rewards) is { } open) open.ShowUIScene();
        else UIManager.Instance.OpenSceneInLua(Rewards, "ui/WorldBossPanel/WorldBossRewardPanel.lua");
    }
}
