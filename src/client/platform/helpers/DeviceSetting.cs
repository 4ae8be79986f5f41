namespace PlatformHelper;

public static class DeviceSetting
{
    /// <summary>Always full. The game changes the brightness through the host.</summary>
    public static float screenBrightness { get => 1; set { } }
}
