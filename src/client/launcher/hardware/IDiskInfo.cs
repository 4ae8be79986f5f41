namespace Tamsik.UpdateForm.Hardware;

/// <summary>Empty: free disk space comes from the host, through <see cref="Center.LauncherUpdate.GetDiskSpace"/>.</summary>
public interface IDiskInfo
{
    double GetFreeDiskspace() => 0;
}
