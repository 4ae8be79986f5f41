using System.IO.Compression;

namespace Mirad;

/// <summary>Files that are zipped individually: the zip file "a.c" contains "a.bin", under the name "a.bin.temp".</summary>
public static class PackedFile
{
    public const long MaxContentSize = 1 << 30;

    private const string PackedExtension = ".c";
    private const string Unfinished = ".temp";

    // The game's own code, among the libraries.
    private const string MetadataName = "game-metadata", LibraryName = "libgame";

    /// <summary>The name of the unpacked file.</summary>
    public static string NameOf(string path)
    {
        if (!IsPacked(path)) return path;
        var bare = path[..^PackedExtension.Length];
        if (!path.Contains("/Libs/", StringComparison.Ordinal)) return bare + ".bin";
        var name = Path.GetFileName(bare);
        return name.Contains(MetadataName) ? bare + ".dat" : name.Contains(LibraryName) ? bare + ".so" : bare;
    }

    /// <summary>True for files, packed or not, that the game's code needs on every processor architecture.</summary>
    public static bool IsMetadata(string path) => Path.GetFileName(path).Contains(MetadataName);

    /// <summary>
    /// Unpacks such a file, by default into its own folder, deletes it and returns the new name. Other entries of the zip file are ignored.
    /// Returns an empty name and keeps the file if it is no packed file, lacks the entry or is too large.
    /// </summary>
    /// <exception cref="InvalidDataException"/>
    public static string UnzipFile(string infile, string? outfilePath = null, long maxBytes = MaxContentSize)
    {
        if (!IsPacked(infile) || !File.Exists(infile)) return "";
        var unpacked = outfilePath is null ? NameOf(infile) : $"{outfilePath}/{Path.GetFileName(NameOf(infile))}";
        using (var zip = ZipFile.OpenRead(infile))
        {
            if (zip.GetEntry(Path.GetFileName(unpacked) + Unfinished) is not { } content)
            {
                Log.Warning("解压文件未找到path = " + unpacked + Unfinished); // "Unpacked file not found"
                return "";
            }
            if (content.Length > maxBytes)
            {
                Log.Warning($"{infile} unpacks to {content.Length} bytes; the limit is {maxBytes}.");
                return "";
            }
            content.ExtractToFile(unpacked + Unfinished, true);
        }
        File.Move(unpacked + Unfinished, unpacked, true);
        File.Delete(infile);
        return unpacked;
    }

    private static bool IsPacked(string path) => path.EndsWith(PackedExtension, StringComparison.Ordinal);
}
