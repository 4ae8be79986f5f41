using System.Collections;
using System.Text.RegularExpressions;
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

    private const int DesignWidth = 1280, DesignHeight = 720;
    private const int LeastWidthToLower = 1900;
    private const float WideScreen = 16f / 9f;

    /// <summary>Phones that are longer than this have a cut-out, whether they say so or not.</summary>
    private const double MaxAspectWithoutCutout = 37.0 / 18.0;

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

    // The screen's shape, and how many of its pixels are drawn: most phones have more than they can fill.

    /// <summary>The screen is wider than 16:9.</summary>
    public static bool isFullScree { get; private set; }

    /// <summary>How many times wider than 16:9 it is.</summary>
    public static float adjustor { get; private set; }

    internal static float WideScreenFactor => isFullScree ? adjustor : 1;

    /// <summary>A piece of the screen is cut out at one of its short sides.</summary>
    public static bool isIphoneX { get; private set; }

    public static void CheckResoulution()
    {
        var aspect = (float)Screen.Width / Screen.Height;
        (adjustor, isFullScree) = (aspect / WideScreen, aspect > WideScreen);
        var cutout = PlatformToolPlugin.getCutout();
        isIphoneX = cutout == Cutout.Present || cutout == Cutout.Unknown && aspect > MaxAspectWithoutCutout;
    }

    /// <summary>A desktop's window keeps the size that its player gave it.</summary>
    public static void TryModifyResolution()
    {
        if (App.Platform is PlatformId.Android or PlatformId.IPhone && StoredSettings.GetInt("ModifyResolution", 1) == 1)
            SetResolutionScale(DesignWidth, DesignHeight);
    }

    /// <summary>About as many pixels as the panels are made for, in the screen's own shape. Null when the screen may stay as it is.</summary>
    public static (int Width, int Height)? Lowered(int width, int height, string graphicsName, int designWidth = DesignWidth,
        int designHeight = DesignHeight)
    {
        if (width < LeastWidthToLower || height < designHeight || FastGraphics().IsMatch(graphicsName)) return null;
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
