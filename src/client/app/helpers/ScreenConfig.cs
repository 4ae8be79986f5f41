namespace Mirad;

/// <summary>The resolution that the interface was designed for.</summary>
public static class ScreenConfig
{
    public static float screenWidth = 1280;
    public static float screenHeight = 720;
    public static float defaultAspectRatio = 1280f / 720f;
}
