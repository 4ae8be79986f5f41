using System.Text.RegularExpressions;

namespace Launcher;

/// <summary>Most phones have more pixels than they can draw the game with.</summary>
public static partial class PhoneResolution
{
    private const int DesignWidth = 1280, DesignHeight = 720;
    private const int LeastWidthToLower = 1900;

    /// <summary>A desktop's window keeps the size that its player gave it.</summary>
    public static void TryModifyResolution()
    {
        if (App.Platform is PlatformId.Android or PlatformId.IPhone && StoredSettings.GetInt("ModifyResolution", 1) == 1
            && Lowered(Screen.Width, Screen.Height, Device.GraphicsName) is var (width, height))
            Screen.SetResolution(width, height, true);
    }

    /// <summary>About as many pixels as the panels are made for, in the screen's own shape. Null when the screen may stay as it is.</summary>
    public static (int Width, int Height)? Lowered(int width, int height, string graphicsName)
    {
        if (width < LeastWidthToLower || height < DesignHeight || FastGraphics().IsMatch(graphicsName))
            return null;
        var (newWidth, newHeight) = width * DesignHeight > height * DesignWidth
            ? (width * DesignHeight / height, DesignHeight)
            : (DesignWidth, height * DesignWidth / width);
        return newWidth < width ? (newWidth ^ 1, newHeight) : null;
    }

    [GeneratedRegex(@"\bAdreno.*[5-9][3-9][0-9]|\bAdreno.*[5-9][1-9][2-9]|\bAdreno.*[6-9][0-9][0-9]|\bMali-T8[6-9][0-9]\s+MP[6-9]|\bMali.*MP12"
        + @"|\bMali-G71.*MP[1-2][0-2]|\bMali-G[7-9][2-9]")]
    private static partial Regex FastGraphics();
}
