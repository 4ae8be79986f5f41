using System.Collections;
using Common;
using Mirad;
using Tamsik.UpdateForm.Center;

namespace Launcher;

/// <summary>Fits the game to the screen, brings the installation up to date, and then starts the game.</summary>
public sealed partial class Launcher : Behaviour
{
    /// <summary>Of the launcher's object in its scene.</summary>
    public const string ObjectName = "GameStart";

    private const string IntroMovie = "Video/cg.mp4";

    // Shows the screen once more, because the game's first frame takes long.
    private const float HandOverDelay = 0.05f;

    /// <summary>The step of the intro is still to come.</summary>
    private static bool m_isVideoCtrl = true;

    /// <summary>The package was unpacked at an earlier start.</summary>
    private static bool bSkipTrans;

    public static Launcher? Instance { get; private set; }

    /// <summary>Makes the launcher in the scene that is open.</summary>
    public static Launcher Open() => new GameObject(ObjectName).Add<Launcher>();

    /// <summary>Starts the game without any update.</summary>
    public static void Launch() => GameStart();

    /// <summary>Shows the intro at the first start. The update begins behind it.</summary>
    public static void PlayVideo()
    {
        if (m_isVideoCtrl && !bSkipTrans) VideoPlayer.Play(IntroMovie, true);
        AfterVideo();
    }

    /// <summary>Also begins to write the log of this run, with what has waited there. Any thread.</summary>
    public static void LogErrorToFile(string msg)
    {
        ULogFile.sharedInstance.Enable = true;
        ULogFile.sharedInstance.LogErrorEx(LogFile.LaunchLog, msg);
    }

    /// <summary>For information that helps to explain a failed start. It is only written once something fails. Any thread.</summary>
    public static void LogToFile(string msg) => ULogFile.sharedInstance.LogEx(LogFile.LaunchLog, msg);

    public void StartLaunchGameCoroutine() => StartTask(HandOver());

    protected override void OnCreated()
    {
        ForgetLastStart();
        TryModifyResolution();
        CheckResoulution();
        InitSDK();
    }

    protected override void OnFirstFrame()
    {
        Instance = this;
        PlatformToolPlugin.sendPointer(LauncherPoint.Launched, 0, "");
        LocalVersion.Instance.LoadFile("");
        bSkipTrans = File.Exists(LauncherUpdate.resourceTransFile) && LocalVersion.Instance.HasCopy;
        PlayVideo();
    }

    // The game can be started several times in one process.
    private static void ForgetLastStart()
    {
        m_isVideoCtrl = true;
        LocalVersion.Destroy();
        BuildVersion.Forget();
        LanguageSelector.Forget();
        UpdateTexts.Forget();
    }

    private static void InitSDK() => Host.Receiver.GetOrAdd<PlatformToolPlugin>();

    private static void AfterVideo()
    {
        if (m_isVideoCtrl) VideoPlayer.Destory();
        m_isVideoCtrl = false;
        StartUpdate();
    }

    private static void StartUpdate()
    {
        if (Instance != null) LauncherUpdate.Start(Instance);
    }

    private static IEnumerator HandOver()
    {
        while (Movie.IsPlaying) yield return null;
        yield return Wait.Seconds(HandOverDelay);
        UpdateCenter.Close();
        GameStart();
    }

    private static void GameStart()
    {
        LocalVersion.Destroy();
        Mirad.GameStart.Start();
        PlatformToolPlugin.sendPointer(LauncherPoint.GameStarted, 0, "");
    }
}
