namespace Mirad;

/// <summary>A file of the content server: where its bytes lie in the server's pack, and where it belongs here.</summary>
public class MapFileData
{
    /// <summary>What the pack puts before each file's bytes, besides its names.</summary>
    private const int PackHeader = 128;

    public int Begin { get; set; }
    public int End { get; set; }
    public int DirLen { get; set; }
    public int NameLen { get; set; }
    public int Md5Len { get; set; }

    /// <summary>As it is downloaded.</summary>
    public int FileSize { get; set; }

    /// <summary>Once it is unpacked.</summary>
    public int FinalFileSize { get; set; }

    /// <summary>0 for a file that the catalogue does not list.</summary>
    public uint AssetCode { get; set; }

    public string Dir { get; set; } = "";
    public string Name { get; set; } = "";

    /// <summary>As it is downloaded.</summary>
    public string Md5 { get; set; } = "";

    /// <summary>Once it is unpacked.</summary>
    public string FinalMd5 { get; set; } = "";

    /// <summary>The pack's address.</summary>
    public string ResUrl { get; set; } = "";

    /// <summary>The folder that it is saved under.</summary>
    public string SaveDir { get; set; } = "";

    /// <summary>Below <see cref="SaveDir"/>.</summary>
    public string ReletePath { get; set; } = "";

    public string FullPath { get; set; } = "";

    /// <summary>Where its decompressed form waits to take the place of <see cref="FullPath"/>; empty without one.</summary>
    public string DecompressedPath { get; set; } = "";

    /// <summary>Hears of the end of each try to download it.</summary>
    public UpdateAction<string, bool, object>? DownloadCallBack { get; set; }

    /// <summary>The catalogue's entry that it belongs to, if any.</summary>
    public object? ArgObj { get; set; }

    public bool Downloaded { get; set; }
    public bool Downloading { get; set; }
    public DataLevel DataLevel { get; set; } = DataLevel.Low;

    /// <summary>One of <see cref="CodeDefine"/>.</summary>
    public int ErrorCode { get; set; }

    /// <summary>The first byte of the file itself in the pack.</summary>
    public long DataBegin => (long)Begin + PackHeader + DirLen + NameLen + Md5Len;

    /// <summary>The last byte of the file itself in the pack.</summary>
    public long DataEnd => (long)End - 1;

    /// <summary>Whether a file has exactly this content. That is so when the program ended right after the download.</summary>
    public bool IsWholeIn(string path) => new FileInfo(path) is { Exists: true } file && file.Length == FileSize && FileMD5.MD5(path) == Md5;
}
