using Common;
using Network;

namespace Mirad;

/// <summary>Receives the engine's frames and ticks the game.</summary>
public sealed partial class ClientProxy : Behaviour
{
    public const float DefaultCinematicShadowCameraDistance = 5;

    /// <summary>True while the tools show skills outside the game.</summary>
    public static bool UseSkillEditor;

    /// <summary>True in the skill editor, which shows the highest effect quality.</summary>
    public static bool UseHighQuality;

    private const string CaughtCondition = "CatchException";

    private static Client? m_client;
    private static bool m_isNormalLogin;

    private long m_frameCount = -1;
    private ScreenOrientation mLastOrientation;

    public static Client? Client => m_client;

    /// <summary>True if this device sends its logs to the publisher.</summary>
    public static bool isNormalLogin => m_isNormalLogin;

    protected override void OnFrame()
    {
        try
        {
            var deltaTime = Clock.Delta;
            m_client?.MainLoop(deltaTime);
            if (m_isNormalLogin) CrashReporter.Update(deltaTime);
            FPSCounter.Update();
            // During a movie the key belongs to the movie.
            if (Input.KeyDown(KeyCode.Escape) && m_frameCount != Clock.Frame && !Movie.IsPlaying)
            {
                m_frameCount = Clock.Frame;
                QuitGame();
            }
        }
        catch (Exception e)
        {
            Report(e);
        }
        UpdateOrientation();
    }

    protected override void OnLateFrame()
    {
        RunParts(s_loads, Clock.Delta);
        m_client?.LateLoop(Clock.Delta);
    }

    private static readonly Action<float>[] s_loads =
    [
        static _ => AssetBundleLoader.Instance.UpdateLoadingBundle(),
        static dt => ResourcesManager.sharedInstance.Update(dt),
        static dt => DownLoadAssetHelper.Update(dt),
    ];

    /// <summary>Runs the parts of a frame in this order. One that fails may do so in every frame, so the others still run.</summary>
    internal static void RunParts(Action<float>[] parts, float deltaTime)
    {
        foreach (var part in parts)
        {
            try
            {
                part(deltaTime);
            }
            catch (Exception e)
            {
                Report(e);
            }
        }
    }

    internal static void Report(Exception e)
    {
        LogCaught(e);
        PlatformToGame.ReportCrash(e.ToString());
    }

    /// <summary>Logs an error, not an exception: the publisher would otherwise get it a second time, as an unhandled exception.</summary>
    internal static void LogCaught(Exception e)
    {
        Log.Error($"{CaughtCondition}: {e}");
        if (m_isNormalLogin) LogUploader.OnDebugLogCallbackHandler(CaughtCondition, e.ToString(), LogType.Exception);
    }

    private void UpdateOrientation()
    {
        if (Screen.Orientation == mLastOrientation) return;
        mLastOrientation = Screen.Orientation;
        if (IsLandscape(mLastOrientation)) BattleUIManager.Instance.OnScreenChange();
    }

    private static bool IsLandscape(ScreenOrientation orientation) =>
        orientation is ScreenOrientation.LandscapeLeft or ScreenOrientation.LandscapeRight;

    protected override void OnPause(bool paused)
    {
        if (m_client == null) return;
        if (GameSceneManager.Instance.HeartBeater is not { } heart) return;
        if (!paused)
        {
            ScriptTables.TellPanel("LoginPanel", "OnApplicationReturn");
            heart.OnApplicationReturn();
            ResourcesManager.sharedInstance.RefreshFreeDiskSize();
            ScriptTables.Tell("CSInfoToLua", "OnApplicationReturn");
        }
        if (!heart.IsPaused())
        {
            if (paused)
            {
                heart.ApplicationPause();
            }
            else
            {
                GameSceneManager.Instance.ResetAppBrightness();
                heart.SendHeartBeat(null, false);
            }
        }
        GameSceneManager.Instance.SettingGameFPS(paused);
    }

    protected override void OnQuit()
    {
        Safely.Run(Networker.sharedInstance.Uninitialize);
        if (m_client is { } client)
        {
            m_client = null;
            Safely.Run(client.Uninitialize);
        }
        Safely.Run(WebTools.EndPointer);
    }

    private static void OnLowMemory() => OnReceiveMemoryWarning("");

    /// <summary>Called when the system is low on memory.</summary>
    public static void OnReceiveMemoryWarning(string param)
    {
        if (Root.SupportFeatureLowMemorySize && m_client != null) OptimizeManager.Instance.RecievedLowMemoryWarning();
    }

    private static void QuitGame() => OnQuitGame(LuaCallCS.String0("ExitApp"));

    // The back key closes the topmost panel, or asks whether to quit.
    private static void OnQuitGame(string info)
    {
        if (UIManager.Instance.OnEscKeyDown()) return;
        if (GameConfigManager.Instance.loginType == LOGIN_TYPE.SDK && !PlatformInterface.ExitGame()) return;
        SinglePanelManger.Instance.messageBoxPanel.OrNull()?.Open(info, TextManager.Instance.GetStringByName("SURE"),
            TextManager.Instance.GetStringByName("CANCEL"), DoQuit, null, true);
    }

    public static void DoQuit()
    {
        App.Quit();
        PlatformToGame.callExcitGame();
    }
}
