using Common;
using Network;
using Network.Messages;
using UniCinematic;
using VeRazov;
using VisualEffect;
using ZuzOzidi;

namespace Mirad;

// Cinematics: when entering a map, and on request. While one runs, the world is paused.
public partial class GameSceneManager
{
    private sealed partial class OfMap
    {
        public readonly Hold FightHold = new();
        public bool IsAtRest, HoldsSwings;
        public ECutSceneType CutScene;
        /// <summary>The cut-scene is a mere camera move, for which the world doesn't wait.</summary>
        public bool IsCameraMove;
        /// <summary>The initial way point that the player walks to.</summary>
        public int ArrivalPoint;
        public Vector3 ArrivalTarget;
    }

    public const int CinematicPlayTypeIndex = 0, CinematicPlayTaskIdIndex = 1, CinematicPlayIndexNum = 2;

    /// <summary>What is updated instead of the world during a cut-scene.</summary>
    public enum ECutSceneType { Undefine = 0, SimpleMoveAnimation = 1, Cinematic = 2 }

    /// <summary>The first cinematic of the guide map has ended.</summary>
    public bool firstEndCinematic;

    /// <summary>While somebody holds the fight, nobody acts.</summary>
    public Hold FightHold => _map.FightHold;

    public bool IsCombatWait => FightHold.IsHeld;

    /// <summary>The world waits for a cinematic, a dialogue or the guide.</summary>
    public bool IsAtRest => _map.IsAtRest;

    /// <summary>Casts stand still, with their missiles and warnings, since the player can't step aside.</summary>
    public bool AreCastsAtRest => IsAtRest || FightHold.IsHeldBy(Holder.Entrance);

    private void HoldSwings(bool holds)
    {
        if (_map.HoldsSwings == holds) return;
        _map.HoldsSwings = holds;
        foreach (var entity in m_entityContainer!.GetAll())
            if (entity != localPlayer) (entity as Character)?.HoldSwing(holds);
    }

    /// <summary>The scripts' own hold of the fight. Its end also lets the player walk about after a victory.</summary>
    public void SetCombatWait(bool wait) => FightHold.Set(wait ? Holder.Script : Holder.Script | Holder.GameEnd, wait);

    public void SetCutsceneType(ECutSceneType type) => _map.CutScene = type;

    /// <summary>Plays the map's cinematic or camera move for players who enter; false when there is none.</summary>
    public bool TryStartEnterCutscene()
    {
        if (m_mapSettingData is not { } map) return false;
        if (isLocalMode && map.ShowCount >= 1) BattleUIManager.Instance.ShowStartCountDown(map.ShowCount);
        if (map.EnterCinematicPlay is not { Count: CinematicPlayIndexNum } play) return TryStartSimpleAnimationMove();
        var type = play[CinematicPlayTypeIndex];
        var hasCinematic = PlaysEnterCinematic(type, play[CinematicPlayTaskIdIndex]) && StartEnterCinematic(map);
        // A camera move may follow the cinematic, depending on the type.
        if (hasCinematic && (string.IsNullOrEmpty(map.EnterCameraMove) || type == 0)) return true;
        return StartEnterCameraMove(map) || hasCinematic || TryStartSimpleAnimationMove();
    }

    private bool PlaysEnterCinematic(int type, int task) => type switch
    {
        0 => TaskManager.Instance.GetCurrentTaskID() == task,
        < 0 => false,
        2 => true,
        _ => !IsCityScene || Root.SupportFeatureHighPerformance,
    };

    private bool StartEnterCinematic(MapsettingData map)
    {
        if (!TryStartCinematic(map.EnterCinematicName, 0, () =>
            {
                // Left during the cinematic: what follows would already be the next map's.
                if (!IsLoadingAllOk) return;
                DatingReady();
                Introduce(EnterMapSpeakType.CinemaEnd, TaskTargetType.CinemaEnd);
                PlayEnterDialogue();
            })) return false;
        var cinematics = CinematicManager.Instance;
        cinematics.UpdateCinematic(Clock.Delta);
        var talks = map.EnterCutsenceID is { Count: > 0 };
        if (talks) AwaitIntroduction(EnterMapSpeakType.DialogueEnd, TaskTargetType.DialogueEnd);
        else if (!cinematics.IsCurrentCinematicLoop()) AwaitIntroduction(EnterMapSpeakType.CinemaEnd, TaskTargetType.CinemaEnd);
        if (cinematics.IsCurrentCinematicLoop()) PlayEnterDialogue();
        return true;
    }

    private bool StartEnterCameraMove(MapsettingData map)
    {
        if (!TryStartCinematic(map.EnterCameraMove, 0, () =>
            {
                _map.IsCameraMove = false;
                CameraManager.Instance.SetSmoothEndCallBack(null);
            }, true)) return false;
        _map.IsCameraMove = true;
        BattleManager.Instance.SetSpeakType(EnterMapSpeakType.CinemaEnd);
        BattleManager.Instance.EnterMapSpeak(EnterMapSpeakType.CinemaEnd);
        CinematicManager.Instance.SetSpecCinematic();
        CinematicManager.Instance.UpdateCinematic(Clock.Delta);
        return true;
    }

