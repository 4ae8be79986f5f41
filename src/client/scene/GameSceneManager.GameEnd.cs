/*
 * Takes a fight from a death to its result. TryImplementGameEndEffect gets the verdict from
 * BattleManager, records it in m_gameEndType and goes through GameEnd to StartSettleFlow, directly
 * or by way of the boss's death effect. StartSettleFlow does its work once: it clears the field
 * and schedules the victory or defeat film, whose callbacks open the settlement panel or call
 * GameOver. In guide scenes a boss's death can start a slow-motion close-up instead, which leads
 * to the same StartSettleFlow. The delays and the close-up run as tasks on Root.coro.
 */
using System.Collections;
using System.Globalization;
using Common;
using MapElement;
using Network.Messages;
using UniCinematic;
using VeRazov;
using VisualEffect;
using VisualEffect.PostProcessing;

namespace Mirad;

// How a fight ends on this side: the last blow, the cheers or the tears, and the panel with the result.
public partial class GameSceneManager
{
    private const float SecondsToFilm = 5, SecondsAfterTip = 2;
    private const string TimeOutTip = "Prefabs/VFX/UI/Fx_UI_fight_Timeout";

    /// <summary>
    /// Set before the field is cleared, so that a death reported meanwhile gets an early answer and
    /// can't start the settling again.
    /// </summary>
    private bool m_isDealSettleFolw;
    /// <summary>
    /// The close-up's task stays set until BackToPlayer, also through a film that follows it, and
    /// blocks a second close-up for that long.
    /// </summary>
    private TimedTask? m_delayPlayEndCinematic, m_cameraScaleCoroutine;

    /// <summary>A film of the map that waits for the end of the fight; 0 for none.</summary>
    internal uint FilmAfterGame { get; set; }

    /// <summary>The fight is over and is being settled.</summary>
    internal bool IsSettling => m_isDealSettleFolw;

    public EGameEndType GameEndType => m_gameEndType;
    public bool IsPlayedEndCinematic => m_isPlayedEndCinematic;

    private bool IsNormalMap => m_currentMapAI == EMapAI.NormalMain;

    /// <summary>Somebody has died: is the game over?</summary>
    public bool TryImplementGameEndEffect(Character character)
    {
        if (m_isDealSettleFolw) return true;
        var battle = BattleManager.Instance;
        if (CombatUtils.IsFriendMonster(character)) battle.UpdateStarCondition(EStarType.FriendNum, 0);
        switch (battle.CheckGameEnd(character))
        {
            case BattleState.Failed:
                m_gameEndType = EGameEndType.Death;
                TaskManager.Instance.BattleFail();
                return GameEnd(character);
            case BattleState.Success:
                m_gameEndType = EGameEndType.Win;
                TaskManager.Instance.BattleWin();
                // In these three guides a win is reported as the end without calling GameEnd, so
                // nothing is settled from here.
                return IsPvPGuide || IsBattleFieldGuide || IsYanMoGuide || GameEnd(character);
            default:
                if (IsGuideScene && character.IsMonsterBoss()) CameraScaleEffect(character, GameConfigManager.Instance.NormalFeature);
                return false;
        }
    }

    public bool GameEnd(Character character)
    {
        EnableSceneTip(false);
        if (!character.IsMonsterBoss() || m_gameEndType != EGameEndType.Win || m_currentMapAI == EMapAI.Athletics)
        {
            StartSettleFlow();
            return true;
        }
        // A win over a boss outside Athletics settles through the callback given to the death
        // effect. With MapAi1_Type 1 no callback is given, so the effect doesn't lead to settling.
        // The result is the boss's own answer, so even a won fight can return false.
        return character is Monster boss && boss.TryPlayDeadCinematicEffect(m_mapSettingData?.MapAi1_Type == 1 ? null : StartSettleFlow);
    }

    public void StartSettleFlow()
    {
        if (m_isDealSettleFolw) return;
        m_isDealSettleFolw = true;
        // A guide scene only counts as settling from here on: its field stays as it is, and no
        // film is scheduled.
        if (IsGuideScene) return;
        ClearStateOnSettle();
        if (m_gameEndType == EGameEndType.Win) CelebrateLater();
        else GrieveLater();
    }

    private void GrieveLater()
    {
        string? tip = BattleManager.Instance.FBEndType switch
        {
            ECopySuccessType.TimeOut or ECopySuccessType.BossTimeOut => TimeOutTip,
            ECopySuccessType.MonsterNumLimit => TipOf("Fight_failed_"),
            _ => null,
        };
        if (tip != null) BattleUIManager.Instance.ShowVFXTips(tip);
        // Without a tip the wait is 0 and Later skips it; with one the film comes 2 seconds later,
        // which leaves the tip time on the screen. The player is looked up only then, so one who
        // is gone by that time gets neither film nor callbacks.
        m_delayPlayEndCinematic = Later(tip == null ? 0 : SecondsAfterTip, () => localPlayer?.TryPlayGameEndCinematic(false, OnDefeatStarts, OnDefeatEnds));
    }

