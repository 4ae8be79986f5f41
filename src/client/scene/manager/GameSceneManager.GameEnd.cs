using System.Collections;
using Common;
using Network.Messages;
using UniCinematic;
using VeRazov;
using VisualEffect;
using VisualEffect.PostProcessing;

namespace Mirad;

// The end of a fight on the client: the last hit, the victory or defeat animation, and the result panel.
public partial class GameSceneManager
{
    private const float SecondsToCinematic = 5, SecondsAfterTip = 2;
    private const int LastChainOfWorld = 80;
    private const string TimeOutTip = "Prefabs/VFX/UI/Fx_UI_fight_Timeout";

    private sealed partial class OfMap
    {
        public bool IsSettling;
        /// <summary>Begins the victory or defeat animation after a while.</summary>
        public TimedTask? EndCinematic;
    }

    public enum EGameEndType { Undefine = 0, Win = 1, TimeOut = 2, Death = 3 }

    /// <summary>The fight has ended, and its result is being processed.</summary>
    internal bool IsSettling => _map.IsSettling;

    // These two outlive their map: on the way into the next one the player comes back from the pose.

    /// <summary>How the last game ended.</summary>
    public EGameEndType GameEndType { get; private set; }
    /// <summary>The player stands in the pose of the victor.</summary>
    public bool IsPlayedEndCinematic { get; internal set; }

    private bool IsNormalMap => m_currentMapAI == EMapAI.NormalMain;

    /// <summary>Somebody has died: is the game over?</summary>
    public bool TryImplementGameEndEffect(Character character)
    {
        if (_map.IsSettling) return true;
        var battle = BattleManager.Instance;
        if (CombatUtils.IsFriendMonster(character)) battle.UpdateStarCondition(EStarType.FriendNum, 0);
        switch (battle.CheckGameEnd(character))
        {
            case BattleState.Failed:
                GameEndType = EGameEndType.Death;
                TaskManager.Instance.BattleFail();
                return GameEnd(character);
            case BattleState.Success:
                GameEndType = EGameEndType.Win;
                TaskManager.Instance.BattleWin();
                return IsPvPGuide || IsBattleFieldGuide || IsYanMoGuide || GameEnd(character);
            default:
                if (IsGuideScene && character.IsMonsterBoss())
                    CameraScaleEffect(character, GameConfigManager.Instance.NormalFeature);
                return false;
        }
    }

    public bool GameEnd(Character character)
    {
        CloseSceneTip();
        if (!character.IsMonsterBoss() || GameEndType != EGameEndType.Win || m_currentMapAI == EMapAI.Athletics)
        {
            StartSettleFlow();
            return true;
        }
        return character is Monster boss && boss.TryPlayDeadCinematicEffect(MapVariant == EMapAI1.Compared ? null : StartSettleFlow);
    }

    public void StartSettleFlow()
    {
        if (_map.IsSettling) return;
        _map.IsSettling = true;
        if (IsGuideScene) return;
        ClearStateOnSettle();
        if (GameEndType == EGameEndType.Win) CelebrateLater();
        else GrieveLater();
    }

    private void GrieveLater()
    {
        var tip = BattleManager.Instance.FBEndType switch
        {
            ECopySuccessType.TimeOut or ECopySuccessType.BossTimeOut => TimeOutTip,
            ECopySuccessType.MonsterNumLimit => TipOf("Fight_failed_"),
            _ => null,
        };
        if (tip != null) BattleUIManager.Instance.ShowVFXTips(tip);
        _map.EndCinematic = Later(tip == null ? 0 : SecondsAfterTip,
            () => localPlayer?.TryPlayGameEndCinematic(false, OnDefeatStarts, OnDefeatEnds));
    }

    private void CelebrateLater()
    {
        if (!IsNormalMap) return;
        var tip = BattleManager.Instance.FBEndType switch
        {
            ECopySuccessType.MonsterNumDead => TipOf("Fight_success"),
            ECopySuccessType.FriendLive => TipOf("Fight_success_FriendLive"),
            ECopySuccessType.SelfLive => TipOf("Fight_success_DefenseWin"),
            _ => null,
        };
        if (tip != null) BattleUIManager.Instance.ShowVFXTips(tip);
        SFXManager.Instance.Play2DSound("Sounds/UI/ui_jiesuan_countdown321");
        // The next map is already set when the player is taken away during the cheers.
        var won = KindOfMap;
        _map.EndCinematic = Later(SecondsToCinematic, () =>
        {
            IsPlayedEndCinematic = false;
            localPlayer?.TryPlayGameEndCinematic(true, OnVictoryStarts, () => OnVictoryEnds(won));
        });
    }

