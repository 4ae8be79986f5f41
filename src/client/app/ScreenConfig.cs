namespace Mirad;

/// <summary>The resolution for which the interface was drawn.</summary>
public static class ScreenConfig
{
    public static float screenWidth = 1280;
    public static float screenHeight = 720;
    public static float defaultAspectRatio = 1280f / 720f;
}
