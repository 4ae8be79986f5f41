using System.Collections;
using Mirad;
using Tamsik.UpdateForm.Center;

namespace Launcher;

/// <summary>Brings the installation up to date, and then starts the game.</summary>
public sealed class Launcher : Behaviour
{
    private const float WideScreen = 16f / 9f;

    // The screen shows once more before the game's first frame, which is a long one.
    private const float HandOverDelay = 0.05f;

    /// <summary>The screen is wider than 16:9.</summary>
    public static bool isFullScree { get; private set; }

    /// <summary>Makes the launcher in the scene that is open.</summary>
    public static Launcher Open() => new GameObject("GameStart").Add<Launcher>();

    public void StartLaunchGameCoroutine() => StartTask(HandOver());

    protected override void OnCreated() => isFullScree = (float)Screen.Width / Screen.Height > WideScreen;

    protected override void OnFirstFrame()
    {
        // Names the service that the launcher reports its progress to.
        GameResourceVersion.Instance.LoadFile("");
        WebTools.InitPointerThread();
        PlatformToolPlugin.sendPointer(10010, 0, $"{App.Platform}@{Device.Model}@{Device.GraphicsName}");
        LauncherUpdate.Start(this);
    }

    private static IEnumerator HandOver()
    {
        yield return Wait.Seconds(HandOverDelay);
        UpdateCenter.Close();
        GameStart.Start();
        PlatformToolPlugin.sendPointer(10150, 0, "");
    }
}
