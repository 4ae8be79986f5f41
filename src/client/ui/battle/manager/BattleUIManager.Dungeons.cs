using Network.Messages;
using VeRazov;
using static Mirad.EMapAI;

namespace Mirad;

// The panels for dungeons: stars, objectives, stages, and characters to protect.
public sealed partial class BattleUIManager
{
    private readonly PanelRef<MainLineInfoAndStarPanel> m_mainlineInfo = new("MainLineInfoAndStarPanel", 0, 98);
    private readonly PanelRef<BattleStagePanel> m_battleStagePanel = new("BattleStagePanel", 0, 98);
    private readonly PanelRef<ProtectFriendPanel> m_protectFriend = new("ProtectFriendPanel", 0, 90);
    private readonly PanelRef<FriendViewPanel> m_friendViewPanel = new("FriendViewPanel");

    public void UpdateStarInfo() => m_mainlineInfo.Get()?.UpdateData();

    /// <param name="parent">The health in percent at which the monster gives up.</param>
    public void StartCompared(Monster monster, int parent) => Tell(m_mainlineInfo, panel =>
    {
        if (IsInScene(monster)) (panel.Aim as CompareAim)?.StartCompared(monster, parent);
    });

    public void StartEscape(Monster monster) => Aim<EscapeAim>()?.StartEscape(monster);

    /// <param name="point">The way point at which a fleeing monster stops to fight.</param>
    public void StartCounterAttack(int point) => Aim<EscapeAim>()?.StartCounterAttack(point);

    public void EscapeSuccess() => Aim<EscapeAim>()?.EscapeSuccess();

    public void RefreshBoomMonsterNum(List<DungeonMonsterKilled>? info) =>
        Tell(m_mainlineInfo, panel => (panel.Aim as KillTargetsAim)?.RefreshBoomMonsterNum(info));

    public void RefreshKillNum(int friendNum, int selfNum) =>
        Tell(m_mainlineInfo, panel => (panel.Aim as CompetitionAim)?.RefreshKillNum(friendNum, selfNum));

    public void RefreshStagePanel() => m_battleStagePanel.Get()?.RefreshPanel();
    public void StageUpAnim(int dif) => m_battleStagePanel.Get()?.StageUp(dif);

    /// <summary>Points an arrow to an escorted carrier; null removes it. False until the panel for it exists.</summary>
    public bool SetCarrier(Character? character)
    {
        m_protectFriend.Get()?.SetCarrier(character);
        return m_protectFriend.Get() != null;
    }

    private T? Aim<T>() where T : DungeonAim => m_mainlineInfo.Get()?.Aim as T;

    private bool InitMainLinePanel() => Scene.currentMapAI == NormalMain && !Scene.IsGuideScene && !Scene.IsBattleFieldGuide
        && DungeonBaseNewData.Get(Scene.mapId)?.EvalCond != null && Open(m_mainlineInfo);

    private bool InitBattleStagePanel() => BattleStagePanel.BelongsOn(Scene) && Open(m_battleStagePanel, listed: false);
    private bool InitFriendViewPanel() => MapAi is Conceal or Team or QiXI && Open(m_friendViewPanel);

    private bool InitProtectFriend() =>
        (MapAi is WildMap or Arena3v3 || Scene.IsInConvoyMap || m_map?.FriendId is [_, ..] && MapAi != GuardGuild) && Open(m_protectFriend);
}
