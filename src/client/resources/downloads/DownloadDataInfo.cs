namespace Mirad;

/// <summary>A group of assets, and the player level from which they are needed.</summary>
public sealed record DownloadDataInfo(DownloadDataType type, int limitLevel, uint mainAssetFileCode, uint[] relateAssetFileCode)
{
    /// <summary>Reads the groups by their main asset. The first of two with the same asset is used.</summary>
    public static Dictionary<uint, DownloadDataInfo> ReadAll(BinaryReader reader)
    {
        var infos = new Dictionary<uint, DownloadDataInfo>();
        for (var count = Common.BinarySerializer.Read_Count(reader); count > 0; count--)
        {
            var info = new DownloadDataInfo((DownloadDataType)reader.ReadInt32(), reader.ReadInt32(), reader.ReadUInt32(), ReadCodes(reader));
            infos.TryAdd(info.mainAssetFileCode, info);
        }
        return infos;
    }

    /// <summary>True if the file belongs to this group. A group of type UI includes all files of the interface.</summary>
    public bool Covers(MapFileData file) => file.AssetCode == mainAssetFileCode || relateAssetFileCode.Contains(file.AssetCode)
        || type == DownloadDataType.UI && file.ReletePath.Contains("Resources/UI", StringComparison.Ordinal);

    // The count comes from a file, so no array of that size is allocated up front.
    private static uint[] ReadCodes(BinaryReader reader)
    {
        var codes = new List<uint>();
        for (var count = Common.BinarySerializer.Read_Count(reader); count > 0; count--) codes.Add(reader.ReadUInt32());
        return [.. codes];
    }
}

public enum DownloadDataType { Undefine = -1, Monster, LevelMap, Task, VFX, Model, UI, Sound }
