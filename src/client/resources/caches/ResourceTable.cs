using Common;

namespace Mirad;

/// <summary>Reads a binary list that belongs to the game's resources.</summary>
internal static class ResourceTable
{
    /// <summary>What was read of a file that is missing or broken stays, and <paramref name="failed"/> gets its path.</summary>
    public static void Read(string relativePath, Action<BinaryReader> read, Action<string, Exception> failed)
    {
        var path = ResourcesUtils.GetAssetRealPath(relativePath);
        try
        {
            using var stream = FileUtils.Exist(path) ? FileUtils.OpenFileWithMemoryStream(path) : null;
            read(new FastBinaryReader(stream ?? throw new FileNotFoundException($"There is no file {path}.")));
        }
        catch (Exception e) when (e is IOException or InvalidDataException)
        {
            failed(path, e);
        }
    }
}
