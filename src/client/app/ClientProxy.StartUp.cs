/*
 * Takes the game from its first engine callback to the login state. OnCreated sets up the
 * application and subscribes the handlers that OnDestroyed removes. OnFirstFrame brings up
 * logging, texts and the loading panel, then either hands over to the asset repair or starts the
 * StartClientProxy coroutine. The coroutine walks the table from StartUpSteps, waits for the
 * resource queues, creates what needs loaded assets and enters the login. The order of the table
 * matters, since later steps use managers that earlier ones create. The frame callbacks skip the
 * game loop while m_client is null, which lasts until CreateClient runs.
 */
using System.Collections;
using Common;
using Curves3D;
using UniCinematic;
using VeRazov;
using ZuzOzidi;
using ZuzOzidi.VFX;

namespace Mirad;

/// <summary>The start of the game: the interface first, then every manager under its progress bar, one step per frame.</summary>
public sealed partial class ClientProxy
{
    public const string LoginScene = "chuangjianjiemian02";
    private const int StartTargetFrameRate = 120;
    private const int RepairedFilesWorkers = 4;
    private const int NeverSleep = -1;

    protected override void OnCreated()
    {
        Transform.SetParent(Root.ProgramRoot, false);
        GameObject.Name = "[ClientProxy]";
        FPSCounter.Start();
        App.RunInBackground = true;
        App.TargetFrameRate = StartTargetFrameRate;
        Dice.Seed = WallClock.LocalNow.Second;
        Screen.SleepTimeout = NeverSleep;
        AppDomain.CurrentDomain.UnhandledException += ExceptionEventHandler;
        Log.MessageAnyThread += ThreadedLogHandler;
        App.LowMemory += OnLowMemory;
        // If the game starts in landscape, recording it here keeps UpdateOrientation from taking
        // the first frame for a rotation and calling OnScreenChange.
        if (IsLandscape(Screen.Orientation)) mLastOrientation = Screen.Orientation;
    }

    protected override void OnDestroyed()
    {
        // These events outlive this object, so a handler added in OnCreated and not removed here
        // would go on being called.
        AppDomain.CurrentDomain.UnhandledException -= ExceptionEventHandler;
        Log.MessageAnyThread -= ThreadedLogHandler;
        App.LowMemory -= OnLowMemory;
        m_client = null;
    }

    private static void ExceptionEventHandler(object sender, UnhandledExceptionEventArgs e) =>
        ThreadedLogHandler("UnhandledException", e.ExceptionObject.ToString() ?? "", LogType.Exception);

    private static void ThreadedLogHandler(string condition, string stackTrace, LogType kind)
    {
        // Passes on exceptions only, and none until StartLogging has set m_isNormalLogin, which
        // starts as false.
        if (kind == LogType.Exception && m_isNormalLogin)
            LogUploader.OnDebugLogCallbackHandler(condition, stackTrace, kind);
    }

    protected override void OnFirstFrame()
    {
        // Logging comes first, so that an exception in the steps below can already be uploaded.
        StartLogging();
        TextManager.Create();
        UIManager.Create();
        ResourcesManager.sharedInstance.LoadGlobalDependencyBundle();
        UIManager.Instance.LoadUIPrefabSpriteInfo();
        SinglePanelManger.Create();
        var panel = SinglePanelManger.Instance.UpdatingPanel;
        panel?.MaskStartLoadingPanel();
        WebTools.InitPointerThread();
        RepairAssetHelper.Init();
        if (RepairAssetHelper.UseRepair())
        {
            // The repair ends with the offer to restart, so nothing else starts now.
            RepairAssetHelper.Set(Environment.ProcessorCount, PathUtils.ASSETSBUNDLE_PATH, ResourcesManager.sharedInstance.ResClasses,
                progress => panel?.SetProgress(progress), tip => panel?.SetUpdateTip(tip));
            RepairAssetHelper.BeginRepairClient();
            return;
        }
        // The rest runs as a coroutine, so that frames are drawn between the steps and the
        // progress bar can move.
        Root.coro!.StartTask(StartClientProxy());
    }

