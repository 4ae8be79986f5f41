namespace Tamsik.UpdateForm.Hardware;

public sealed class DefaultDeviceInfo : IDeviceInfo
{
    public string GetPhoneBrand() => "Editor";
}
