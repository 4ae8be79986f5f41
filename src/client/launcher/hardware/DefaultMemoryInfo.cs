namespace Tamsik.UpdateForm.Hardware;

public sealed class DefaultMemoryInfo : IMemoryInfo
{
    public double GetFreeMemory() => double.MaxValue;
    public double GetAppUsedMemory() => Device.UsedMemory;
}
