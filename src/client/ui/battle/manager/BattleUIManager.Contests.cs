/*
 * Opens and feeds the panels of fights between players: kill counts, the score and areas of the
 * 3v3 arena, its result and the battle guide. Server messages are unpacked here and passed on with
 * Tell, so early ones wait and are replayed in the order of their arrival once the panels exist.
 * The Init methods choose the panels by map type, with CountsKills and IsContestGuide as shared
 * conditions. The result panel is the exception, as GetFightInfo can also open it on demand.
 */
using Network.Messages;
using static Mirad.EMapAI;

namespace Mirad;

// The panels of fights between players.
public sealed partial class BattleUIManager
{
    /// <summary>
    /// ResultOrder applies to both ways of opening the result panel. The layer differs: 1 from the
    /// field below, LayerOfLoneReport when GetFightInfo opens it because none exists.
    /// </summary>
    private const int ResultOrder = 150, LayerOfLoneReport = 2;

    private readonly PanelRef<KillNumPanel> m_killNumPanel = new("KillNumPanel");
    private readonly PanelRef<KillTotalPanel> m_killTotalPanel = new("KillTotalPanel");
    private readonly PanelRef<KillPlayerPanel> m_killPlayerPanel = new("KillPlayerPanel");
    private readonly PanelRef<PVPBattlePanel> m_pvpBattlePanel = new("PVPPanel", 0, 97);
    private readonly PanelRef<FightPanel> m_fightPanel = new("FightPanel");
    private readonly PanelRef<FightResultPanel> m_fightResultPanel = new("FightResultPanel", 1, ResultOrder);
    private readonly PanelRef<BattleGuidePanel> m_battleGuidePanel = new("BattleGuidePanel");
    private readonly PanelRef<PointProcessPanel> m_pointProcessPanel = new("PointProcessPanel");

    /// <summary>
    /// Decides on both kill counters, so a map type added here gets the total and the number panel
    /// together.
    /// </summary>
    private bool CountsKills => MapAi is Arena3v3 or LoverFight or Manor or BattleField or EMapAI.Melee or Bloody or Heavy || IsOmenMap || IsRealmMap;
    private static bool IsContestGuide => Scene.IsPvPGuide || Scene.IsBattleFieldGuide;

    public void KillEnemy(string name) => m_killPlayerPanel.Get()?.KillPlayer(name);

    public void KeepKill(GS2U_BattlefieldKeepKill msg) => Tell(m_killNumPanel, panel => panel.UpdateKillNum(msg.m_num), isMessage: true);

    public void UpdateKillTotal(GS2U_MapKillNum msg) => Tell(m_killTotalPanel, panel => panel.UpdateKillNum(msg.m_killNum), isMessage: true);

    /// <summary>
    /// Each panel is told separately, so a map with only one of them still updates that one. The
    /// time goes to the fight panel alone.
    /// </summary>
    public void FightRingMapState(GS2U_CroFightRingMapState msg)
    {
        Tell(m_fightPanel, panel => panel.UpdateState((EFightState)msg.m_state, msg.m_time), isMessage: true);
        Tell(m_battleGuidePanel, panel => panel.UpdateFightState((EFightState)msg.m_state), isMessage: true);
    }

    public void FightRingScore(GS2U_CroFightRingScore msg) => Tell(m_fightPanel, panel => panel.UpdateScore(msg.m_infoList), isMessage: true);

    public void FightRingArea(GS2U_CroFightRingArea msg)
    {
        Tell(m_battleGuidePanel, panel => panel.UpdateArea(msg.m_infoList), isMessage: true);
        Tell(m_pointProcessPanel, panel => panel.UpdateArea(msg.m_infoList), isMessage: true);
    }

    /// <summary>
    /// Null on maps for which InitBattleGuidePanel opens nothing, and before it has run.
    /// </summary>
    public BattleGuidePanel? GetBattleGuidePanel() => m_battleGuidePanel.Get();

    public void CoupleFightOfficeChange(GS2U_CoupleFightOfficeChange msg) =>
        ScriptTables.Tell("PlayerInfo", "LoverFightOfficeChange", msg.m_officeType, msg.m_office);

    /// <summary>
    /// Showing and hiding share one queue, so an early pair is replayed in the order in which it
    /// was called.
    /// </summary>
    public void ShowPointProcess(int id) => Tell(m_pointProcessPanel, panel => panel.ShowProcess(id));
    public void HidePointProcess() => Tell(m_pointProcessPanel, panel => panel.HideProcess());

    /// <summary>Reports of past fights can also be requested on other maps.</summary>
    public void GetFightInfo(GS2U_GetCroFightRingReportRet msg) =>
        (m_fightResultPanel.Get() ?? m_fightResultPanel.Open(LayerOfLoneReport, ResultOrder))
            ?.GetFightInfo(msg.m_winGroupID, msg.m_mvpPlayerID, msg.m_groupList);

    /// <summary>
    /// Unlike GetFightInfo this never opens the panel, so a settlement has no effect outside
    /// Arena3v3 unless a report has opened it.
    /// </summary>
    public void FightSettle(GS2U_CroFightRingSettle msg) =>
        Tell(m_fightResultPanel, panel => panel.FightSettle(msg.m_winGroupID, msg.m_mvpPlayerID, msg.m_groupList, msg.m_score), isMessage: true);

    private bool InitKillTotalPanel() => CountsKills && Open(m_killTotalPanel);
    /// <summary>
    /// Wider than the total: WildBoss, WildMap and the guide scenes show the number panel without
    /// the total.
    /// </summary>
    private bool InitKillNumPanel() => (CountsKills || MapAi is WildBoss or WildMap || IsContestGuide) && Open(m_killNumPanel);

    private bool InitKillPlayerPanel() =>
        (MapAi is GuildContendHegemony or WildBoss or BattleField or EMapAI.Melee or Bloody || IsOmenMap || IsRealmMap || IsContestGuide)
        && Open(m_killPlayerPanel);

    /// <summary>
    /// The word "or" belongs to the pattern and &amp;&amp; applies to the whole test, so Open runs
    /// for each of the three types. No brackets are needed, unlike in conditions joined with ||.
    /// </summary>
    private bool InitPVPBattlePanel() => MapAi is plunder or Athletics or Arena1v1 && Open(m_pvpBattlePanel);
    private bool InitFightPanel() => MapAi == Arena3v3 && Open(m_fightPanel);
    private bool InitFightResultPanel() => MapAi == Arena3v3 && Open(m_fightResultPanel);
    private bool InitPointProcessPanel() => MapAi == Arena3v3 && Open(m_pointProcessPanel);
    private bool InitBattleGuidePanel() => MapAi is Arena3v3 or Manor or WildMap or Heavy && Open(m_battleGuidePanel);
}
