using System.Buffers.Text;
using System.Text;
using Common;

namespace Mirad;

/// <summary>Reads the lists of the content server's files.</summary>
public sealed class MapFileManage
{
    private const int NumberWidth = 10;
    private const int NumberCount = 8;

    private readonly List<MapFileData> _mapFileDataList = [];

    /// <summary>The records of all files read, in their order.</summary>
    public List<MapFileData> GetMapFileDataList() => _mapFileDataList;

    /// <summary>
    /// Adds the records of a file on disk or in the package. False when it is missing, broken or cut off; the whole records before that are kept.
    /// A record that would be saved outside of the folder breaks the file.
    /// </summary>
    public bool parseMapFile(string mapFile, string resUrl, string saveDir)
    {
        using var bytes = FileUtils.Exist(mapFile) ? FileUtils.OpenFileWithMemoryStream(mapFile) : null;
        if (bytes is null)
            return false;
        for (ReadOnlySpan<byte> rest = bytes.GetBuffer().AsSpan(0, (int)bytes.Length); rest.Length > 0;)
        {
            if (ReadRecord(ref rest) is not { } record || !PathUtils.TryJoinBelow(saveDir, record.ReletePath, out _))
                return false;
            record.ResUrl = resUrl;
            record.SaveDir = saveDir;
            _mapFileDataList.Add(record);
        }
        return true;
    }

    private static MapFileData? ReadRecord(ref ReadOnlySpan<byte> rest)
    {
        if (rest.Length < NumberWidth * NumberCount)
            return null;
        var record = new MapFileData
        {
            Begin = (int)Number(ref rest),
            End = (int)Number(ref rest),
            DirLen = (int)Number(ref rest),
            NameLen = (int)Number(ref rest),
            Md5Len = (int)Number(ref rest),
            FileSize = (int)Number(ref rest),
            FinalFileSize = (int)Number(ref rest),
            AssetCode = (uint)Math.Max(0, Number(ref rest)),
        };
        if (record.Begin < 0 || record.DirLen < 0 || record.NameLen < 0 || record.Md5Len < 0
            || (long)record.DirLen + record.NameLen + 2L * record.Md5Len > rest.Length)
            return null;
        record.Dir = Text(ref rest, record.DirLen);
        record.Name = Text(ref rest, record.NameLen);
        record.Md5 = Text(ref rest, record.Md5Len);
        record.FinalMd5 = Text(ref rest, record.Md5Len);
        record.ReletePath = record.Dir + record.Name;
        return record;
    }

    // -1 for what is no number.
    private static long Number(ref ReadOnlySpan<byte> rest)
    {
        var field = rest[..NumberWidth].Trim((byte)' ');
        rest = rest[NumberWidth..];
        return Utf8Parser.TryParse(field, out long number, out var used) && used == field.Length ? number : -1;
    }

    private static string Text(ref ReadOnlySpan<byte> rest, int length)
    {
        var text = Encoding.UTF8.GetString(rest[..length]);
        rest = rest[length..];
        return text;
    }
}