    private static void AwaitIntroduction(EnterMapSpeakType speech, TaskTargetType task)
    {
        BattleManager.Instance.SetSpeakType(speech);
        BattleUIManager.Instance.SetTaskType(task);
    }

    private static void Introduce(EnterMapSpeakType speech, TaskTargetType task)
    {
        BattleManager.Instance.EnterMapSpeak(speech);
        BattleUIManager.Instance.EnterTaskType(task);
    }

    private void PlayEnterDialogue() => TryStartEnterDialogue(() => Introduce(EnterMapSpeakType.DialogueEnd, TaskTargetType.DialogueEnd));

    /// <summary>Starts one of the map's cinematics; false when it is already running or doesn't exist.</summary>
    /// <param name="specCinematic">A mere camera move, which can't be skipped.</param>
    public bool TryStartCinematic(string? name, float delayTime = 0, Action? endCallBack = null, bool specCinematic = false)
    {
        var cinematics = CinematicManager.Instance;
        if (string.IsNullOrEmpty(name) || !cinematics.IsCinematicEnd(name)) return false;
        LoadCinematic();
        if (cinematics.GetCinemiticIndex(name) < 0)
        {
            Log.Error($"There is no cinematic \"{name}\" on the map {mapId}.");
            // What waits for its end must not wait for ever.
            CSGuideManager.Instance.ShowGuideBySomeName(name);
            GameSig.Dymic.emit_OnCinematicEnd(name);
            return false;
        }
        cinematics.EndCinematic(false);
        // What followed that end may have been a cinematic of another file.
        LoadCinematic();
        var whole = false;
        cinematics.InitCinematic(name, () => OnCinematicStarts(whole), () => OnCinematicEnds(name, whole, endCallBack), pushCurrentCinematic: true);
        whole = !cinematics.IsCurrentCinematicLoop() && !specCinematic;
        cinematics.StartCinematic((int)delayTime * GameConfigManager.Instance.m_targetFPS, true);
        if (whole) SinglePanelManger.Instance.cinematicPanel.OrNull()?.EnableSkip();
        _map.CutScene = ECutSceneType.Cinematic;
        return true;
    }

    /// <summary>Starts a cinematic that the game has to continue from. If it doesn't exist, the game continues at once.</summary>
    /// <returns>False when it is already running.</returns>
    public bool StartCinematicBefore(Action next, string? name, float delayTime = 0)
    {
        if (TryStartCinematic(name, delayTime, next)) return true;
        if (!CinematicManager.Instance.IsCinematicEnd(name)) return false;
        next();
        return true;
    }

    /// <param name="whole">It covers the whole screen, and the player has to wait.</param>
    private void OnCinematicStarts(bool whole)
    {
        SceneLoader.Instance.EnableUpdateSceneBlock(false);
        OnStartCinematicCallBack();
        if (!CinematicManager.Instance.IsCurrentCinematicLoop())
            ShadowManager.Instance.SetShadowMapCameraCullingMask(LayerUtils.Nothing_Mask);
        if (!whole) return;
        StopStorySounds();
        StopLoaclCharacterAction(Holder.Cinematic, false);
    }

    /// <summary>Stops the voices of guides and of the story for a cinematic.</summary>
    internal static void StopStorySounds()
    {
        SFXManager.Instance.StopSoundByPrefixName("yd_");
        SFXManager.Instance.StopSoundByPrefixName("jq_");
    }

    private void OnCinematicEnds(string name, bool whole, Action? end)
    {
        ShadowManager.Instance.SetShadowMapCameraCullingMask(LayerUtils.LocalPlayer_Mask);
        CSGuideManager.Instance.ShowGuideBySomeName(name);
        OnEndCinematicCallBack();
        StartPlayBirthEffect();
        GameSig.Dymic.emit_OnCinematicEnd(name);
        SceneLoader.Instance.EnableUpdateSceneBlock(true);
        end?.Invoke();
        if (whole) StopLoaclCharacterAction(Holder.Cinematic, true);
    }

    public void OnStartCinematicCallBack()
    {
        if (CinematicManager.Instance.IsCurrentCinematicLoop()) return;
        // Their ends show people and effects again that this one hides.
        StopCharactersCinematic();
        localPlayer?.BreakSkill();
        ClosePhotoPanel();
        ShowSceneEffects(false);
        TaskManager.Instance.OnCinematicStart();
        m_Dialogue?.OnCinematicStart();
        UIManager.Instance.ClearScreen(Holder.Cinematic, null, "NewMainMenuPanel");
        FightHold.Set(Holder.Cinematic, true);
    }

