using Common;

namespace Mirad;

/// <summary>Files that are packed one by one: "a.c" holds the file "a.bin".</summary>
public static class PackedFile
{
    private const string PackedExtension = ".c";
    private const string Unfinished = ".bin.temp";

    /// <summary>The name that a file has once it is unpacked.</summary>
    public static string NameOf(string path) => path.EndsWith(PackedExtension, StringComparison.Ordinal) ? path[..^PackedExtension.Length] + ".bin" : path;

    /// <summary>Unpacks such a file beside itself and removes it. Other files stay as they are.</summary>
    public static void Unpack(string path)
    {
        if (!path.EndsWith(PackedExtension, StringComparison.Ordinal) || !File.Exists(path))
            return;
        GZipUtils.UnZipFileAll(path, Path.GetDirectoryName(path)!);
        var unfinished = path[..^PackedExtension.Length] + Unfinished;
        if (File.Exists(unfinished))
            File.Move(unfinished, NameOf(path), true);
        File.Delete(path);
    }
}
