/*
 * Unpacks a zip entry by entry, so a failure midway leaves the files already written in the
 * folder.
 */
using System.IO.Compression;
using Common;

namespace Tamsik.Update.Trans;

public static class UnZipDirUtils
{
    /// <param name="OverWrite">If false, existing files are kept.</param>
    /// <exception cref="IOException">Thrown for every failure, including an entry whose path leaves the folder.</exception>
    public static void UnZipDir(string ZipFile, string TargetDirectory, bool OverWrite)
    {
        try
        {
            Directory.CreateDirectory(TargetDirectory);
            using var zip = System.IO.Compression.ZipFile.OpenRead(ZipFile);
            foreach (var entry in zip.Entries) Extract(entry, TargetDirectory, OverWrite);
        }
        catch (Exception e) when (e is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            throw new IOException("UnZipDir Error:" + e.Message, e);
        }
    }

    private static void Extract(ZipArchiveEntry entry, string folder, bool overwrites)
    {
        // UnZipDir rethrows this as an IOException, so one bad path ends the unpacking.
        if (!PathUtils.TryJoinBelow(folder, entry.FullName.TrimEnd('/'), out var target))
            throw new InvalidDataException($"{entry.FullName} is outside of the target folder.");
        // Folder entries end in a slash, so "a/b/" has an empty Name and "a/b.txt" has "b.txt".
        var isFolder = entry.Name.Length == 0;
        // ExtractToFile doesn't create folders, and a zip may list files without their folders.
        Directory.CreateDirectory(isFolder ? target : Path.GetDirectoryName(target)!);
        if (!isFolder && (overwrites || !File.Exists(target))) entry.ExtractToFile(target, true);
    }
}
