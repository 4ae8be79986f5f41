namespace PlatformHelper;

/// <summary>Numbers that would tell one device from another, which this edition does not collect.</summary>
public static class MacInfoPlugin
{
    public static string GetDeviceUID() => "";
    public static string GetDeviceImie() => "";
    public static string GetDeviceIdfa() => "";
    public static string GetDeviceMac() => "";
}
