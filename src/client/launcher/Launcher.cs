using System.Collections;
using System.Text.RegularExpressions;
using Common;
using Mirad;
using Tamsik.UpdateForm.Center;

namespace Launcher;

/// <summary>Sets the screen resolution, updates the installation and starts the game.</summary>
public sealed partial class Launcher : Behaviour
{
    /// <summary>The name of the launcher's object in its scene.</summary>
    public const string ObjectName = "GameStart";

    private const string IntroMovie = "Video/cg.mp4";

    // Lets the screen be drawn once more, because the game's first frame takes long.
    private const float HandOverDelay = 0.05f;

    /// <summary>True until the intro was played or skipped.</summary>
    private static bool m_isVideoCtrl = true;

    /// <summary>True if an earlier start unpacked the package.</summary>
    private static bool bSkipTrans;

    private const int DesignWidth = 1280, DesignHeight = 720;
    private const int MinWidthToLower = 1900;
    private const float WideScreen = 16f / 9f;

    /// <summary>Phones with a larger aspect ratio have a cut-out, even if they don't report it.</summary>
    private const double MaxAspectWithoutCutout = 37.0 / 18.0;

    public static Launcher? Instance { get; private set; }

    /// <summary>Creates the launcher in the open scene.</summary>
    public static Launcher Open() => new GameObject(ObjectName).Add<Launcher>();

    /// <summary>Starts the game without any update.</summary>
    public static void Launch() => GameStart();

    /// <summary>Plays the intro at the first start. The update starts behind it.</summary>
    public static void PlayVideo()
    {
        if (m_isVideoCtrl && !bSkipTrans) VideoPlayer.Play(IntroMovie, true);
        AfterVideo();
    }

    /// <summary>Also starts the log file of this run, beginning with the buffered lines. Thread-safe.</summary>
    public static void LogErrorToFile(string msg)
    {
        ULogFile.sharedInstance.Enable = true;
        ULogFile.sharedInstance.LogErrorEx(LogFile.LaunchLog, msg);
    }

    /// <summary>For details that help to explain a failed start. They are buffered until an error is logged. Thread-safe.</summary>
    public static void LogToFile(string msg) => ULogFile.sharedInstance.LogEx(LogFile.LaunchLog, msg);

    public void StartLaunchGameCoroutine() => StartTask(HandOver());

    protected override void OnCreated()
    {
        ResetStaticState();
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
    private static void ResetStaticState()
    {
        m_isVideoCtrl = true;
        LocalVersion.Destroy();
        BuildVersion.Reset();
        LanguageSelector.Reset();
        UpdateTexts.Reset();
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
        // Its picture then stays until the game has drawn its own.
        yield return Wait.EndOfFrame;
        UpdateCenter.Close();
        GameStart();
    }

    private static void GameStart()
    {
        LocalVersion.Destroy();
        Mirad.GameStart.Start();
        PlatformToolPlugin.sendPointer(LauncherPoint.GameStarted, 0, "");
    }

    // The aspect ratio and the drawn resolution: most phones have more pixels than their graphics chip can fill.

    /// <summary>True if the screen is wider than 16:9.</summary>
    public static bool isFullScree { get; private set; }

    /// <summary>The aspect ratio relative to 16:9.</summary>
    public static float adjustor { get; private set; }

    internal static float WideScreenFactor => isFullScree ? adjustor : 1;

    /// <summary>True if the screen has a cut-out at one of its short sides.</summary>
    public static bool isIphoneX { get; private set; }

    public static void CheckResoulution()
    {
        var aspect = (float)Screen.Width / Screen.Height;
        (adjustor, isFullScree) = (aspect / WideScreen, aspect > WideScreen);
        var cutout = PlatformToolPlugin.getCutout();
        isIphoneX = cutout == Cutout.Present || cutout == Cutout.Unknown && aspect > MaxAspectWithoutCutout;
    }

    /// <summary>On a desktop, the window keeps the size that the player chose.</summary>
    public static void TryModifyResolution()
    {
        if (App.Platform is PlatformId.Android or PlatformId.IPhone && StoredSettings.GetInt("ModifyResolution", 1) == 1)
            SetResolutionScale(DesignWidth, DesignHeight);
    }

    /// <summary>A resolution close to that of the panels' design, with the screen's aspect ratio. Null if the screen's own can be kept.</summary>
    public static (int Width, int Height)? Lowered(int width, int height, string graphicsName, int designWidth = DesignWidth,
        int designHeight = DesignHeight)
    {
        if (width < MinWidthToLower || height < designHeight || FastGraphics().IsMatch(graphicsName)) return null;
        var (newWidth, newHeight) = width * designHeight > height * designWidth
            ? (width * designHeight / height, designHeight)
            : (designWidth, height * designWidth / width);
        return newWidth < width ? (newWidth ^ 1, newHeight) : null;
    }

    private static void SetResolutionScale(int designWidth, int designHeight)
    {
        if (Lowered(Screen.Width, Screen.Height, Device.GraphicsName, designWidth, designHeight) is var (width, height))
            Screen.SetResolution(width, height, true);
    }

    [GeneratedRegex(@"\bAdreno.*[5-9][3-9][0-9]|\bAdreno.*[5-9][1-9][2-9]|\bAdreno.*[6-9][0-9][0-9]|\bMali-T8[6-9][0-9]\s+MP[6-9]|\bMali.*MP12"
        + @"|\bMali-G71.*MP[1-2][0-2]|\bMali-G[7-9][2-9]")]
    private static partial Regex FastGraphics();
}
