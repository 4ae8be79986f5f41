/*
 * Holds references to the panels that fights and maps have in common, and decides which of them a
 * map gets. The Init methods are the openers that the lists of the class put on a stack. Where one
 * has a condition, && stops before Open if it is false, so the panel isn't opened at all. Other
 * methods reach a panel through Get() with a null check, so on a map that refuses it their calls
 * do nothing. The conditions read m_map and Scene, so both must describe the new map before the
 * openers run.
 */
using static Mirad.EMapAI;

namespace Mirad;

// The common panels for fights and maps, and the conditions for opening them.
public sealed partial class BattleUIManager
{
    private readonly PanelRef<ComboNumInfo> m_comboInfo = new("ComboNumPanel");
    private readonly PanelRef<TargetUIInfo> m_targetInfo = new("TargetUIPanel", 0, 90);
    private readonly PanelRef<BeatBackPanel> m_BeatBackPanel = new("BeatBackPanel", 0, 110);
    private readonly PanelRef<CollectionProcess> m_collectionProcess = new("CollectionProcess");
    private readonly PanelRef<WorldMapPanel> m_worldMap = new("WorldMapPanel", 0, 123);
    private readonly PanelRef<MiniMapPanel> m_miniMap = new("MiniMapPanel", 0, 90);
    private readonly PanelRef<GhostMapPanel> m_ghostMapPanel = new("GhostMapPanel", 0, 132);
    private readonly PanelRef<MapNamePanel> m_mapNamePanel = new("MapNamePanel", 0, 91);
    private readonly PanelRef<ExitBattlePanel> m_exit = new("ExitBattlePanel", 2, 98);
    private readonly PanelRef<LocalDeadPanel> m_localDead = new("DeadPanel", 0, 101);
    private readonly PanelRef<BattleBasePanel> m_basePanel = new("BattleBasePanel", 0, 90);
    private readonly PanelRef<UseSkillPanel> m_useSkillPanel = new("UseSkillPanel", 0, 98);
    private readonly PanelRef<SpecTipPanel> m_specTipPanel = new("SpecTipPanel");
    private readonly PanelRef<PopTipsPanel> m_popTipsPanel = new("PopTipsPanel");
    private readonly PanelRef<LocalInfoPanel> m_localInfoPanel = new("LocalInfoPanel", 0, 98);
    private readonly PanelRef<StandardMessageBox> m_standardMessageBox = new("StandardMessageBox", 2, 2000);
    private readonly PanelRef<ReadySkillPanel> m_readySkillPanel = new("ReadySkillPanel");
    private readonly PanelRef<CloseReforcePanel> m_closeReforce = new("CloseReforcePanel");
    private readonly PanelRef<CinemaDamagePanel> m_cinemaDamage = new("CinemaDamagePanel");
    private readonly PanelRef<BattleTipPanel> m_battleTipPanel = new("BattleTipPanel");

    /// <summary>The type of the map whose panels are being opened.</summary>
    private EMapAI MapAi => m_map == null ? Undefine : (EMapAI)m_map.MapAi;

    /// <summary>True if the player is the bride or groom in a wedding procession.</summary>
    private bool IsInOwnWedding => MapAi == WildMap && MarryManager.Instance.isSelfLovers();

    private bool InitBeatBackPanel() => Open(m_BeatBackPanel, found: static panel => panel.ShowUI());
    private bool InitCollectionProcess() => Open(m_collectionProcess);
    private bool InitSpecTipPanel() => Open(m_specTipPanel);
    private bool InitStandardMessageBox() => Open(m_standardMessageBox);
    private bool InitReadySkillPanel() => Open(m_readySkillPanel);
    /// <summary>
    /// RequireBattleTips also calls this when Get() gives null, so that a start countdown needn't
    /// wait for the other panels. Its turn on the stack can then come when the panel already
    /// exists.
    /// </summary>
    private bool InitBattleTipPanel() => Open(m_battleTipPanel);

    private bool InitPopTipsPanel() => Open(m_popTipsPanel, found: static panel =>
    {
        // Empties the group before the panel is shown, so that notices still in it don't reappear.
        LuaCallCS.ClearAllChild(panel.GetChild("Panel/Group"));
        panel.ShowUIScene();
    });

    private bool InitLocalInfoPanel()
    {
        Open(m_localInfoPanel);
        // Stays hidden until there is text: ShowLocalInfoText sets the panel active before it
        // passes on the lines.
        m_localInfoPanel.Get()?.SetActive(false);
        return true;
    }

    /// <summary>
    /// Without a map, MapAi is Undefine, which isn't excluded here or for the target panel, so both
    /// would still open.
    /// </summary>
    private bool InitComboInfo() =>
        MapAi is not (BattleField or Melee or Bloody or TheSeaOfDemons or ColdWindForest or HolyWarRelics) && Open(m_comboInfo);
    private bool InitTargetInfo() => MapAi != Athletics && Open(m_targetInfo);
    /// <summary>
    /// One control is enough if its second element is 1: [7, 1, 4] lets the world map open, while
    /// [7, 0] and the too short [7] don't.
    /// </summary>
    private bool InitWorldMap() => !Scene.IsGuideScene && MapPanel.Controls(MapAi).Any(static control => control is [_, 1, ..]) && Open(m_worldMap);
    private bool InitGhostMapPanel() => Scene.currentMapAI == Tower && Open(m_ghostMapPanel, listed: false);
    private bool InitMapNamePanel() => MapAi != Dating && Open(m_mapNamePanel);
    /// <summary>
    /// The pattern also fails if mapAISetData is null. AreaShow15 must be at least 1, whereas
    /// AreaShow2, for the skill panel, only has to differ from 0.
    /// </summary>
    private bool InitMiniMap() => Scene.mapAISetData is { AreaShow15: >= 1 } && Open(m_miniMap);
    private bool InitExitBattlePanel() => !Scene.IsGuideScene && Open(m_exit);
    private bool InitBasePanel() => !Scene.IsGuideScene && !IsInOwnWedding && Open(m_basePanel);
    private bool InitUseSkillPanel() => Scene.mapAISetData is { AreaShow2: not 0 } && !IsInOwnWedding && Open(m_useSkillPanel);

    /// <summary>
    /// ReviveID reads as null without a map too, and either case keeps the panel closed. The
    /// excluded types are compared with Scene.currentMapAI, not with the type from m_map.
    /// </summary>
    private bool InitLocalDeadPanel() =>
        m_map?.ReviveID != null && Scene.currentMapAI is not (YanMoBoss or Bloody) && !Scene.IsYanMoGuide && Open(m_localDead);

    /// <summary>
    /// A comparison with null is false, so the panel stays closed without a local player or without
    /// the setup row. With a Param of 30, level 29 is refused and level 30 passes.
    /// </summary>
    private bool InitCloseReforcePanel() => Scene.isLocalMode && GameSettingManager.Instance.OpenCinematic
        && Scene.localPlayer?.Level >= globalSetupData.Get("ToggleForceSkillShowMinLv")?.Param && Open(m_closeReforce);

    private bool InitCinemaDamagePanel() => Scene.isLocalMode && GameSettingManager.Instance.OpenCinematic && Open(m_cinemaDamage);

    /// <summary>Opens the scripts' own panel for escorts in the open world.</summary>
    private bool InitLuaBattleScenePanel()
    {
        // The scripts own this panel, so there is no PanelRef for it. The result tells only that
        // the map is a WildMap, not what the script did.
        if (MapAi == WildMap) ScriptTables.Tell("FourSeaEscortManager", "CreateWildEscortBattleInfo");
        return MapAi == WildMap;
    }
}
