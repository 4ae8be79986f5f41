using Mirad;

namespace Common;

/// <summary>Opens the game's data files, including those that are only in the package.</summary>
public static class FileUtilsExtend
{
    // Another thread may be writing the file at this moment.
    private const int DefaultTryIOCount = 3;
    private const int PauseMilliseconds = 5;

    /// <summary>True until the first run has copied every packaged resource into the data folder.</summary>
    public static bool WillCheckInPackage => !RepairAssetHelper.HasTransitionDone;

    public static bool FileExist(string path) => File.Exists(path) || (WillCheckInPackage && FileUtils.Exist(path));

    /// <summary>Opens a file at its start, or returns null. Packaged files are copied into memory.</summary>
    public static Stream? OpenFileStream(string path)
    {
        var stream = TryOpenFileStream(path, out var length, out var fromPackage);
        if (stream == null || !fromPackage) return stream;
        using (stream)
        {
            var copy = new MemoryStream((int)length);
            stream.CopyTo(copy);
            copy.Position = 0;
            return copy;
        }
    }

    /// <summary>Opens a file without copying it; packaged files can't seek.</summary>
    public static Stream? OpenFileStream(string path, out long length) => TryOpenFileStream(path, out length, out _);

    /// <summary>Opens a file by its path in the resources, such as "Text.bin" in "GenerateData/".</summary>
    public static Stream? OpenData(string name, string folder) => OpenFileStream(ResourcesUtils.GetAssetRealPath(folder + name));

    /// <summary>Retries for a moment if the file is missing or empty. Then returns an empty file as it is, and null for a missing one.</summary>
    public static Stream? TryOpenFileStream(string path, out long length, out bool fromPackage)
    {
        for (var left = DefaultTryIOCount; ; left--)
        {
            (length, fromPackage) = (0, false);
            // The opener reports a file that it cannot find, but a missing one is the caller's matter.
            var stream = FileUtils.Exist(path) ? FileUtils.OpenFileStream(path, out length, out fromPackage) : null;
            if (left == 0 || (stream != null && length > 0)) return stream;
            stream?.Dispose();
            Thread.Sleep(PauseMilliseconds);
        }
    }
}
