using Mirad;
using static Tamsik.UpdateForm.Hardware.HardwareManager;

namespace Tamsik.UpdateForm.Hardware;

public sealed class AndroidDeviceInfo : IDeviceInfo
{
    public float GetBatteryPower() => Ask(Host.DeviceInfo, "GetBatteryRemain", 0f);
    public bool GetBatteryCharging() => Ask(Host.DeviceInfo, "GetBatteryCharging", 0) == 1;
    public string GetPhoneImei() => Ask(Host.Activity, "getIMEI", "");
    public string GetPhoneCPUName() => Processor().Name;
    public string GetPhoneCPUFrequency() => Processor().Frequency;
    public int GetPhoneCores() => Ask(Host.DeviceInfo, "getNumCores", 0);
    public string GetMacAddress() => Ask(Host.DeviceInfo, "GetMacAddress", "");

    private static (string Name, string Frequency) Processor() =>
        Ask(Host.DeviceInfo, "getCpuInfo", "").Split('/') is [var name, var frequency] ? (name, frequency) : ("", "");
}
