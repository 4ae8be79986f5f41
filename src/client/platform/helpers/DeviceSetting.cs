namespace PlatformHelper;

public static class DeviceSetting
{
    /// <summary>Always 1. The game changes the brightness through the host.</summary>
    public static float screenBrightness { get => 1; set { } }
}
