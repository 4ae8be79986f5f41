namespace Mirad.Engine;

/// <summary>A lock between processes. The system releases it when its process ends, even after a crash.</summary>
public static class FileLock
{
    /// <summary>Creates the file if necessary. Null if another process holds it.</summary>
    public static FileStream? TryTake(string file)
    {
        var options = new FileStreamOptions { Mode = FileMode.OpenOrCreate, Access = FileAccess.ReadWrite, Share = FileShare.None };
        // Others could hold a file that they can read.
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        try
        {
            return new(file, options);
        }
        // Otherwise it can't be created, such as on a full disk.
        catch (IOException) when (File.Exists(file))
        {
            return null;
        }
    }
}
