namespace Mirad.Engine;

public enum ScreenOrientation { Unknown = 0, Portrait = 1, PortraitUpsideDown = 2, LandscapeLeft = 3, LandscapeRight = 4, AutoRotation = 5 }

public readonly record struct Resolution(int Width, int Height);

/// <summary>The game's window, in pixels.</summary>
public static class Screen
{
    // The size that panels are designed for, used until there is a window.
    public static int Width => Hardware.Present ? Hardware.Current.Window.Width : 1280;
    public static int Height => Hardware.Present ? Hardware.Current.Window.Height : 720;
    public static Resolution Resolution => new(Width, Height);
    public static float Dpi => Hardware.Present ? Hardware.Current.Window.Dpi : 96f;
    public static bool FullScreen { get => Hardware.Current.Window.FullScreen; set => Hardware.Current.Window.FullScreen = value; }

    /// <summary>Kept for scripts: a desktop window does not rotate.</summary>
    public static ScreenOrientation Orientation { get; set; } = ScreenOrientation.LandscapeLeft;

    public static bool TurnsToPortrait { get; set; }
    public static bool TurnsToPortraitUpsideDown { get; set; }
    public static bool TurnsToLandscapeLeft { get; set; } = true;
    public static bool TurnsToLandscapeRight { get; set; } = true;

    /// <summary>Kept for scripts: -1 never lets the screen sleep.</summary>
    public static int SleepTimeout { get; set; } = -1;

    /// <summary>The area free of notches and round corners: on a desktop, the whole window.</summary>
    public static Rect SafeArea => new(0f, 0f, Width, Height);

    /// <summary>The refresh rate is ignored; the display keeps its own.</summary>
    public static void SetResolution(int width, int height, bool fullScreen, int refreshRate) => SetResolution(width, height, fullScreen);

    public static void SetResolution(int width, int height, bool fullScreen)
    {
        FullScreen = fullScreen;
        if (!fullScreen) Hardware.Current.Window.Resize(width, height);
    }
}
