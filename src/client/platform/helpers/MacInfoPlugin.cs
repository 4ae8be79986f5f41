namespace PlatformHelper;

/// <summary>Hardware ids, which this edition doesn't collect.</summary>
public static class MacInfoPlugin
{
    public static string GetDeviceUID() => "";
    public static string GetDeviceImie() => "";
    public static string GetDeviceIdfa() => "";
    public static string GetDeviceMac() => "";
}