    private static void StartLogging()
    {
        // ThreadedLogHandler, LogCaught and OnFrame read this flag later: while it is false they
        // upload no exception and do not update CrashReporter.
        m_isNormalLogin = GameResourceVersion.Instance.useUpLoadLog;
        var log = ULogFile.sharedInstance;
        if (m_isNormalLogin)
        {
            // Leftovers of earlier runs must not prevent the start.
            Safely.Run(CrashReporter.AsyncCrash);
            log.Enable = true;
            log.StartKivoLogFile();
            Safely.Run(() => LogUploader.AutoUploadLog());
        }
        else
        {
            log.Enable = false;
            log.Exit();
        }
    }

    private IEnumerator StartClientProxy()
    {
        yield return Root.defaultWaitForEndOfFrame;
        foreach (var (progress, step) in StartUpSteps())
        {
            if (progress > 0) SinglePanelManger.Instance.UpdatingPanel.OrNull()?.SetProgress(progress);
            step();
            yield return Root.defaultWaitForEndOfFrame;
        }
        // The steps may have queued asynchronous loads. The bar is filled first, then the loop
        // below waits frame by frame until the queues are empty, which CreateAssetDependentObjects
        // relies on.
        SinglePanelManger.Instance.UpdatingPanel.OrNull()?.SetProgress(1);
        while (!ResourcesManager.sharedInstance.IsAllAsyncActionQueueEnd()) yield return Root.defaultWaitForEndOfFrame;
        CreateAssetDependentObjects();
        yield return Root.defaultWaitForEndOfFrame;
        yield return Root.defaultWaitForEndOfFrame;
        PushLoginState();
        yield return Root.defaultWaitForEndOfFrame;
        PlayLoginMusic();
        yield return Root.defaultWaitForEndOfFrame;
        EnterLogin();
    }

    internal static void PlayLoginMusic()
    {
        // A missing setting counts as 0, so the music plays unless another value was stored.
        if (StoredSettings.GetInt("SkipViedo", 0) == 0) SFXManager.Instance.PlayMusic("Default/Sound/Music/logo", true);
    }

    // Progress 0 keeps the bar's value.
    private static (float Progress, Action Step)[] StartUpSteps() =>
    [
        (0, () => WebTools.sendPointer(20010)),
        (0.05f, () =>
        {
            SpriteLoader.LoadSpriteInfos();
            SinglePanelManger.Instance.UpdatingPanel.OrNull()?.SetUpdateTip(TextManager.Instance.GetStringByName("InitClient"));
            GC.Collect();
            AnimationLoader.LoadPrefabAnimationInfos();
        }),
        (0.1f, () =>
        {
            MaterialManager.Create();
            UIManager.Instance.SetDefaultUILight();
            UIManager.Instance.InitUIObjectsPool();
        }),
        (0.15f, () =>
        {
            GameDataManager.Create();
            GameLocalVersion.Create();
            OptimizeManager.Create();
        }),
        (0.2f, SkillManager.Create),
        (0.25f, () =>
        {
            StateMachine.Create();
            CameraManager.Create();
            TriggerColliderManager.Create();
            AvatarSkinningCombineMananger.Create();
        }),
        (0.3f, () =>
        {
            GameObjectPoolManager.Create();
            // Pools are created through Instance, so the manager has to be created on the line
            // before.
            GameObjectPoolManager.Instance.CreatePool(nameof(EPoolName.Scene));
            GameObjectPoolManager.Instance.CreatePool(nameof(EPoolName.VFX));
        }),
        (0.35f, () => { }),
        (0.4f, () =>
        {
            HUDManager.Create();
            CinematicManager.Create();
            CurvesPlayer.Create();
            VFXManager.Create();
            VFXManager.Instance.vfxRemoveCall = VFXHelper.RemoveEntityVfx;
        }),
        (0.45f, () =>
        {
            PlayerControlManager.Create();
            BuffManager.Create();
            LightingManager.Create();
            Tip.Create();
        }),
        (0.55f, PoolSettingManager.Create),
        (0.6f, () =>
        {
            GameBattleManager.Create();
            MarryCruiseManager.Create();
            UIClickEffect.Create();
        }),
        (0.65f, () =>
        {
            PopDialogManager.Create();
            MonsterAIManager.Create();
            AutoRobotManager.Create();
            TaskManager.Create();
            GuildCampAiManager.Create();
            DatingActionManager.Create();
        }),
        (0.7f, WeatherManager.Create),
        (0, () =>
        {
            // Client.Initialize creates GameSceneManager, so the entity pool can only be set up
            // after it. It also creates GameSettingManager, which the step at 0.9 needs. From here
            // on m_client is set, so MainLoop already runs in the frames between the remaining
            // steps.
            CreateClient();
            GameSceneManager.Instance.CreateEntitysPool();
        }),
        (0, LoadLoginScene),
        (0.8f, () =>
        {
            WebTools.sendPointer(20020);
            LuaScriptManager.GetInstance();
            LuaConfigManager.Create();
            TextureArrayManager.Create();
        }),
        (0, () => { }),
        (0.9f, () => GameSettingManager.Instance.InitLocalGameSettingData()),
    ];

