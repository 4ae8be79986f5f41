using Mirad;

namespace Tamsik.UpdateForm.Hardware;

/// <summary>Constant values are only queried once.</summary>
public sealed class AndroidDeviceInfo : IDeviceInfo
{
    public const string CN_PLUGIN_DEVICE_INFO_CLASS_NAME = "com.velqor.plugin.utils.DeviceInfo";

    private readonly IAndroidPlayer _player = AndroidPlayer.ShareInstance;
    private readonly string _imei, _macAddress;
    private readonly string _cpuName = "", _cpuFrequency = "";
    private readonly int _cpuCores;

    public AndroidDeviceInfo()
    {
        _imei = _player.CallFuncStatic<string>(DeviceBridge.SDK_JAVA_CLASS, "getIMEI") ?? "";
        if (Query<string>("getCpuInfo")?.Split('/') is [var name, var frequency])
            (_cpuName, _cpuFrequency) = (name, frequency);
        _cpuCores = Query<int>("getNumCores");
        _macAddress = Query<string>("GetMacAddress") ?? "";
    }

    public float GetBatteryPower() => Query<float>("GetBatteryRemain");
    public bool GetBatteryCharging() => Query<int>("GetBatteryCharging") == 1;
    public string GetPhoneImei() => _imei;
    public string GetPhoneCPUName() => _cpuName;
    public string GetPhoneCPUFrequency() => _cpuFrequency;
    public int GetPhoneCores() => _cpuCores;
    public string GetMacAddress() => _macAddress;

    private T? Query<T>(string method) => _player.CallFuncStatic<T>(CN_PLUGIN_DEVICE_INFO_CLASS_NAME, method);
}
