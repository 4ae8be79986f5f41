using Common;

namespace Mirad;

/// <summary>Reads the description files of a package.</summary>
public static class PackageContents
{
    public const string SizesFile = "File.bin";
    public const string RecordsFile = "PrefabsInfo/ResourceTransitionRecords.bin";

    /// <summary>Unpacking needs 10% more space than the files themselves.</summary>
    public const double UnpackingFactor = 1.1;

    /// <summary>The size in bytes of the whole game, and of the files that its start needs. Both 0 if the package doesn't state them.</summary>
    public static (long Total, long Minimum) ReadSizes(string path) =>
        FileUtils.Exist(path) && FileUtils.OpenFile(path, out _) is { Length: >= 4 * sizeof(long) } sizes
            ? (BitConverter.ToInt64(sizes, sizeof(long)), BitConverter.ToInt64(sizes, 3 * sizeof(long)))
            : default;

    /// <summary>The bundles in the package, and whether to decompress each. An invalid list is logged and returned up to the error.</summary>
    public static Dictionary<string, bool> ReadRecords(string path)
    {
        var records = new Dictionary<string, bool>(StringComparer.Ordinal);
        using var stream = FileUtils.Exist(path) ? FileUtils.OpenFileWithMemoryStream(path) : null;
        if (stream is null) return records;
        try
        {
            var reader = new BinaryReader(stream);
            for (var count = BinarySerializer.Read_Count(reader); count > 0; count--)
                records[BinarySerializer.Read_String(reader)] = reader.ReadBoolean();
        }
        catch (Exception e) when (e is IOException or InvalidDataException)
        {
            Log.Error($"{path}: {e.Message}");
        }
        return records;
    }
}
