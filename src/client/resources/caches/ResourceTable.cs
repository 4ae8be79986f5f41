using Common;

namespace Mirad;

/// <summary>Reads a binary list that belongs to the game's resources.</summary>
internal static class ResourceTable
{
    /// <summary>False when the file is missing or broken, which is logged, with the offer to repair it. What was read stays.</summary>
    public static bool Read(string relativePath, Action<BinaryReader> read)
    {
        var path = ResourcesUtils.GetAssetRealPath(relativePath);
        try
        {
            using var stream = FileUtils.Exist(path) ? FileUtils.OpenFileWithMemoryStream(path) : null;
            if (stream is null)
                throw new FileNotFoundException($"There is no file {path}.");
            read(new FastBinaryReader(stream));
            return true;
        }
        catch (Exception e) when (e is IOException or InvalidDataException)
        {
            ULogFile.sharedInstance.LogErrorEx(LogFile.AssetsLog, "OpenFileStream Exception, file: {0}, StackTrace:{1}", path, e);
            RepairAssetHelper.ShowFixAssetsMessage(true);
            return false;
        }
    }
}
