using Common;
using ICSharpCode.SharpZipLib.Zip;

namespace Mirad;

/// <summary>Creates and extracts zip archives, optionally with a password.</summary>
public static class GZipUtils
{
    private const int PackingLevel = 6;

    /// <summary>Creates an archive with a single file.</summary>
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

    /// <summary>Extracts all entries. Those that would be written outside of the folder are skipped.</summary>
    public static void UnZipFileAll(string originPath, string unzipPath, string? password = null) =>
        Unpack(originPath, unzipPath, password, null);

    /// <summary>Extracts the first entry with this file name, in any folder.</summary>
    public static void UnZipFile(string originPath, string file, string unzipPath, string? password = null) =>
        Unpack(originPath, unzipPath, password, file);

    /// <summary>Copies the rest of a stream to a file and closes the file.</summary>
    public static void WriteFile(FileStream? fileStream, Stream? stream)
    {
        if (fileStream is null || stream is null) return;
        using (fileStream)
            stream.CopyTo(fileStream);
    }

    /// <summary>Reads up to <paramref name="length"/> bytes. The array has this length even if the stream is shorter.</summary>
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
            // Names of folders end with "/".
            FileUtils.CreateDirectory(path);
            if (entry.IsDirectory) continue;
            WriteFile(File.Create(path), archive);
            if (only is not null) return;
        }
    }

    private static string? NullIfEmpty(string? password) => string.IsNullOrEmpty(password) ? null : password;
}
