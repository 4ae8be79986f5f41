/*
 * Feeds the panels that rank damage and opens those that the map calls for. AskForRanking notes
 * whether a large or a small list is awaited, then sends the request. WorldBossRankList takes the
 * answer and uses these notes to decide whether the large list gets it as well as the small one.
 * The other public methods show, update or hide a single panel.
 */
using Network.Messages;

namespace Mirad;

// The panels with damage rankings.
public sealed partial class BattleUIManager
{
    private const string ResultDamage = "ResultDamagePanel";
    private const float LongestSilence = 30;

    private readonly PanelRef<BattleDamagePanel> m_battleDamagePanel = new("BattleDamagePanel");
    private readonly PanelRef<DamageRankPanel> m_damageRank = new("WorldBossRankPanel");
    private readonly PanelRef<MiniRankList> m_miniRank = new("WorldBossRankList");
    private readonly PanelRef<TheOmenRankPanel> m_theOmenRankPanel = new("TheOmenRankPanel");

    /// <summary>Requests for a ranking of the world boss. The server doesn't say which one it answers.</summary>
    private PendingAnswer _largeRanking, _smallRanking;

    public void ShowBattleDamage() => m_battleDamagePanel.Get()?.ShowDamage();
    public void UpdateBattleDamage(ulong code) => m_battleDamagePanel.Get()?.UpdateDamage(code);
    public void CloseBattleDamage() => m_battleDamagePanel.Get()?.CloseDamage();

    public void ShowResultDamage()
    {
        if (Scene.currentMapAI != EMapAI.Dating) UIManager.Instance.OpenScene<ResultDamagePanel>(ResultDamage);
    }

    public void CloseResultDamage() => UIManager.Instance.FindUISceneByName(ResultDamage).OrNull()?.SetActive(false);

    public void ShowDamageRank() => m_damageRank.Get()?.ShowRankPanel();
    public void CloseWorldBossRankList() => m_damageRank.Get()?.CloseRankPanel();

    public void AskForRanking(int count)
    {
        // The note is made before sending, so that it is there when the answer comes. A count
        // equal to MiniRankList.Asked is still small, and only small requests get the
        // LongestSilence limit.
        if (count > MiniRankList.Asked) _largeRanking = PendingAnswer.Await();
        else _smallRanking = PendingAnswer.Await(LongestSilence);
        NetSender.Instance.SendRequestWorldBossRank(count);
    }

    public void WorldBossRankList(int rank, ulong damage, List<WorldBossRankInfo>? rankList)
    {
        // The small list gets each answer, whichever request it belongs to.
        m_miniRank.Get()?.WorldBossRankList(damage, rankList);
        // The small list sends a request every few seconds. The responses must not open the large list during the fight.
        if (_smallRanking.IsAwaited && !_largeRanking.IsAwaited && !(rankList?.Count > MiniRankList.Asked)) return;
        // If Asked were 5, an answer of 6 rows would get here even with only a small request open;
        // one of 5 rows, or null, would not. Clearing the note makes later small answers stop
        // above again. If this answer was in fact the small one, the large one still passes by its
        // number of rows.
        _largeRanking = default;
        m_damageRank.Get()?.WorldBossRankList(rank, damage, rankList);
    }

    public void UpdateTheOmenRank(ulong myDamage, ushort myRank, List<demonRankInfo>? rankList) =>
        m_theOmenRankPanel.Get()?.UpdateRankList(myDamage, myRank, rankList);

    public void HideTheOmenRank() => m_theOmenRankPanel.Get()?.HideRankList();

    private bool InitBattleDamagePanel() => !CombatUtils.IsMutilMap() && Open(m_battleDamagePanel);
    /// <summary>
    /// Has the same condition as the small list, as WorldBossRankList serves both.
    /// </summary>
    private bool InitDamageRank() => MapAi == EMapAI.YanMoBoss && Open(m_damageRank);
    private bool InitMiniRank() => MapAi == EMapAI.YanMoBoss && Open(m_miniRank);

    private bool InitTheOmenRankPanel() => (IsOmenMap || Scene.IsPvPGuide) && Open(m_theOmenRankPanel, made: static panel =>
    {
        // The scripts' team panel has a tab for it.
        var team = UIManager.Instance.FindUISceneByName("BattleScenceTeamPanel").OrNull();
        // If the team panel or its tab isn't there at this moment, the ranking keeps the parent it
        // was opened with.
        if (team?.GetChild("panel/DetailPanel/Panel/battlePanel") is { } tab) panel.Transform.SetParent(tab.Transform);
    });
}
