/*
 * Lists the panels of a map as data: each entry pairs a name with a delegate that opens the panel
 * and an optional test on the scene. Building the list opens nothing; a panel is created only when
 * Open is called, normally after IsWanted has agreed. The tests read the scene at that moment, so
 * the map's data must be set before they are asked.
 */
namespace Mirad;

/// <summary>A panel that maps have, and which of them.</summary>
/// <param name="Wanted">Null for all maps.</param>
internal sealed record MapPanel(string Name, Func<BattleUIScene?> Open, Func<GameSceneManager, bool>? Wanted = null)
{
    /// <summary>
    /// Passed on as the order by entries that give none, such as ReadySkillPanel.
    /// </summary>
    private const int Usual = UISceneChain.UnDefine;

    /// <summary>In the order in which they are opened.</summary>
    public static IReadOnlyList<MapPanel> All { get; } =
    [
        Of<BeatBackPanel>("BeatBackPanel", 0, 110),
        Of<UseSkillPanel>("UseSkillPanel", 0, 98, static scene => scene.mapAISetData is { AreaShow2: not 0 }),
        Of<LocalDeadPanel>("DeadPanel", 0, 101, static scene =>
            scene.mapsettingData?.ReviveID != null && scene.currentMapAI is not (EMapAI.YanMoBoss or EMapAI.Bloody) && !scene.IsYanMoGuide),
        Of<StandardMessageBox>("StandardMessageBox", 2, 2000),
        Of<ReadySkillPanel>("ReadySkillPanel"),
        Of<CollectionProcess>("CollectionProcess"),
        Of<LocalInfoPanel>("LocalInfoPanel", 0, 98),
        Of<MiniMapPanel>("MiniMapPanel", 0, 90, static scene => scene.mapAISetData is { AreaShow15: >= 1 }),
        Of<WorldMapPanel>("WorldMapPanel", 0, 123, static scene => !scene.IsGuideScene && WorldMapPanel.Control(scene.currentMapAI) is [_, 1, ..]),
        Of<ExitBattlePanel>("ExitBattlePanel", 2, 98, static scene => !scene.IsGuideScene),
        Of<ComboNumInfo>("ComboNumPanel", Wanted: static scene => scene.currentMapAI is not (EMapAI.BattleField or EMapAI.Melee or EMapAI.Bloody
            or EMapAI.TheSeaOfDemons or EMapAI.ColdWindForest or EMapAI.HolyWarRelics)),
        Of<SpecTipPanel>("SpecTipPanel"),
        Of<BattleTipPanel>("BattleTipPanel"),
        Of<TargetUIInfo>("TargetUIPanel", 0, 90, static scene => IsFight(scene) && scene.currentMapAI != EMapAI.Athletics),
        Of<BattleBasePanel>("BattleBasePanel", 0, 90, static scene => IsFight(scene) && !scene.IsGuideScene),
        Of<PopTipsPanel>("PopTipsPanel", Wanted: static scene => IsFight(scene) || scene.currentMapAI == EMapAI.TripleHouse),
    ];

    /// <summary>
    /// Without a test the call yields null, and null differs from false, so the panel is wanted.
    /// Only a test that returns false rejects it.
    /// </summary>
    public bool IsWanted(GameSceneManager scene) => Wanted?.Invoke(scene) != false;

    /// <summary>Places to live in have the common panels only.</summary>
    private static bool IsFight(GameSceneManager scene) =>
        scene.currentMapAI is not (EMapAI.Dating or EMapAI.GuildCamp or EMapAI.MainCity or EMapAI.TripleHouse);

    /// <summary>
    /// The type argument is fixed inside the delegate, which lets panels of different classes share
    /// one list and be opened without knowing their type.
    /// </summary>
    private static MapPanel Of<T>(string name, int layer = 0, int order = Usual, Func<GameSceneManager, bool>? Wanted = null) where T : BattleUIScene, new() =>
        new(name, () => UIManager.Instance.OpenScene<T>(name, layer, order), Wanted);
}
