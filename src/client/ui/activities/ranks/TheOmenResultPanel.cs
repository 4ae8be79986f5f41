/*
 * Shows who won and what the player receives. ShowResultPanel rebuilds the rewards and texts on
 * each call and then opens the box; the effect is started on the first call and kept in m_vfx for
 * later ones. CloseResult, reached from the button or the ESC key, clears nothing, since the next
 * call overwrites the contents.
 */
using Network.Messages;
using ZuzOzidi;

namespace Mirad;

/// <summary>The winner of a boss's area, and the player's rewards.</summary>
public sealed class TheOmenResultPanel : ActivityPanel
{
    [Child("Panel")] private readonly ClipPlayer m_animation = null!;
    [Child("Panel/Panel/Name")] private readonly Text m_playerName = null!;
    [Child("Panel/Panel/Desc")] private readonly Text m_descText = null!;
    [Child("Panel/Panel/myRank")] private readonly Transform m_myRankObject = null!;
    [Child("Panel/Panel/myRank/Desc")] private readonly Text m_myRank = null!;
    [Child("Panel/Panel/myRank/ItemGrid")] private readonly Transform m_rankGridGroup = null!;
    [Child("Panel/Panel/CommonItemPrefab")] private readonly Transform m_rewardItem = null!;
    [Child("Panel/Panel/closeButton")] private readonly Button m_closeBtn = null!;
    [Child("Panel/Panel/Static/vfx")] private readonly Transform m_vfxNode = null!;

    private RowList _rewards = null!;
    private VFXBase? m_vfx;

    protected override void InitBattleUI()
    {
        _rewards = new RowList(m_rewardItem, m_rankGridGroup);
        m_closeBtn.Clicked.Add(CloseResult);
        m_animation.Show(false);
    }

    /// <param name="name">Of the winner.</param>
    /// <param name="isTeam">1 if a team has won.</param>
    public void ShowResultPanel(string name, uint isTeam, List<string>? nameList, uint rank, List<CoinInfo>? coinList, List<demonItem>? itemList)
    {
        _rewards.Clear();
        AddRewards(_rewards, GetUIItem(coinList, itemList));
        // With rank 1 only the name is shown, whatever nameList holds. Otherwise each entry gets
        // its own brackets, so A and B become 【A】【B】; a null list gives an empty text.
        m_playerName.Value = string.Concat((rank == 1 ? [name] : nameList ?? []).Select(winner => $"【{winner}】"));
        m_myRank.Value = Format("LOVEMain_DESC184", rank);
        m_descText.Value = Format(isTeam == 1 ? "BranchAuto1433" : "BranchAuto1434", name);
        OpenBox(m_animation);
        // Later calls stop here, so that effects do not pile up on the node; the texts below were
        // already raised along with the first.
        if (m_vfx != null) return;
        m_vfx = PlayVFX("Prefabs/VFX/UI/HD/UI_win009", m_vfxNode);
        foreach (var part in (ReadOnlySpan<Component>)[m_descText, m_playerName, m_myRankObject])
            RaiseOverEffects(part);
    }

    public void CloseResult() => CloseBox(m_animation);

    public override bool OnESCKeyDown() => CloseByKey(m_animation, CloseResult);
}
