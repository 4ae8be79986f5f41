namespace Tamsik.UpdateForm.Hardware;

/// <summary>In megabytes.</summary>
public interface IMemoryInfo
{
    double GetFreeMemory();
    double GetAppUsedMemory();
    double GetSumMemory() => Device.Memory;
}
