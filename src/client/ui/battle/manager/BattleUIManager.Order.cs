/*
 * Supplies the openers for a map as arrays of delegates bound to this manager. OpenersOfMapKind
 * chooses by MapAi, and CommonOpeners adds those that don't depend on the type. Being listed only
 * means that an opener is tried: InitDamageRank is in the fight list, but opens its panel only for
 * YanMoBoss. A new opener must be placed by its turn, counted from the end of its list.
 */
namespace Mirad;

// The openers for a map. They are put on a stack: the last of a list runs first, and the common ones before those of the map's type.
public sealed partial class BattleUIManager
{
    /// <summary>
    /// Cities don't get InitPopTipsPanel, hence the branch in PopCountDownTip that only waits.
    /// Types not named here, Undefine included, get the fight list.
    /// </summary>
    private CreateUICache[] OpenersOfMapKind() => MapAi switch
    {
        EMapAI.Dating or EMapAI.GuildCamp or EMapAI.MainCity => Scene.IsInConvoyMap ? [InitProtectFriend] : [InitWorldBossPanel],
        EMapAI.TripleHouse => [InitBanquetPanel, InitPopTipsPanel],
        _ => FightOpeners(),
    };

    /// <summary>
    /// InitMainLinePanel has the first turn in this list and InitTheOmenRankPanel the last.
    /// </summary>
    private CreateUICache[] FightOpeners() =>
    [
        InitTheOmenRankPanel,
        InitHeavySettlePanel,
        InitTripleHeavenActivePanel,
        InitPointProcessPanel,
        InitFightResultPanel,
        InitFightPanel,
        InitPopTipsPanel,
        InitKillTotalPanel,
        InitLuaBattleScenePanel,
        InitBossTransferProcess,
        InitBattleGuidePanel,
        InitBattleDamagePanel,
        InitKillNumPanel,
        InitKillPlayerPanel,
        InitCloseReforcePanel,
        InitCinemaDamagePanel,
        InitDamageRank,
        InitMiniRank,
        InitMagnifierPanel,
        InitFriendViewPanel,
        InitImmortalLeague,
        InitActiveOpenTime,
        InitPVPBattlePanel,
        InitWorldBossPanel,
        InitBasePanel,
        InitProtectFriend,
        InitTargetInfo,
        InitMainLinePanel,
    ];

    /// <summary>
    /// InitBeatBackPanel runs first, and InitBattleTipPanel last, just before the openers of the
    /// map's type.
    /// </summary>
    private CreateUICache[] CommonOpeners() =>
    [
        InitBattleTipPanel,
        InitSpecTipPanel,
        InitComboInfo,
        InitExitBattlePanel,
        InitMapNamePanel,
        InitWorldMap,
        InitMiniMap,
        InitLocalInfoPanel,
        InitBossTalkPanel,
        InitSuperBarragePanel,
        InitCollectionProcess,
        InitReadySkillPanel,
        InitMarryNoticePanel,
        InitStandardMessageBox,
        InitGhostMapPanel,
        InitBattleStagePanel,
        InitLocalDeadPanel,
        InitUseSkillPanel,
        InitBeatBackPanel,
    ];
}
