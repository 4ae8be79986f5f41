namespace Mirad;

// Which openers a map runs. They are put on a stack: the last of a list opens first, and the common ones before those of the map's kind.
public sealed partial class BattleUIManager
{
    private CreateUICache[] OpenersOfMapKind() => MapAi switch
    {
        EMapAI.Dating or EMapAI.GuildCamp or EMapAI.MainCity => [],
        EMapAI.TripleHouse => [InitPopTipsPanel],
        _ => FightOpeners(),
    };

    private CreateUICache[] FightOpeners() =>
    [
        InitPopTipsPanel,
        InitLuaBattleScenePanel,
        InitCloseReforcePanel,
        InitCinemaDamagePanel,
        InitBasePanel,
        InitTargetInfo,
    ];

    private CreateUICache[] CommonOpeners() =>
    [
        InitBattleTipPanel,
        InitSpecTipPanel,
        InitComboInfo,
        InitExitBattlePanel,
        InitWorldMap,
        InitMiniMap,
        InitLocalInfoPanel,
        InitCollectionProcess,
        InitReadySkillPanel,
        InitStandardMessageBox,
        InitLocalDeadPanel,
        InitUseSkillPanel,
        InitBeatBackPanel,
    ];
}