    private static string TipOf(string key) => "Prefabs/VFX/" + globalSetupTextData.Get(key)?.Param;

    private TimedTask? Later(float seconds, Action act)
    {
        return Root.coro.OrNull()?.StartTask(Run());

        IEnumerator Run()
        {
            if (seconds > 0) yield return Wait.Seconds(seconds);
            WhenScreenIsFree(act);
        }
    }

    private void OnVictoryStarts()
    {
        SFXManager.Instance.Play2DSound("Sounds/UI/shengli");
        ClosePhotoPanel();
        FightHold.Set(Holder.GameEnd, true);
        localPlayer?.SetFlag(ECharacterFlag.FaceToCamera, true);
        CloseUI();
    }

    private void OnVictoryEnds(int won)
    {
        IsPlayedEndCinematic = true;
        if (Root.SupportFeatureHighPerformance
            && VisualEffectManager.Instance.EnableVisualEffect(CVisualEffectType.DepthOfField, true) is DepthOfFieldComponent blur)
            blur.Set(0.75f, 2, 0.1f, 7, 0.4f);
        localPlayer?.PlayAnimation("show_VictoryLoopIdle", WrapMode.Loop, true, 0.1f);
        // What was asked for during the cheers would hide the result. But what waits ends with the map, and the player may be leaving it.
        if (IsLoadingAllOk) WhenScreenIsFree(() => OpenSettlement(won));
        else OpenSettlement(won);
    }

    private void OnDefeatStarts()
    {
        SFXManager.Instance.Play2DSound("Sounds/UI/shibai");
        ClosePhotoPanel();
        localPlayer?.SetFlag(ECharacterFlag.FaceToCamera, true);
        if (IsNormalMap) CloseUI();
    }

    private void OnDefeatEnds()
    {
        if (!BattleManager.Instance.IsEndByDeath)
            localPlayer?.PlayAnimation("show_DefeatLoopIdle", WrapMode.Loop, true, 0.1f);
        GameOver(0);
    }

    /// <summary>Clears the map: ends all fights, and removes bodies that would be in the way of the cinematic.</summary>
    public void ClearStateOnSettle()
    {
        localPlayer?.DeleteBuffWithType(EBuffEffectType.ChangeShape);
        ReleaseLocalState();
        localPlayer?.actionCmdController?.StopAction();
        localPlayer?.UnloadFollowObject();
        if (GameEndType == EGameEndType.Win) KillAllMonster(false);
        else if (!BattleManager.Instance.IsEndByDeath) UnloadMonster(true);
        UnloadNPC();
    }

    /// <summary>Ends everything that runs by itself.</summary>
    public void ReleaseLocalState()
    {
        if (IsNormalMap || IsLeavingNormalMap) localPlayer?.SetAIControl(false);
        if (m_mapSettingData?.Type != (int)ESceneMapType.GamePlay) return;
        ClearAI(remotePlayers);
        ClearAI(monsters);
    }

    // During loading the next map is already set, so the last one decides. An unfinished hunt would otherwise continue in the city.
    private bool IsLeavingNormalMap => !IsLoadingAllOk && m_lastMapSettingData?.MapAi == (int)EMapAI.NormalMain;

    private static void ClearAI(List<Character> list)
    {
        foreach (var character in list)
            if (character.AI is { Run: true }) character.SetAIControl(false);
    }

    private int KindOfMap => m_mapSettingData?.MapAi ?? 0;

    public void OpenSettlement() => OpenSettlement(KindOfMap);

    private void OpenSettlement(int won)
    {
        CloseUI();
        // Only in fights run by the client is all damage recorded.
        if (isLocalMode) BattleUIManager.Instance.ShowResultDamage();
        LuaScriptManager.Instance.OrNull()?.CallPushWithVoid("FBInfo.Settlement", (double)won);
    }

    private static void CloseUI() => UIManager.Instance.ClearScreen(Holder.GameEnd, LastChainOfWorld);

    /// <summary>Plays the camera move for the end of the game, or the move back.</summary>
    public void PlayGameEndCameraAnimationCurve(bool revert, Action? endCallBack)
    {
        var config = GameConfigManager.Instance;
        var curve = GameEndType switch
        {
            EGameEndType.Win => config.WinHorizontalCurve,
            EGameEndType.TimeOut => config.TimeOutHorizontalCurve,
            EGameEndType.Death => config.DeathHorizontalCurve,
            _ => null,
        };
        CameraManager.Instance.cameraControl.OrNull()?.SetPositionAnimationCurve(curve, null, null, null, null, endCallBack, loop: false, revert);
    }
}
