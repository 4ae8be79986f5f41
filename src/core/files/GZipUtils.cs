using Common;
using ICSharpCode.SharpZipLib.Zip;

namespace Mirad;

/// <summary>Packs a file into a zip archive and unpacks archives, with a password where one is given.</summary>
public static class GZipUtils
{
    private const int PackingLevel = 6;

    /// <summary>Makes an archive that holds this one file.</summary>
    public static bool ZipFile(string fileToZip, string zipedFile, string? password = null)
    {
        if (!File.Exists(fileToZip)) return false;
        try
        {
            using var source = File.OpenRead(fileToZip);
            using var archive = new ZipOutputStream(File.Create(zipedFile)) { Password = NullIfEmpty(password) };
            archive.SetLevel(PackingLevel);
            archive.PutNextEntry(new ZipEntry(Path.GetFileName(fileToZip)) { Size = source.Length });
            source.CopyTo(archive);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ZipException)
        {
            ULogFile.sharedInstance.LogExceptionEx(LogFile.Exception, e);
            return false;
        }
    }

    /// <summary>Unpacks everything. Entries that would leave the folder are skipped.</summary>
    public static void UnZipFileAll(string originPath, string unzipPath, string? password = null) =>
        Unpack(originPath, unzipPath, password, null);

    /// <summary>Unpacks the first entry with this file name, whatever its folder.</summary>
    public static void UnZipFile(string originPath, string file, string unzipPath, string? password = null) =>
        Unpack(originPath, unzipPath, password, file);

    /// <summary>Copies what is left of a stream into a file and closes the file.</summary>
    public static void WriteFile(FileStream? fileStream, Stream? stream)
    {
        if (fileStream is null || stream is null) return;
        using (fileStream)
            stream.CopyTo(fileStream);
    }

    /// <summary>Reads up to <paramref name="length"/> bytes. What the stream does not have stays 0.</summary>
    public static void GetFile(ref FileStreamInfo? info, Stream? stream, int length)
    {
        if (info is null) return;
        info.buffer = new byte[length];
        stream?.ReadAtLeast(info.buffer, length, false);
    }

    /// <inheritdoc cref="GetFile(ref FileStreamInfo, Stream, int)"/>
    public static void GetFile(ref FileStreamInfo? info, string fileName, Stream? stream, int length)
    {
        if (info is not null) (info.name, info.length) = (fileName, length);
        GetFile(ref info, stream, length);
    }

    private static void Unpack(string originPath, string unzipPath, string? password, string? only)
    {
        using var archive = new ZipInputStream(File.OpenRead(originPath)) { Password = NullIfEmpty(password) };
        while (archive.GetNextEntry() is { } entry)
        {
            if (only is not null && (entry.IsDirectory || Path.GetFileName(entry.Name) != only)) continue;
            if (!PathUtils.TryJoinBelow(unzipPath, entry.Name, out var path)) continue;
            // The name of a folder ends with a "/".
            FileUtils.CreateDirectory(path);
            if (entry.IsDirectory) continue;
            WriteFile(File.Create(path), archive);
            if (only is not null) return;
        }
    }

    private static string? NullIfEmpty(string? password) => string.IsNullOrEmpty(password) ? null : password;
}
