/*
 * Passes the messages about the three heavens to two panels: the active panel shows times, counts
 * and the score, the settle panel the result. A message handler first hands the message and itself
 * to TooEarly and does nothing more if that returns true. The panels are reached through
 * PanelRef.Get, and if it returns null the call is skipped.
 */
using Network.Messages;

namespace Mirad;

// The panels of the three heavens.
public sealed partial class BattleUIManager
{
    private readonly PanelRef<TripleHeavenActivePanel> m_tripleHeavenActivePanel = new("TripleHeavenActivePanel");
    private readonly PanelRef<HeavySettlePanel> m_heavySettlePanel = new("HeavySettlePanel");

    public void TripleHeavenActiveStartTime(GS2U_ThreeHeavenActivityStartTime msg)
    {
        if (!TooEarly(msg, TripleHeavenActiveStartTime)) m_tripleHeavenActivePanel.Get()?.BattleHeavenState(msg.m_time);
    }

    public void TripleHeavenActiveCollectionTime(GS2U_ThreeHeavenObjectRefreshTime msg)
    {
        if (!TooEarly(msg, TripleHeavenActiveCollectionTime)) m_tripleHeavenActivePanel.Get()?.HeavenCollectionTime(msg.m_time);
    }

    public void TripleHeavenActiveCollectionCount(GS2U_ThreeHeavenObjectRestNumber msg)
    {
        if (!TooEarly(msg, TripleHeavenActiveCollectionCount)) m_tripleHeavenActivePanel.Get()?.HeavenCollectionCount(msg.m_number);
    }

    public void TripleHeavenActiveScore(GS2U_ThreeHeavenPlayerScore msg)
    {
        if (!TooEarly(msg, TripleHeavenActiveScore)) m_tripleHeavenActivePanel.Get()?.ShowMyScore(msg.m_currScore);
    }

    public void TripleHeavenTimeUp(GS2U_ThreeHeavenTimeUp msg)
    {
        if (!TooEarly(msg, TripleHeavenTimeUp)) m_tripleHeavenActivePanel.Get()?.ActiveTimeUp();
    }

    public void HeavenSettle(GS2U_ThreeHeavenActivityEnd msg)
    {
        if (TooEarly(msg, HeavenSettle)) return;
        m_heavySettlePanel.Get()?.ShowSettle(msg.m_rank, msg.m_score, msg.m_coinList, msg.m_itemList, msg.m_topinfo, msg.m_bossRank, msg.m_bossScore);
    }

    /// <summary>
    /// Has no message to hand to TooEarly, so it goes straight to the guide panel and does nothing
    /// if there is none.
    /// </summary>
    public void ShowHeavyGuide() => m_battleGuidePanel.Get()?.InitHeavyGuide();

    /// <summary>
    /// On a map with another AI the &amp;&amp; stops before Open, so the panel isn't opened and the
    /// result is false.
    /// </summary>
    private bool InitTripleHeavenActivePanel() => MapAi == EMapAI.Heavy && Open(m_tripleHeavenActivePanel);
    private bool InitHeavySettlePanel() => MapAi == EMapAI.Heavy && Open(m_heavySettlePanel);
}
