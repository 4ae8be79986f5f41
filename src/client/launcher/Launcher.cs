using System.Collections;
using Mirad;
using Tamsik.UpdateForm.Center;

namespace Launcher;

/// <summary>Fits the game to the screen, brings the installation up to date, and then starts the game.</summary>
public sealed class Launcher : Behaviour
{
    private const string IntroMovie = "Video/cg.mp4";
    private const float WideScreen = 16f / 9f;

    /// <summary>Phones that are longer than this have a cut-out, whether they say so or not.</summary>
    private const double LongestWholeScreen = 37.0 / 18.0;

    // The screen shows once more before the game's first frame, which is a long one.
    private const float HandOverDelay = 0.05f;

    private static Launcher? Instance;

    /// <summary>The screen is wider than 16:9.</summary>
    public static bool isFullScree { get; private set; }

    /// <summary>How many times wider than 16:9 it is.</summary>
    public static float adjustor { get; private set; }

    /// <summary>A piece of the screen is cut out at one of its short sides.</summary>
    public static bool isIphoneX { get; private set; }

    /// <summary>Makes the launcher in the scene that is open.</summary>
    public static Launcher Open() => new GameObject("GameStart").Add<Launcher>();

    public static void CheckResoulution()
    {
        var aspect = (float)Screen.Width / Screen.Height;
        (adjustor, isFullScree) = (aspect / WideScreen, aspect > WideScreen);
        var cutout = PlatformToolPlugin.getCutout();
        isIphoneX = cutout == Cutout.Present || cutout == Cutout.Unknown && aspect > LongestWholeScreen;
    }

    /// <summary>Shows the intro at the first start. The update begins behind it.</summary>
    public static void PlayVideo()
    {
        if (!LocalVersion.Instance.HasCopy)
            Mirad.VideoPlayer.Show(IntroMovie, true);
        if (Instance != null)
            LauncherUpdate.Start(Instance);
    }

    public void StartLaunchGameCoroutine() => StartTask(HandOver());

    protected override void OnCreated()
    {
        LocalVersion.Destroy();
        PhoneResolution.TryModifyResolution();
        CheckResoulution();
        Host.Receiver.GetOrAdd<PlatformToolPlugin>();
    }

    protected override void OnFirstFrame()
    {
        Instance = this;
        PlatformToolPlugin.sendPointer(LauncherPoint.Launched, 0, $"{App.Platform}@{Device.Model}@{Device.GraphicsName}");
        PlayVideo();
    }

    private static IEnumerator HandOver()
    {
        while (Movie.IsPlaying)
            yield return null;
        yield return Wait.Seconds(HandOverDelay);
        UpdateCenter.Close();
        LocalVersion.Destroy();
        GameStart.Start();
        PlatformToolPlugin.sendPointer(LauncherPoint.GameStarted);
    }
}
