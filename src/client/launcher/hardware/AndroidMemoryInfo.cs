using Mirad;

namespace Tamsik.UpdateForm.Hardware;

public sealed class AndroidMemoryInfo : IMemoryInfo
{
    public double GetFreeMemory() => InMegabytes("getSystemFreeMemory");
    public double GetAppUsedMemory() => InMegabytes("getUsedMemoryBySelf");

    // This class of the host counts in kilobytes.
    private static double InMegabytes(string method) => HardwareManager.Ask(Host.MemoryUtils, method, 0) / 1024.0;
}
