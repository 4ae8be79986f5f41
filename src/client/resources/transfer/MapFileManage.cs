using System.Globalization;
using System.Text;
using Common;

namespace Mirad;

/// <summary>Reads the content server's file lists.</summary>
public sealed class MapFileManage
{
    private const int NumberWidth = 10;
    private const int NumberCount = 8;

    private readonly List<MapFileData> _mapFileDataList = [];
    private string _saveDir = "";

    /// <summary>The target folder of the records that are read next.</summary>
    public void setSaveDir(string saveDir) => _saveDir = saveDir;

    /// <summary>The records of all files read, in their order.</summary>
    public List<MapFileData> GetMapFileDataList() => _mapFileDataList;

    /// <summary>
    /// Adds the records of a list on disk or in the package. False if it is missing, invalid or truncated; the complete records before are kept.
    /// A list is invalid if a path leaves the target folder or a name contains control characters such as a line break, which would split it in
    /// lists of names.
    /// </summary>
    public bool parseMapFile(string mapFile, string resUrl, string saveDir)
    {
        setSaveDir(saveDir);
        using var bytes = FileUtils.Exist(mapFile) ? FileUtils.OpenFileWithMemoryStream(mapFile) : null;
        if (bytes is null) return false;
        for (ReadOnlySpan<byte> rest = bytes.GetBuffer().AsSpan(0, (int)bytes.Length); rest.Length > 0;)
        {
            if (ReadRecord(ref rest) is not { } record || record.ReletePath.Any(char.IsControl)
                || !PathUtils.TryJoinBelow(_saveDir, record.ReletePath, out _))
                return false;
            record.ResUrl = resUrl;
            record.SaveDir = _saveDir;
            _mapFileDataList.Add(record);
        }
        return true;
    }

    private static MapFileData? ReadRecord(ref ReadOnlySpan<byte> rest)
    {
        if (rest.Length < NumberWidth * NumberCount) return null;
        var record = new MapFileData
        {
            Begin = parseInt(Field(ref rest)),
            End = parseInt(Field(ref rest)),
            DirLen = parseInt(Field(ref rest)),
            NameLen = parseInt(Field(ref rest)),
            Md5Len = parseInt(Field(ref rest)),
            FileSize = parseInt(Field(ref rest)),
            FinalFileSize = parseInt(Field(ref rest)),
            AssetCode = parseUInt(Field(ref rest)),
        };
        if (record.Begin < 0 || record.DirLen < 0 || record.NameLen < 0 || record.Md5Len < 0
            || (long)record.DirLen + record.NameLen + 2L * record.Md5Len > rest.Length)
            return null;
        record.Dir = read(ref rest, record.DirLen);
        record.Name = read(ref rest, record.NameLen);
        record.Md5 = read(ref rest, record.Md5Len);
        record.FinalMd5 = read(ref rest, record.Md5Len);
        record.ReletePath = record.Dir + record.Name;
        return record;
    }

    private static int parseInt(ReadOnlySpan<byte> intStr) => int.TryParse(intStr, CultureInfo.InvariantCulture, out var number) ? number : -1;

    private static uint parseUInt(ReadOnlySpan<byte> intStr) => uint.TryParse(intStr, CultureInfo.InvariantCulture, out var number) ? number : 0;

    private static ReadOnlySpan<byte> Field(scoped ref ReadOnlySpan<byte> rest)
    {
        var field = rest[..NumberWidth];
        rest = rest[NumberWidth..];
        return field;
    }

    private static string read(ref ReadOnlySpan<byte> rest, int readLen)
    {
        var text = Encoding.UTF8.GetString(rest[..readLen]);
        rest = rest[readLen..];
        return text;
    }
}