    private void CelebrateLater()
    {
        // On other kinds of map a win schedules no film, and so OnVictoryEnds doesn't open the
        // panel there.
        if (!IsNormalMap) return;
        string? tip = BattleManager.Instance.FBEndType switch
        {
            ECopySuccessType.MonsterNumDead => TipOf("Fight_success"),
            ECopySuccessType.FriendLive => TipOf("Fight_success_FriendLive"),
            ECopySuccessType.SelfLive => TipOf("Fight_success_DefenseWin"),
            _ => null,
        };
        if (tip != null) BattleUIManager.Instance.ShowVFXTips(tip);
        SFXManager.Instance.Play2DSound("Sounds/UI/ui_jiesuan_countdown321");
        m_delayPlayEndCinematic = Later(SecondsToFilm, () =>
        {
            m_isPlayedEndCinematic = false;
            localPlayer?.TryPlayGameEndCinematic(true, OnVictoryStarts, OnVictoryEnds);
        });
    }

    private static string TipOf(string key) => "Prefabs/VFX/" + globalSetupTextData.Get(key)?.Param;

    private static TimedTask? Later(float seconds, Action act)
    {
        return Root.coro.OrNull()?.StartTask(Run());

        IEnumerator Run()
        {
            if (seconds > 0) yield return Wait.Seconds(seconds);
            act();
        }
    }

    private void OnVictoryStarts()
    {
        SFXManager.Instance.Play2DSound("Sounds/UI/shengli");
        ClosePhotoPanel();
        m_IsCombatWait = true;
        localPlayer?.SetFlag(ECharacterFlag.FaceToCamera, true);
        HideTopPanels();
    }

    private void OnVictoryEnds()
    {
        m_isPlayedEndCinematic = true;
        if (Root.SupportFeatureHighPerformance && VisualEffectManager.Instance.EnableVisualEffect(CVisualEffectType.DepthOfField, true) is DepthOfFieldComponent blur)
            blur.Set(0.75f, 2, 0.1f, 7, 0.4f);
        localPlayer?.PlayAnimation("show_VictoryLoopIdle", WrapMode.Loop, true, 0.1f);
        OpenSettlement();
    }

    private void OnDefeatStarts()
    {
        SFXManager.Instance.Play2DSound("Sounds/UI/shibai");
        ClosePhotoPanel();
        localPlayer?.SetFlag(ECharacterFlag.FaceToCamera, true);
        if (IsNormalMap) HideTopPanels();
    }

    private void OnDefeatEnds()
    {
        // The idle loop is for a player who still stands, as after a time-out; one whose death
        // ended the fight is left as it lies.
        if (!BattleManager.Instance.IsEndByDeath) localPlayer?.PlayAnimation("show_DefeatLoopIdle", WrapMode.Loop, true, 0.1f);
        GameOver(0);
    }

    /// <summary>Clears the field: no more fights, and no more bodies in the way of the film.</summary>
    public void ClearStateOnSettle()
    {
        ReleaseLocalState();
        if (localPlayer is { } player)
        {
            player.DeleteBuffWithType(EBuffEffectType.ChangeShape);
            player.actionCmdController?.StopAction();
            player.UnloadFollowObject();
        }
        // A win kills the monsters, a defeat such as a time-out unloads them, and a defeat by
        // death leaves them where they are.
        if (m_gameEndType == EGameEndType.Win) KillAllMonster(false);
        else if (!BattleManager.Instance.IsEndByDeath) UnloadMonster(true);
        UnloadNPC();
    }

    /// <summary>Ends everything that runs by itself.</summary>
    public void ReleaseLocalState()
    {
        // The two conditions are separate: the local player loses its AI control on normal maps,
        // the others only where the map's Type is 1. Missing map data counts as another type. The
        // teardown of a map calls this too.
        if (IsNormalMap) localPlayer?.SetAIControl(false);
        if (m_mapSettingData?.Type != 1) return;
        ClearAI(remotePlayers);
        ClearAI(monsters);
    }

    private static void ClearAI(List<Character> list)
    {
        foreach (var character in list)
            if (character.AI is { Run: true }) character.SetAIControl(false);
    }

    public void OpenSettlement()
    {
        HideTopPanels();
        // Only a fight that the client has run itself has all of its damage counted.
        if (isLocalMode) BattleUIManager.Instance.ShowResultDamage();
        LuaScriptManager.Instance.OrNull()?.CallPushWithVoid("FBInfo.Settlement", (double)(m_mapSettingData?.MapAi ?? 0));
    }

    private static void HideTopPanels() => UIManager.Instance.HideTopScene(UISceneChain.UnDefine);

