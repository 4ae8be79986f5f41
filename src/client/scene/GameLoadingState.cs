/*
 * Drives the time between leaving one scene and playing in the next. Init hides the old interface
 * and starts a LoadingSequence through one of three paths: a full load, a quick one for an
 * unchanged scene, or one that first plays the end-of-game pose backwards. The sequence runs as a
 * task beside Update, which keeps the connection, loader and camera going, watches for a missing
 * answer, and changes the state once the scene reports that loading is complete. Stop cancels the
 * sequence and blocks that change, while Release restores the interface.
 */
using VisualEffect;
using Common;
using Mirad.Engine;

namespace Mirad;

/// <summary>A map is being entered: shows the loading screen, and switches to the game when no step is left.</summary>
public sealed class GameLoadingState : gxGameState
{
    private const float DefaultCheckTime = 30, AnswerSeconds = 21;

    private static GameSceneManager Scene => GameSceneManager.Instance;

    private GameLoadingPanel? m_gameLoadingPanel;
    private float m_checkTime;
    /// <summary>
    /// Grows only while the server's answer is the last open step; AwaitAnswer and a timeout set it
    /// back to zero.
    /// </summary>
    private float m_waitGameLoadingTime;
    private TimedTask? _sequence;
    /// <summary>
    /// Nothing resets this. Once set, Run starts no sequence and Update no longer changes the
    /// state.
    /// </summary>
    private bool _isStopped;
    /// <summary>What the end of the camera's way back sets off, once.</summary>
    private Action? _onCameraBack;

    public override bool IsKindOf(int index) => index == GameStateKind.GameLoading;

    public override int Init()
    {
        Scene.HeartBeater?.Resume();
        return PreGameLoading();
    }

    /// <summary>
    /// Turns off the floating texts and scene canvases that Release turns on again, so keep the two
    /// in step. The panel has to be fetched before StartLoading, which already reports progress to
    /// it.
    /// </summary>
    private int PreGameLoading()
    {
        LuaCallCS.GetPopTwoSidePanel()?.EnableText(false);
        LuaCallCS.GetUpFloatTextPanel()?.EnableText(false);
        SinglePanelManger.Instance.EnableRefreshResources(false);
        DownLoadAssetHelper.TryAutoDownloadAssets(false);
        Root.UILoadingCoro.OrNull()?.StopAllTasks();
        UIManager.Instance.CloseAllScene(false);
        UIManager.Instance.EnableAllSceneCanvas(false);
        m_gameLoadingPanel = SinglePanelManger.Instance.GameLoadingPanel;
        if (m_gameLoadingPanel != null) m_gameLoadingPanel.IsGameLoadingEnable = true;
        OptimizeManager.Instance.GetFreeMemory();
        StartLoading();
        return 1;
    }

    private void StartLoading()
    {
        if (!Scene.IsChangedSceneAsset)
        {
            m_gameLoadingPanel.OrNull()?.SetLoadingProgress(1);
            // Taken once, so that both checks agree even if the call between them changes the
            // flag.
            var replay = Scene.IsPlayedEndCinematic;
            if (!replay)
            {
                CameraManager.Instance.SetCameraControl(CameraControlModifyType.None, 1);
                CameraManager.Instance.SetFollowDefaultTarget(false);
            }
            Scene.InitSceneInfoAndLoadSceneAssets(null);
            if (replay) PlayRevertGameEndAnimationCurve();
            else Run(new LoadingSequence(this).AsyncCreateWorldWithSameLevel());
            return;
        }
        ResourcesManager.sharedInstance.ReleaseAssetsBundleInfos(true);
        Scene.InitSceneInfoAndLoadSceneAssets(() =>
        {
            // A target of 30 gives 300 while the world is built; Release calls SettingGameFPS
            // afterwards.
            App.TargetFrameRate = GameConfigManager.Instance.m_targetFPS * 10;
            Run(new LoadingSequence(this).AsyncCreateWorld());
        });
        m_gameLoadingPanel.OrNull()?.StartLoading();
        SetProgress(0.1f);
        ScriptTables.Tell("GetItemWayManger", "clear");
    }

    // The assets or the cinematic that the sequence has waited for may come after the player has left.
    private void Run(System.Collections.IEnumerator sequence)
    {
        if (!_isStopped) _sequence = Root.coro!.StartTask(sequence);
    }

    /// <summary>The map will not be entered any more. The state stays until another one replaces it.</summary>
    public void Stop()
    {
        _isStopped = true;
        _sequence?.Stop();
    }

    internal void SetProgress(float done) => m_gameLoadingPanel.OrNull()?.SetLoadingProgress(done);

    /// <summary>Starts waiting for the server's answer.</summary>
    internal void AwaitAnswer() => m_waitGameLoadingTime = 0;

    // Returns the player from the end-of-game pose.
    private void PlayRevertGameEndAnimationCurve()
    {
        Scene.localPlayer?.PlayAnimation("show_VictoryLoopIdle", WrapMode.Loop);
        // The field and the camera get the same delegate, which lets Update ask whether the camera
        // will still call it.
        _onCameraBack = PlayRevertGameEndCinematic;
        Scene.PlayGameEndCameraAnimationCurve(true, _onCameraBack);
    }

