namespace Tamsik.UpdateForm.Hardware;

/// <summary>Facts about the device. The defaults here stand for an unknown device.</summary>
public interface IDeviceInfo
{
    /// <summary>From 0 to 1.</summary>
    float GetBatteryPower() => 1;

    bool GetBatteryCharging() => false;
    float GetScreenBrightness() => 1;
    void SetScreenBrightness(float value) { }
    string GetPhoneBrand() => "";
    string GetPhoneModel() => "";
    string GetPhoneImei() => "";
    string GetPhoneImsi() => "";
    string GetPhoneNumber() => "";
    string GetSimOperator() => "";
    string GetPhoneCPUName() => "";
    string GetPhoneCPUFrequency() => "";
    int GetPhoneCores() => 1;
    string GetMacAddress() => "";

    /// <summary>The advertising id.</summary>
    string GetIDFA() => "";
}
