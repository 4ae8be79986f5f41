using Mirad;

namespace Tamsik.UpdateForm.Hardware;

/// <summary>What a phone knows about itself. Any other machine gives fixed answers.</summary>
public static class HardwareManager
{
    public static IDeviceInfo DeviceInfo => IsPhone ? new AndroidDeviceInfo() : new DefaultDeviceInfo();

    public static IMemoryInfo MemoryInfo => IsPhone ? new AndroidMemoryInfo() : new DefaultMemoryInfo();

    public static IDiskInfo DiskInfo => IsPhone ? new AndroidDiskInfo() : new DefaultDiskInfo();

    private static bool IsPhone => App.Platform == PlatformId.Android;

    /// <summary>The best number that the device has for itself; empty without any.</summary>
    public static string GetMacOrImeiOrIdfa()
    {
        var device = DeviceInfo;
        return Array.Find([device.GetPhoneImei(), device.GetMacAddress(), device.GetIDFA()], id => id.Length > 0) ?? "";
    }

    /// <summary>No start is to fail for want of such a fact: the host's failure is logged, and the answer is the one given here.</summary>
    internal static T Ask<T>(HostClass host, string method, T otherwise)
    {
        try
        {
            return Host.Application.Call(host.Name, method, []) is T answer ? answer : otherwise;
        }
        catch (Exception e)
        {
            Log.Error($"CallFuncStatic: error {host.Name} func: {method}\n{e}");
            return otherwise;
        }
    }
}
