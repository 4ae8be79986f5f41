namespace Tamsik.UpdateForm.Hardware;

/// <summary>No device answers here: the update asks the host for its room, through <see cref="Center.LauncherUpdate.GetDiskSpace"/>.</summary>
public interface IDiskInfo
{
    double GetFreeDiskspace() => 0;
}