    private void PlayRevertGameEndCinematic()
    {
        // Both the camera and Update can call this. Clearing the field first lets only the earlier
        // call through, so the world isn't created twice.
        if (_onCameraBack == null) return;
        _onCameraBack = null;
        VisualEffectManager.Instance.StopAllEffect(-1);
        if (Scene.localPlayer is not { } player)
        {
            // With no player there is nothing to animate, so loading goes straight on instead of
            // waiting for a callback.
            Run(new LoadingSequence(this).AsyncCreateWorldWithSameLevel());
            return;
        }
        player.IsBattleState = false;
        player.SetMoveBreak(EMoveBreakType.InBattleState, false);
        player.TryPlayRevertGameEndCinematic(Scene.GameEndType == GameSceneManager.EGameEndType.Win, null, () =>
        {
            player.FaceCamera();
            Run(new LoadingSequence(this).AsyncCreateWorldWithSameLevel());
        });
    }

    public override void Update(float dt)
    {
        // The guide map runs without the server.
        if (Scene.LoadingFlag == GameSceneManager.ELoadingStep.EnterMapResult && Scene.IsGuideScene)
        {
            // Clears the last step in place of an answer. The rest of this update is skipped, so
            // the state changes in a later one at the earliest.
            Scene.LoadingFlag = GameSceneManager.ELoadingStep.Nothing;
            return;
        }
        LoadStepCheck(dt);
        Scene.HeartBeater?.Update();
        SceneLoader.Instance.DoUpdateBlockObject(dt, true);
        ResourcesManager.sharedInstance.Update(dt);
        CameraManager.Instance.Update(dt);
        // A script that has stopped the camera or moves it elsewhere also keeps it from telling of its return.
        if (!_isStopped && _onCameraBack is { } goOn && CameraManager.Instance.cameraControl.OrNull()?.WillTell(goOn) != true) goOn();
        if (Scene.IsPlayedEndCinematic) UpdateGameEndCinematic();
        // Characters on the map load their equipment behind the loading screen.
        if ((Scene.LoadingFlag & GameSceneManager.ELoadingStep.LoadSceneObjectRoots) == 0)
            Scene.entities?.UpdateSkin(dt, false);
        // Even a finished load waits here while the connection is being restored.
        if (_isStopped || Scene.HeartBeater?.IsConnecting() == true || !Scene.IsLoadingAllOk) return;
        if (!Scene.IsGuideScene) Safely.Run(Scene.ForceLocalPlayerOutTrigger);
        CameraManager.Instance.Update(0);
        Scene.ChangeSceneState();
    }

    private void LoadStepCheck(float dt)
    {
        var connecting = Scene.HeartBeater?.IsConnecting() == true;
        // Compares the whole flag instead of testing a bit: with SendEnterMapMsg also open, the
        // value is 262144 + 1048576 = 1310720 and the wait for the answer doesn't count yet.
        var onlyAnswer = Scene.LoadingFlag == GameSceneManager.ELoadingStep.EnterMapResult;
        m_checkTime += dt;
        // Only reports a long load, again after each further 30 seconds, and doesn't end it.
        if (m_checkTime > DefaultCheckTime)
        {
            m_checkTime = 0;
            ULogFile.sharedInstance.LogErrorEx(LogFile.Exception,
                $"Progress:{m_gameLoadingPanel.OrNull()?.GetLoadingProgress()}, IsConnecting:{connecting}, "
                + $"LoadStep:{Scene.LoadingFlag}, EnterMapResultFlag:{onlyAnswer} ");
        }
        // Paused, the session has been given up.
        if (!onlyAnswer || connecting || Scene.HeartBeater?.IsPaused() == true) return;
        // A reconnect or pause returns before this line, so it holds the count without resetting
        // it.
        m_waitGameLoadingTime += dt;
        if (m_waitGameLoadingTime <= AnswerSeconds) return;
        // Starting again from zero means MissArrival is called once per 21 seconds of waiting, not
        // in each frame after the limit.
        m_waitGameLoadingTime = 0;
        Scene.MissArrival();
    }

    private static void UpdateGameEndCinematic()
    {
        WeatherManager.Instance.Update(Clock.Delta);
        Scene.localPlayer?.UpdateCinemtic();
        if (!Scene.IsLoadingAllOk) Scene.localPlayer?.FaceCamera();
    }

    public override void Release()
    {
        // Otherwise the next entry into an unchanged scene would take the replay path again.
        Scene.IsPlayedEndCinematic = false;
        if (m_gameLoadingPanel != null)
        {
            m_gameLoadingPanel.IsGameLoadingEnable = false;
            // If loading succeeded, the game state removes the screen after its first frames.
            if (!Scene.IsLoadingAllOk) m_gameLoadingPanel.EndLoading();
        }
        UIManager.Instance.EnableAllSceneCanvas(true);
        OptimizeManager.Instance.ResetIgnoreTime();
        Scene.SettingGameFPS();
        LuaCallCS.GetPopTwoSidePanel()?.EnableText(true);
        LuaCallCS.GetUpFloatTextPanel()?.EnableText(true);
        UIManager.Instance.FindUISceneByName<SysInfoPanel>("SysInfoPanel").OrNull()?.UpdateNow();
        if (Scene.localPlayer is { } player)
        {
            WebTools.SetLatestServerInfo(player.Name ?? "", player.Level, player.HeadId, player.dataId);
            // The height is corrected before the follow position is reset, so that following
            // starts from the final place.
            player.SetPosition(FuncExtend.GetTerrainPosition(player.position), true);
            player.ReSetFollowPositionAndFacing();
        }
        Scenes.ReleaseUnused();
        GC.Collect();
    }
}
