namespace Tamsik.UpdateForm.Hardware;

public sealed class AndroidMemoryInfo : IMemoryInfo
{
    public const string CN_PLUGIN_MEMORY_CLASS_NAME = "com.velqor.plugin.utils.MemoryUtils";

    private readonly IAndroidPlayer _player = AndroidPlayer.ShareInstance;

    public double GetFreeMemory() => InMegabytes("getSystemFreeMemory");
    public double GetAppUsedMemory() => InMegabytes("getUsedMemoryBySelf");

    // The host returns kilobytes.
    private double InMegabytes(string method) => _player.CallFuncStatic<int>(CN_PLUGIN_MEMORY_CLASS_NAME, method, _player.GetActivity()) / 1024.0;
}
