namespace Mirad;

/// <summary>A file of the content server: its range in the server's pack, and its local path.</summary>
public class MapFileData
{
    /// <summary>The size of the pack's header of each file, without its names.</summary>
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

    /// <summary>The folder that it is saved in.</summary>
    public string SaveDir { get; set; } = "";

    /// <summary>The path below <see cref="SaveDir"/>.</summary>
    public string ReletePath { get; set; } = "";

    public string FullPath { get; set; } = "";

    /// <summary>The path of the decompressed file until it replaces <see cref="FullPath"/>; empty if there is none.</summary>
    public string DecompressedPath { get; set; } = "";

    /// <summary>Called at the end of each download attempt.</summary>
    public UpdateAction<string, bool, object>? DownloadCallBack { get; set; }

    /// <summary>The catalogue's entry of the file, if any.</summary>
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

    /// <summary>True if a file has exactly this content, which happens if the program ended right after the download.</summary>
    public bool IsCompleteAt(string path) => new FileInfo(path) is { Exists: true } file && file.Length == FileSize && FileMD5.MD5(path) == Md5;
}
