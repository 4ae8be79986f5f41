using System.Text.RegularExpressions;
using Mirad;

namespace Launcher;

// The screen's shape, and how many of its pixels are drawn: most phones have more than they can fill.
public sealed partial class Launcher
{
    private const int DesignWidth = 1280, DesignHeight = 720;
    private const int LeastWidthToLower = 1900;
    private const float WideScreen = 16f / 9f;

    /// <summary>Phones that are longer than this have a cut-out, whether they say so or not.</summary>
    private const double LongestWholeScreen = 37.0 / 18.0;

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
        isIphoneX = cutout == Cutout.Present || cutout == Cutout.Unknown && aspect > LongestWholeScreen;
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