    public void OnEndCinematicCallBack()
    {
        UIManager.Instance.SetCameraActive(UIManager.LayerUI_1, true);
        if (CinematicManager.Instance.IsCurrentCinematicLoop()) return;
        ShowSceneEffects(true);
        TaskManager.Instance.OnCinematicEnd();
        m_Dialogue?.OnCinematicEnd();
        GiveScreenBack();
        if (IsGuideScene) firstEndCinematic = true;
        FightHold.Set(Holder.Cinematic, false);
        SetCombatWait(false);
    }

    /// <summary>Shows the panels again after the last of several cinematics, also those that a script has hidden before it.</summary>
    internal static void GiveScreenBack()
    {
        if (CinematicManager.Instance.GivesWay) return;
        UIManager.Instance.GiveScreenBack(Holder.Cinematic);
        UIManager.Instance.ShowBeHideScene();
    }

    private void ShowSceneEffects(bool show)
    {
        ShadowManager.Instance.EnableRenderShadowMap(show, -1);
        if (m_sceneDynamicVFXEffects != null)
            KivoUtils.SetLayer(m_sceneDynamicVFXEffects, show ? LayerUtils.OnTerrainObjs : LayerUtils.Hide, recursive: true);
        KivoUtils.SetActiveSelf(m_moveDirectionVfxsObj, show);
        EnableSceneTip(show);
    }

    public void StopCharactersCinematic()
    {
        foreach (var list in m_characters.Values)
            foreach (var character in list) character.StopCinematic();
        localPlayer?.StopCinematic();
    }

    public void StartPlayBirthEffect() => localPlayer?.PlayBirthEffect();

    /// <summary>Reads the map's cinematics.</summary>
    public void LoadCinematic()
    {
        if (m_mapSettingData is not { CinematicBin: { Length: > 0 } file }) return;
        try
        {
            CinematicManager.Instance.LoadCinematic(ResourcesUtils.GetAssetRealPath("Cinematics/" + file));
        }
        catch (Exception e)
        {
            LogException(e);
        }
    }

    /// <summary>Updates the cinematic; true while the world has to wait for it.</summary>
    public bool UpdateCutScene(float dt)
    {
        var cinematics = CinematicManager.Instance;
        cinematics.UpdateCinematic(dt);
        switch (_map.CutScene)
        {
            case ECutSceneType.Cinematic:
                if (cinematics.IsCinematicEnd() && !TryStartSimpleAnimationMove()) StartGamePlay();
                if (cinematics.IsCurrentCinematicLoop()) return false;
                // The end of the cinematic has turned the scenery's updates on again, so they are turned off here.
                if (!cinematics.IsCinematicEnd() && !KivoUtils.GetActive(m_sceneDragonRoot.OrNull()?.GameObject))
                {
                    SceneLoader.Instance.EnableUpdateSceneBlock(false);
                    SceneLoader.Instance.DoUpdateSceneBlock();
                }
                return !_map.IsCameraMove;
            case ECutSceneType.SimpleMoveAnimation when localPlayer?.IsMoveState() != true:
                StartGamePlay();
                break;
            case ECutSceneType.SimpleMoveAnimation when Vector3.Distance(localPlayer.position, _map.ArrivalTarget) < 0.5f:
                TryStartSimpleAnimationMove();
                break;
        }
        return false;
    }

    public void StartGamePlay()
    {
        localPlayer?.InputHold.Set(Holder.Arrival, false);
        // A later cinematic must not take up a walk that was broken off.
        (_map.CutScene, _map.ArrivalPoint) = (ECutSceneType.Undefine, int.MaxValue);
    }

    /// <summary>Walks the player to the next of the map's initial way points; false at the last one.</summary>
    public bool TryStartSimpleAnimationMove()
    {
        if (localPlayer is not { } player) return false;
        if (_map.ArrivalPoint < m_mapSettingData?.WaypointID && FindWayPointById(++_map.ArrivalPoint) is { } point)
        {
            player.InputHold.Set(Holder.Arrival, true);
            _map.ArrivalTarget = point.pos.GetTerrainPosition();
            player.MoveTo(_map.ArrivalTarget, 0);
            player.Update(Clock.Delta);
            _map.CutScene = ECutSceneType.SimpleMoveAnimation;
            return true;
        }
        player.PlayBirthEffect();
        return false;
    }

    /// <summary>The couple has arrived at its date.</summary>
    public void DatingReady()
    {
        if (IsDatingScene) Networker.Instance.SendMessage(new U2GS_TrystStart());
    }

    /// <summary>Ends the guide map.</summary>
    public void ExitGuideScene()
    {
        CloseUI();
        if (globalSetupData.Get("City") is { } city) LoadScene(city.Param);
        PlatformInterface.PLTrackEvent("tutoriol_completed");
    }
}
