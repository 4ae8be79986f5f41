/*
 * Shows device facts collected once at construction, and puts the current frame rate above them at
 * each Update. Do raises the target frame rate to 1000. Cancel sets it to 30, which also happens
 * whenever the page is hidden, because Enable calls Cancel.
 */
using Common;

namespace Mirad;

/// <summary>Information about the device, and its frame rate without a limit.</summary>
public sealed class DeviceInfo : DebugTemplate
{
    private readonly string _device =
        $"deviceModel：{Device.Model}\ngraphicsDeviceVendor：{Device.GraphicsVendor}\ngraphicsDeviceType：{Device.GraphicsVersion}\n"
        + $"graphicsDeviceName：{Device.GraphicsName}\ngraphicsShaderLevel：{Device.ShaderLevel}\nsystemMemorySize：{Device.Memory}\n"
        + $"processorType：{Device.Processor}\nprocessorCount：{Device.ProcessorCount}";

    public DeviceInfo(GameObject template) : base(template, "设备基础信息") => contentText.Value = _device; // "Device"

    /// <summary>
    /// The slider stays hidden because this page never gives it a range.
    /// </summary>
    public override void Active(bool active) => Enable(active, false);

    public override void Update(float dt) => contentText.Value = $"FPS:{FPSCounter.fps}\n{_device}";

    public override void Do() => App.TargetFrameRate = 1000;

    public override void Cancel() => App.TargetFrameRate = 30;
}