    /// <summary>Slows the time down and brings the dying one near.</summary>
    /// <param name="paramString">Distance, speed of the time, seconds in it, strength of the blur, seconds of the approach and seconds after it.</param>
    public void CameraScaleEffect(Character character, string paramString)
    {
        // A missing player counts as a dead one, since null is not false either.
        if (m_cameraScaleCoroutine != null || localPlayer?.IsDead() != false) return;
        // A part that isn't a number becomes 0. The close-up needs exactly six numbers and a speed
        // above 0, because the approach divides by it: "0.5,0,2,1,1,1" starts nothing.
        float[] numbers = [.. paramString.Split(',').Select(part => float.TryParse(part, CultureInfo.InvariantCulture, out float number) ? number : 0)];
        if (numbers is [var distance, > 0 and var speed, var slow, var strength, var approach, var stay])
            m_cameraScaleCoroutine = Root.coro.OrNull()?.StartTask(UpdateCameraFollow(character, distance, speed, slow, strength, approach, stay));
    }

    private IEnumerator UpdateCameraFollow(Character character, float distance, float speed, float slow, float strength, float approach, float stay)
    {
        var cameras = CameraManager.Instance;
        EnableRadiaBlurEffect(strength, true);
        cameras.StopAllCameraShake();
        Clock.Scale = speed;
        // Dividing by speed undoes the slowed clock, so the approach takes its seconds in real
        // time. With distance 0.5 and approach 2 the scale falls by 0.5 / 2 = 0.25 a second, from
        // 1 to 0.5 in 2 seconds. A distance of 1 or more or an approach of 0 skips the loop, and a
        // pause cuts it short.
        for (float scale = 1; scale > distance && approach > 0 && !BattleManager.Instance.Pause; scale -= Clock.Delta / speed * (1 - distance) / approach)
        {
            cameras.cameraControl.OrNull()?.SetFollowDistanceScale(scale);
            cameras.SetCameraTarget(character, false);
            yield return null;
        }
        // This wait runs on the slowed clock, hence the factor: 2 seconds at speed 0.25 are 0.5 on
        // that clock. The later wait comes after the clock is back at 1 and needs none.
        yield return Wait.Seconds(slow * speed);
        Clock.Scale = 1;
        EnableRadiaBlurEffect(strength, false);
        yield return Wait.Seconds(stay);
        var film = FindSceneObject(FilmAfterGame) as CinematicTrigger;
        FilmAfterGame = 0;
        // If the film is missing, disabled or doesn't start, the camera goes back at once.
        // Otherwise the film gets BackToPlayer as its callback, and its trigger is disabled so
        // that it isn't started again.
        if (film is not { enableTrigger: true } || !TryStartCinematic(film.m_cinematicName.Trim(), 0, BackToPlayer)) BackToPlayer();
        else film.enableTrigger = false;
    }

    private void BackToPlayer()
    {
        CameraManager.Instance.cameraControl.OrNull()?.SetFollowDistanceScale(1);
        if (localPlayer is { } player) CameraManager.Instance.SetCameraTarget(player, false);
        m_cameraScaleCoroutine = null;
        StartSettleFlow();
    }

    // Left to run, it would settle the next map's fight before that has begun.
    private void StopCameraScaleEffect()
    {
        if (m_cameraScaleCoroutine == null) return;
        m_cameraScaleCoroutine.Stop();
        m_cameraScaleCoroutine = null;
        // Stopping the task skips the rest of UpdateCameraFollow, so the clock, the blur and the
        // camera distance are put back here; otherwise the next map would begin in slow motion.
        Clock.Scale = 1;
        EnableRadiaBlurEffect(0, false);
        CameraManager.Instance.cameraControl.OrNull()?.SetFollowDistanceScale(1);
    }

    private static void EnableRadiaBlurEffect(float strength, bool enable)
    {
        // The strength matters only when the blur is turned on; with enable false it is ignored.
        if (VisualEffectManager.Instance.EnableVisualEffect(CVisualEffectType.RadiaBlur, enable) is RadiaBlurComponent blur && enable) blur.SetRadiaBlurStrength(strength);
    }

    /// <summary>Moves the camera as the end of the game asks for, or back from there.</summary>
    public void PlayGameEndCameraAnimationCurve(bool revert, Action? endCallBack)
    {
        var config = GameConfigManager.Instance;
        var curve = m_gameEndType switch
        {
            EGameEndType.Win => config.WinHorizontalCurve,
            EGameEndType.TimeOut => config.TimeOutHorizontalCurve,
            EGameEndType.Death => config.DeathHorizontalCurve,
            _ => null,
        };
        CameraManager.Instance.cameraControl.OrNull()?.SetPositionAnimationCurve(curve, null, null, null, null, endCallBack, loop: false, revert);
    }
}
