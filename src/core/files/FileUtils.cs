using System.Text;
using Mirad;
using Mirad.Engine;

namespace Common;

/// <summary>Access to files on disk, and to packaged assets that only exist in the package.</summary>
public static partial class FileUtils
{
    private const int MaxReadTries = 3;

    private static readonly Lock s_package = new();
    private static string? m_jarFilePath;
    private static Package? m_AssetsJarFile;

    /// <summary>The package to read from; null for the game's own.</summary>
    public static string? JarFilePath { set => m_jarFilePath = value; }

    /// <summary>Closes the package; the next read opens it again.</summary>
    public static void ReleaseJarFile()
    {
        lock (s_package)
        {
            m_AssetsJarFile?.Dispose();
            m_AssetsJarFile = null;
        }
    }

    public static Stream? OpenFileStream(string fullPath) => OpenFileStream(fullPath, out _, out _);

    /// <summary>Null if the file doesn't exist or can't be opened.</summary>
    public static Stream? OpenFileStream(string fullPath, out long streamLength, out bool useJarFile)
    {
        streamLength = 0;
        useJarFile = false;
        try
        {
            if (!File.Exists(fullPath) && EntryOf(fullPath) is { } entry)
            {
                var packed = OpenEntry(entry, out streamLength);
                useJarFile = packed is not null;
                return packed;
            }
            var stream = new FileStream(fullPath, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
            streamLength = stream.Length;
            return stream;
        }
        catch (Exception e) when (IsFileFailure(e))
        {
            Log.Exception(e);
            return null;
        }
    }

    /// <summary>Reads the file into memory; null if it can't be opened.</summary>
    public static MemoryStream? OpenFileWithMemoryStream(string fullPath)
    {
        using var stream = OpenFileStream(fullPath, out var length, out _);
        if (stream is null) return null;
        var copy = new MemoryStream(checked((int)length));
        stream.CopyTo(copy);
        copy.Position = 0;
        return copy;
    }

    /// <summary>True if the file is on disk or in the package.</summary>
    public static bool Exist(string finalFullPath)
    {
        if (File.Exists(finalFullPath)) return true;
        try
        {
            return EntryOf(finalFullPath) is { } entry && CurrentPackage()?.Contains(entry) == true;
        }
        catch (Exception e) when (IsFileFailure(e))
        {
            Log.Exception(e);
            return false;
        }
    }

    /// <summary>Reads a whole stream and closes it. When out of memory, it collects garbage and retries.</summary>
    public static void ReadToBytes(ref Stream? stream, out byte[]? buffer, long length)
    {
        buffer = null;
        if (stream is null) return;
        using var source = stream;
        stream = null;
        for (var left = MaxReadTries - 1; left >= 0; left--)
        {
            try
            {
                buffer = new byte[checked((int)length)];
                source.ReadExactly(buffer);
                return;
            }
            catch (OutOfMemoryException e)
            {
                buffer = null;
                GC.Collect();
                Log.Exception(e);
                Log.Error($"加载数据内存溢出: 重试 {left}"); // "Out of memory while loading data: tries left".
            }
            catch (Exception e) when (IsFileFailure(e) || e is OverflowException)
            {
                // The bytes read so far are lost, so a second try would only return the rest of the file.
                buffer = null;
                Log.Exception(e);
                return;
            }
        }
    }

    /// <summary>The content of a file; null if it is missing, empty or unreadable.</summary>
    public static byte[]? OpenFile(string filePath, out long length)
    {
        var stream = OpenFileStream(filePath, out length, out _);
        if (length <= 0)
        {
            stream?.Dispose();
            return null;
        }
        ReadToBytes(ref stream, out var bytes, length);
        return bytes;
    }

    /// <summary>Creates the folders of a path. The part after the last "/" is a file name.</summary>
    public static bool CreateDirectory(string dirName)
    {
        var end = dirName.LastIndexOf('/');
        if (end > 0) Directory.CreateDirectory(dirName[..end]);
        return true;
    }

    /// <summary>Deletes whatever prevents a file from being created: a folder at its path, or files at the paths of its folders.</summary>
    /// <param name="root">Nothing above this folder is changed.</param>
    public static void RemoveConflicts(string root, string file)
    {
        if (Directory.Exists(file)) Directory.Delete(file, true);
        for (var folder = Path.GetDirectoryName(file); folder?.Length > root.Length
            && !Directory.Exists(folder); folder = Path.GetDirectoryName(folder))
            if (File.Exists(folder)) File.Delete(folder);
    }

    /// <summary>Creates the folders of a path, including the last part unless it contains a ".".</summary>
    public static bool CreateFolder(string path)
    {
        try
        {
            var end = path.LastIndexOfAny(['/', '\\']);
            if (end > 0) Directory.CreateDirectory(path[..end].Replace('\\', '/'));
            if (!path[(end + 1)..].Contains('.')) Directory.CreateDirectory(path);
        }
        catch (Exception e) when (IsFileFailure(e))
        {
            ULogFile.sharedInstance.LogExceptionEx(LogFile.Exception, e);
        }
        return Directory.Exists(path);
    }

    public static bool SaveStringFile(string file, string cont) => SaveByteFile(file, Encoding.UTF8.GetBytes(cont));

    /// <summary>Writes a file; an existing one is replaced only after all bytes are written. False on failure, which is logged.</summary>
    public static bool SaveByteFile(string file, byte[] byteFile)
    {
        var end = file.LastIndexOf('/');
        if (end < 0) throw new ArgumentException($"\"{file}\" has no folder.", nameof(file));
        var unfinished = file + ".new";
        try
        {
            Directory.CreateDirectory(file[..(end + 1)]);
            File.WriteAllBytes(unfinished, byteFile);
            File.Move(unfinished, file, true);
            return true;
        }
        catch (Exception e) when (IsFileFailure(e))
        {
            ULogFile.sharedInstance.LogExceptionEx(LogFile.Exception, e);
            // Part of a file would take the last space of a full disk.
            TryDeleteFile(unfinished);
            return false;
        }
    }

    private static void TryDeleteFile(string file)
    {
        try
        {
            File.Delete(file);
        }
        catch (Exception e) when (IsFileFailure(e))
        {
            // What can't be deleted stays.
        }
    }

    public static bool rname(string from, string to)
    {
        try
        {
            if (!File.Exists(from)) return false;
            File.Move(from, to, true);
            return true;
        }
        catch (Exception e) when (IsFileFailure(e))
        {
            Log.Exception(e);
            return false;
        }
    }

    /// <summary>A path in the data folder.</summary>
    public static string GetWritePath(string path) => $"{PathUtils.STREAMINGASSETS_PATH}/{path}".Replace("//", "/");

    private static string? EntryOf(string fullPath) =>
        PathUtils.ASSETSBUNDLE_PATH is { Length: > 0 } assets && fullPath.StartsWith(assets, StringComparison.Ordinal)
            ? "assets" + fullPath[assets.Length..]
            : null;

    private static Stream? OpenEntry(string entry, out long length)
    {
        // Locked, so that the package isn't closed between finding and opening the entry.
        lock (s_package)
        {
            length = 0;
            return CurrentPackage()?.Open(entry, out length);
        }
    }

    private static Package? CurrentPackage()
    {
        lock (s_package)
        {
            var path = m_jarFilePath ?? PathUtils.DATA_PATH;
            if (m_AssetsJarFile?.FilePath != path) ReleaseJarFile();
            return m_AssetsJarFile ??= File.Exists(path) ? new Package(path) : null;
        }
    }

    private static bool IsFileFailure(Exception e) =>
        e is IOException or UnauthorizedAccessException or InvalidDataException or ArgumentException or NotSupportedException;
}