    public static void CreateClient()
    {
        // A second call keeps the running client and its session. The field is set before
        // Initialize, so code called from there already finds the client through
        // ClientProxy.Client.
        if (m_client != null) return;
        m_client = new Client();
        m_client.Initialize();
    }

    /// <summary>Loads the map in which players log in and create their characters.</summary>
    public static void LoadLoginScene()
    {
        SceneLoader.Instance.SyncLoadSceneBundleInfo(LoginScene, true);
        SceneLoader.Instance.LoadScene(LoginScene, false, true, copy: true);
    }

    private static void CreateAssetDependentObjects()
    {
        SinglePanelManger.Instance.CreateSinglePanels();
        PopDialogManager.Instance.CreateEntryPopTextInstance();
        Common.CommonHelper.GestureInitializer.Create();
        // Enables touch input again. Without this the first button would not react to its press.
        UIManager.Instance.ActiveEventSystem(EventDisableType.None);
        CameraManager.Instance.LoadCamera();
        LuaNetProtoGTS.Initialize();
    }

    private static void PushLoginState()
    {
        // The login is a Lua script run as a state. The script is loaded before the push, so that
        // the state machine takes over a state that is ready to run.
        var login = new LuaExecState();
        login.InitLua("gamestate/LoginState.lua");
        StateMachine.Instance.PushState(login);
    }

    private static void EnterLogin()
    {
        // OnPause passes its paused flag to the same method, so false stands for a game in the
        // foreground.
        GameSceneManager.Instance.SettingGameFPS(false);
        GameSceneManager.Instance.PreLoadGlobalAssets(false);
        // Lua is collected first: C# objects that only Lua scripts still held can then be freed by
        // the .NET collection that follows.
        LuaScriptManager.Instance.OrNull()?.collect();
        GC.Collect();
        SinglePanelManger.Instance.UpdatingPanel.OrNull()?.Close();
        Button.ClickAudioCall = () => PlayClick(LuaCallCSConfig.DefaultUIButtonClickSound);
        Toggle.ClickAudioCall = () => PlayClick(LuaCallCSConfig.DefaultUIToggleClickSound);
        Dropdown.ClickAudioCall = () => PlayClick(LuaCallCSConfig.DefaultUIDropdownClickSound);
        if (ResourcesManager.sharedInstance.LoadMode != GameLoadMode.RESOURCESLOAD)
        {
            // Downloads while the game runs use 4 workers instead of one for each processor, as
            // the repair in OnFirstFrame does. There are no callbacks for progress and tips,
            // because the loading panel was closed above.
            RepairAssetHelper.Set(RepairedFilesWorkers, PathUtils.ASSETSBUNDLE_PATH, ResourcesManager.sharedInstance.ResClasses, null, null);
            RepairAssetHelper.BeginTransitionAndDownloadAssets();
        }
        DebugPanel.Create(false);
    }

    private static void PlayClick(string sound) => SFXManager.Instance.Play2DSound(sound);
}
