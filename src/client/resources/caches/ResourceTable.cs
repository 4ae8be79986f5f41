using Common;

namespace Mirad;

/// <summary>Reads a binary list that belongs to the game's resources.</summary>
internal static class ResourceTable
{
    /// <summary>If the file is missing or invalid, keeps what was read and passes its path to <paramref name="failed"/>.</summary>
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
