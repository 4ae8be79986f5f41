namespace Mirad.Engine;

public enum ScreenOrientation { Unknown = 0, Portrait = 1, PortraitUpsideDown = 2, LandscapeLeft = 3, LandscapeRight = 4, AutoRotation = 5 }

/// <summary>The window that the game fills, in pixels.</summary>
public static class Screen
{
    public static int Width => Unbuilt.Report<int>();
    public static int Height => Unbuilt.Report<int>();
    public static float Dpi => Unbuilt.Report<float>();
    public static bool FullScreen { get => Unbuilt.Report<bool>(); set => Unbuilt.Report(); }

    /// <summary>Kept for scripts: a desktop window does not turn.</summary>
    public static ScreenOrientation Orientation { get; set; } = ScreenOrientation.LandscapeLeft;

    /// <summary>Kept for scripts: -1 never lets the screen sleep.</summary>
    public static int SleepTimeout { get; set; } = -1;

    /// <summary>What no notch or round corner hides: all of it on a desktop.</summary>
    public static Rect SafeArea => new(0f, 0f, Width, Height);

    public static void SetResolution(int width, int height, bool fullScreen) => Unbuilt.Report();
}
