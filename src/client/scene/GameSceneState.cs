using ZuzOzidi.VFX;
using VisualEffect;
using Common;
using Mirad.Engine;
using UniCinematic;
using ZuzOzidi;

namespace Mirad;

/// <summary>The player is on a map: runs the map's script and updates the world.</summary>
public sealed class GameSceneState : LuaExecState
{
    // The first frames create the map's panels and draw everything for the first time, which stutters, so the loading screen stays visible.
    private const int CoveredFrames = 4;

    private int _coveredFrames = CoveredFrames;
    private int _mapId;

    private static GameSceneManager Scene => GameSceneManager.Instance;

    public override bool IsKindOf(int index) => index == GameStateKind.GameScene;

    // Called in this order; each separately, so that a map whose greeting fails still gets its script.
    private static readonly Action[] s_start =
    [
        () => GameSig.Scene.emit_EnterScene(Scene.mapId),
        () => CameraManager.Instance.EnableCameraControl(true),
        () => Scene.TryPlaySceneMusicAndAmbient(""),
        () => Scene.InitCenterDisplayDirOffset(),
        () => AutoRobotManager.Instance.SendRequestRobotPlayerMsg(),
        () => VFXManager.Instance.RemoveVFXOnChangeScene(),
        () => DropManager.Instance.Initialize(),
        () => BattleManager.Instance.Initialize(),
        () => BattleUIManager.Instance.Initialize(),
        () => SinglePanelManger.Instance.inputControlPanel.OrNull()?.ChangeScene(),
        () => ResourcesManager.sharedInstance.EnableImmediatelyBundle(true),
        () =>
        {
            if (!Scene.TryStartEnterCutscene()) StartEnterDialogue();
        },
        () => BattleManager.Instance.EnterMapSpeak(EnterMapSpeakType.Normal),
        () => BattleUIManager.Instance.EnterTaskType(TaskTargetType.Normal),
        () => Scene.localPlayer?.SetActive(true),
        () => Scene.localPlayer?.SetRender(true, -1),
        () => Scene.TryForceUpdateRes(),
    ];

    public override int Init()
    {
        _mapId = Scene.mapId;
        foreach (var step in s_start) Safely.Run(step);
        return base.Init();
    }

    // The lines for entering the map wait until a running dialogue has ended.
    private static void StartEnterDialogue()
    {
        if (Scene.mapsettingData?.EnterCutsenceID is { Count: > 0 })
        {
            BattleManager.Instance.SetSpeakType(EnterMapSpeakType.DialogueEnd);
            BattleUIManager.Instance.SetTaskType(TaskTargetType.DialogueEnd);
        }
        Scene.TryStartEnterDialogue(() =>
        {
            BattleManager.Instance.EnterMapSpeak(EnterMapSpeakType.DialogueEnd);
            BattleUIManager.Instance.EnterTaskType(TaskTargetType.DialogueEnd);
        });
    }

    private static readonly Action<float>[] s_frame =
    [
        static dt => Scene.UpdateCharacterWeight(dt),
        static dt => Scene.Update(dt),
        static dt => SinglePanelManger.Instance.inputControlPanel.OrNull()?.UpdateButtonEffect(dt),
        static dt => PopDialogManager.Instance.Update(dt),
        static dt => CameraManager.Instance.Update(dt),
        static dt => TaskManager.Instance.Update(dt),
        static dt => LightingManager.Instance.Update(dt),
        static dt => WeatherManager.Instance.Update(dt),
        static dt => AutoRobotManager.Instance.Update(dt),
        static dt => MarryCruiseManager.Instance.Update(dt),
        static dt => OptimizeManager.Instance.Update(dt),
        static _ => ResourcesManager.sharedInstance.CheckDiskInsufficientTip(false),
    ];

    public override void Update(float dt)
    {
        if (_coveredFrames > 0 && --_coveredFrames == 0) Uncover();
        ClientProxy.RunParts(s_frame, dt);
        UpdateScript(dt); // Not the base class's update, which would update the world a second time.
    }

    // The map itself is unloaded when the next one is entered, or on the way back to the login.
    public override void Release()
    {
        if (_coveredFrames > 0) Uncover();
        ReleaseLua();
    }

    private static void Uncover() => SinglePanelManger.Instance.GameLoadingPanel.OrNull()?.EndLoading();

    // Called in this order; each separately, so that an exception in one doesn't leave the others of the old map behind.
    private static readonly Action[] s_teardown =
    [
        () => Scene.ClearDialogueData(),
        () => AutoRobotManager.Instance.Unload(),
        () => SFXManager.Instance.ReleaseAllSource(),
        LuaCallCS.EndCurrentCinematic,
        PrivateCinematic.UnloadPrivateCinematic,
        () => PopDialogManager.Instance.Sweep(),
        () => ResourcesManager.sharedInstance.DisposeAction(false),
        () => CameraManager.Instance.ResetCamera(true),
        () => BuffManager.Instance.ReleaseCachedBuffInstance(),
        ReleaseLocalPlayer,
        () => ConvoyManager.Instance.Clear(),
        () => MarryCruiseManager.Instance.Clear(),
        () => MonsterAIManager.Instance.Clear(),
        () => DropManager.Instance.Uninitialize(),
        () => BattleManager.Instance.Uninitialize(),
        () => BattleUIManager.Instance.Uninitialize(),
        () => GameSig.Dymic.Clear(),
        () => Scene.ResetPhotoSetting(),
        () => Scene.UnloadMap(),
        () => DatingActionManager.Instance.Reset(),
        () => TaskManager.Instance.EndCurTask(),
        TextureLoader.Sweep,
        () => WeatherManager.Instance.Unload(true),
        ReleaseLevel,
        () => Scene.UnloadSceneEntitys(),
        ReleaseAssets,
    ];

    /// <summary>Releases everything that belongs to the current map.</summary>
    public static void ReleaseAll()
    {
        (StateMachine.Instance.CurrentState() as GameSceneState)?.LogEnd();
        foreach (var step in s_teardown) Safely.Run(step);
    }

    // Players who can't go on leave the map. The log then tells what held them.
    private void LogEnd() => Log.Info($"Left the map {_mapId}. Held: {(Holds.Describe() is { Length: > 0 } held ? held : "nothing")}.");

    private static void ReleaseLocalPlayer()
    {
        if (Scene.localPlayer is not { } player) return;
        player.HandleMount();
        player.ResetCarrierAction();
        player.EndHolds();
        player.OnRevive();
        player.ResetAction();
        player.ResetProperty();
        Scene.ReleaseLocalState();
    }

    private static void ReleaseLevel()
    {
        if (!Scene.IsChangedSceneAsset) return;
        VisualEffectManager.Instance.StopAllEffect(-1);
        SkillManager.Instance.Release();
        // First, since it ends a change of light that still goes on, for the scenery that the loader knows.
        LightingManager.Instance.Unload();
        SceneLoader.Instance.Unload();
        CameraManager.Instance.ForgetLevel();
    }

    private static void ReleaseAssets()
    {
        MaterialManager.Instance.Release();
        VFXManager.Instance.RemoveAllVFX(true);
        VFXHelper.EntityVfxs.Clear();
        AvatarSkinningCombineMananger.Instance.Release();
        VFXManager.Instance.TrimUnusedPrefabPools();
        GameAssetsLoader.TrimUnusedPrefabPools();
        ResourcesManager.sharedInstance.ReleaseAssetsBundleInfos(true);
        if (RepairAssetHelper.HasTransitionDone) FileUtils.ReleaseJarFile();
        LuaScriptManager.Instance.OrNull()?.collect();
        GC.Collect();
    }
}
