namespace Tamsik.UpdateForm.Hardware;

/// <summary>Hardware facts of phones. Other devices return fixed values.</summary>
public static class HardwareManager
{
    private static readonly bool IsPhone = App.Platform == PlatformId.Android;

    public static IDeviceInfo DeviceInfo { get; } = IsPhone ? new AndroidDeviceInfo() : new DefaultDeviceInfo();

    public static IMemoryInfo MemoryInfo { get; } = IsPhone ? new AndroidMemoryInfo() : new DefaultMemoryInfo();

    public static IDiskInfo DiskInfo { get; } = IsPhone ? new AndroidDiskInfo() : new DefaultDiskInfo();

    /// <summary>The most reliable id of the device; empty if it has none.</summary>
    public static string GetMacOrImeiOrIdfa() => IdOf(DeviceInfo);

    internal static string IdOf(IDeviceInfo device) =>
        Array.Find([device.GetPhoneImei(), device.GetMacAddress(), device.GetIDFA()], id => id.Length > 0) ?? "";
}
