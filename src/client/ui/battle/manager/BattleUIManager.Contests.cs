using Network.Messages;
using static Mirad.EMapAI;

namespace Mirad;

// The panels of fights between players.
public sealed partial class BattleUIManager
{
    private const int ResultOrder = 150, LayerOfLoneReport = 2;

    private readonly PanelRef<KillNumPanel> m_killNumPanel = new("KillNumPanel");
    private readonly PanelRef<KillTotalPanel> m_killTotalPanel = new("KillTotalPanel");
    private readonly PanelRef<KillPlayerPanel> m_killPlayerPanel = new("KillPlayerPanel");
    private readonly PanelRef<PVPBattlePanel> m_pvpBattlePanel = new("PVPPanel", 0, 97);
    private readonly PanelRef<FightPanel> m_fightPanel = new("FightPanel");
    private readonly PanelRef<FightResultPanel> m_fightResultPanel = new("FightResultPanel", 1, ResultOrder);
    private readonly PanelRef<BattleGuidePanel> m_battleGuidePanel = new("BattleGuidePanel");
    private readonly PanelRef<PointProcessPanel> m_pointProcessPanel = new("PointProcessPanel");

    private bool CountsKills => MapAi is Arena3v3 or LoverFight or Manor or BattleField or EMapAI.Melee or Bloody or Heavy || IsOmenMap || IsRealmMap;
    private static bool IsContestGuide => Scene.IsPvPGuide || Scene.IsBattleFieldGuide;

    public void KillEnemy(string name) => m_killPlayerPanel.Get()?.KillPlayer(name);

    public void KeepKill(GS2U_BattlefieldKeepKill msg)
    {
        if (!QueueIfNotReady(msg, KeepKill)) m_killNumPanel.Get()?.UpdateKillNum(msg.m_num);
    }

    public void UpdateKillTotal(GS2U_MapKillNum msg)
    {
        if (!QueueIfNotReady(msg, UpdateKillTotal)) m_killTotalPanel.Get()?.UpdateKillNum(msg.m_killNum);
    }

    public void FightRingMapState(GS2U_CroFightRingMapState msg)
    {
        if (QueueIfNotReady(msg, FightRingMapState)) return;
        m_fightPanel.Get()?.UpdateState((EFightState)msg.m_state, msg.m_time);
        m_battleGuidePanel.Get()?.UpdateFightState((EFightState)msg.m_state);
    }

    public void FightRingScore(GS2U_CroFightRingScore msg)
    {
        if (!QueueIfNotReady(msg, FightRingScore)) m_fightPanel.Get()?.UpdateScore(msg.m_infoList);
    }

    public void FightRingArea(GS2U_CroFightRingArea msg)
    {
        if (QueueIfNotReady(msg, FightRingArea)) return;
        m_battleGuidePanel.Get()?.UpdateArea(msg.m_infoList);
        m_pointProcessPanel.Get()?.UpdateArea(msg.m_infoList);
    }

    public BattleGuidePanel? GetBattleGuidePanel() => m_battleGuidePanel.Get();

    public void CoupleFightOfficeChange(GS2U_CoupleFightOfficeChange msg) =>
        ScriptTables.Tell("PlayerInfo", "LoverFightOfficeChange", msg.m_officeType, msg.m_office);

    public void ShowPointProcess(int id) => m_pointProcessPanel.Get()?.ShowProcess(id);
    public void HidePointProcess() => m_pointProcessPanel.Get()?.HideProcess();

    /// <summary>Reports of past fights can also be requested on other maps.</summary>
    public void GetFightInfo(GS2U_GetCroFightRingReportRet msg) =>
        (m_fightResultPanel.Get() ?? m_fightResultPanel.Open(LayerOfLoneReport, ResultOrder))
            ?.GetFightInfo(msg.m_winGroupID, msg.m_mvpPlayerID, msg.m_groupList);

    public void FightSettle(GS2U_CroFightRingSettle msg)
    {
        if (!QueueIfNotReady(msg, FightSettle))
            m_fightResultPanel.Get()?.FightSettle(msg.m_winGroupID, msg.m_mvpPlayerID, msg.m_groupList, msg.m_score);
    }

    private bool InitKillTotalPanel() => CountsKills && Open(m_killTotalPanel);
    private bool InitKillNumPanel() => (CountsKills || MapAi is WildBoss or WildMap || IsContestGuide) && Open(m_killNumPanel);

    private bool InitKillPlayerPanel() =>
        (MapAi is GuildContendHegemony or WildBoss or BattleField or EMapAI.Melee or Bloody || IsOmenMap || IsRealmMap || IsContestGuide)
        && Open(m_killPlayerPanel);

    private bool InitPVPBattlePanel() => MapAi is plunder or Athletics or Arena1v1 && Open(m_pvpBattlePanel);
    private bool InitFightPanel() => MapAi == Arena3v3 && Open(m_fightPanel);
    private bool InitFightResultPanel() => MapAi == Arena3v3 && Open(m_fightResultPanel);
    private bool InitPointProcessPanel() => MapAi == Arena3v3 && Open(m_pointProcessPanel);
    private bool InitBattleGuidePanel() => MapAi is Arena3v3 or Manor or WildMap or Heavy && Open(m_battleGuidePanel);
}
