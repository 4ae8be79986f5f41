/*
 * Shows the activity of the three heavens, from start time and collection to score and settlement,
 * and turns configured boss rewards into items. Server messages go to two panels that are only
 * opened on Heavy maps; early ones wait in the message queue. The reward methods are static and
 * need no panel: they read the row for the current dungeon's map through HeavenAwards and convert
 * each entry with HeavenAward.
 */
using Network.Messages;

namespace Mirad;

// The panels for the three heavens.
public sealed partial class BattleUIManager
{
    /// <summary>
    /// The first three are reward types. The row [1, 5001, 3] of a kill reward gives 3 of item
    /// 5001. Rank rows begin with the lowest and highest rank, both included: [1, 3, 2, 4, 100]
    /// gives ranks 1 to 3 an amount of 100 of currency 4. A score has no id, so [4, 10, 3, 50]
    /// gives 50 of ScoreItem.
    /// </summary>
    private const int ItemAward = 1, MoneyAward = 2, ScoreAward = 3, ScoreItem = 118;

    private readonly PanelRef<TripleHeavenActivePanel> m_tripleHeavenActivePanel = new("TripleHeavenActivePanel");
    private readonly PanelRef<HeavySettlePanel> m_heavySettlePanel = new("HeavySettlePanel");

    public void TripleHeavenActiveStartTime(GS2U_ThreeHeavenActivityStartTime msg) =>
        Tell(m_tripleHeavenActivePanel, panel => panel.BattleHeavenState(msg.m_time), isMessage: true);

    public void TripleHeavenActiveCollectionTime(GS2U_ThreeHeavenObjectRefreshTime msg) =>
        Tell(m_tripleHeavenActivePanel, panel => panel.HeavenCollectionTime(msg.m_time), isMessage: true);

    public void TripleHeavenActiveCollectionCount(GS2U_ThreeHeavenObjectRestNumber msg) =>
        Tell(m_tripleHeavenActivePanel, panel => panel.HeavenCollectionCount(msg.m_number), isMessage: true);

    public void TripleHeavenActiveScore(GS2U_ThreeHeavenPlayerScore msg) =>
        Tell(m_tripleHeavenActivePanel, panel => panel.ShowMyScore(msg.m_currScore), isMessage: true);

    public void TripleHeavenTimeUp(GS2U_ThreeHeavenTimeUp msg) => Tell(m_tripleHeavenActivePanel, panel => panel.ActiveTimeUp(), isMessage: true);

    public void HeavenSettle(GS2U_ThreeHeavenActivityEnd msg) => Tell(m_heavySettlePanel,
        panel => panel.ShowSettle(msg.m_rank, msg.m_score, msg.m_coinList, msg.m_itemList, msg.m_topinfo, msg.m_bossRank, msg.m_bossScore),
        isMessage: true);

    /// <summary>
    /// Uses the guide panel shared with the contests, and does nothing if it is not open yet.
    /// </summary>
    public void ShowHeavyGuide() => m_battleGuidePanel.Get()?.InitHeavyGuide();

    /// <summary>The reward for the last hit on this heaven's boss; null outside of dungeons.</summary>
    public static List<UIItem>? GetHeavenKillItem() =>
        HeavenAwards(static heaven => heaven.BossKillAward?.Select(static award => HeavenAward(award, 0)));

    /// <summary>The reward for a rank by damage; null outside of dungeons.</summary>
    public static List<UIItem>? GetHeavenRankItem(int rank) => HeavenAwards(heaven => heaven.BossRankAward?
        .Where(award => award is [var low, var high, ..] && low <= rank && rank <= high)
        .Select(static award => award is [_, _, ScoreAward, var score, ..] ? new UIItem { m_id = ScoreItem, m_count = score }
            : HeavenAward(award, 2)));

    /// <summary>
    /// Null only means that there is no dungeon. A dungeon without a heaven row or without rewards
    /// gives an empty list. The query runs here, while the list is built, so callers get finished
    /// items.
    /// </summary>
    private static List<UIItem>? HeavenAwards(Func<HeavenBaseData, IEnumerable<UIItem>?> read) =>
        BattleManager.Instance.GetBaseData() is not { } dungeon ? null
        : [.. (HeavenBaseData.Get(dungeon.MapID) is { } heaven ? read(heaven) : null) ?? []];

    /// <param name="first">The index of the type, which is followed by id and amount.</param>
    private static UIItem HeavenAward(List<int> award, int first) => award[first..] switch
    {
        [ItemAward, var item, var count, ..] => new() { m_id = item, m_count = count },
        [MoneyAward, var currency, var count, ..] => new() { m_id = UIItem.Currencies + currency, m_count = count },
        _ => new(),
    };

    private bool InitTripleHeavenActivePanel() => MapAi == EMapAI.Heavy && Open(m_tripleHeavenActivePanel);
    private bool InitHeavySettlePanel() => MapAi == EMapAI.Heavy && Open(m_heavySettlePanel);
}
