using System.Collections.Concurrent;
using Common;

namespace Mirad;

/// <summary>Copies the packaged files into a folder, on several threads. Files are named by their path below the package's assets.</summary>
public sealed class PackageTransfer
{
    private const string strAssetsRoot = "assets/";
    private const string Unfinished = ".new";
    private const int MaxTries = 3;

    private readonly ConcurrentQueue<StreamInfo> fileStreamInfoList = new();
    private readonly IEnumerable<string> _names;
    private readonly Func<string, Stream> _open;
    private readonly string _folder;
    private int m_readCount;
    private int m_writeCount;

    /// <summary>Copies from a zip file.</summary>
    public PackageTransfer(Package zipFile, string folder)
    {
        _names = zipFile.Names.Where(name => name.StartsWith(strAssetsRoot, StringComparison.Ordinal) && !name.EndsWith('/'))
            .Select(name => name[strAssetsRoot.Length..]);
        _open = name => zipFile.Open(strAssetsRoot + name, out _)!;
        _folder = folder;
    }

    /// <summary>Copies from a folder.</summary>
    public PackageTransfer(string assets, string folder)
    {
        _names = Directory.EnumerateFiles(assets, "*", SearchOption.AllDirectories)
            .Select(file => Path.GetRelativePath(assets, file).Replace('\\', '/'));
        _open = name => File.OpenRead($"{assets}/{name}");
        _folder = folder;
    }

    /// <summary>Selects the files to copy. When not set, all files are copied except those of the program itself.</summary>
    public Func<string, bool>? ShouldCopy { get; set; }

    /// <summary>Selects the bundles to decompress.</summary>
    public Func<string, bool>? IsDecompressed { get; set; }

    /// <summary>If true, existing files are kept.</summary>
    public bool KeepsExisting { get; set; }

    /// <summary>True if the disk has space for this many more bytes.</summary>
    public Func<long, bool>? HasSpaceFor { get; set; }

    /// <summary>Converts a finished copy into the target file.</summary>
    public Action<string, string> Install { get; set; } = (copy, target) => File.Move(copy, target, true);

    /// <summary>Called for each copied file with its name, full path and size, on the copying thread. An exception fails the file.</summary>
    public Action<string, string, long>? Copied { get; set; }

    public CancellationToken Abort { get; set; }

    /// <summary>The number of files in the package, selected or not.</summary>
    public int Total => Volatile.Read(ref m_readCount);

    /// <summary>The number of files that were copied, existed already or were skipped.</summary>
    public int Done => Volatile.Read(ref m_writeCount);

    /// <summary>From 0 to 1.</summary>
    public float Progress => Total == 0 ? 0f : (float)Done / Total;

    public static bool BelongsToProgram(string name) =>
        name.StartsWith("bin/", StringComparison.Ordinal) || name.StartsWith("Libs/", StringComparison.Ordinal)
        || name.EndsWith(".apk", StringComparison.Ordinal);

    /// <summary>True if there were files and every selected one was copied. Otherwise the next transfer continues.</summary>
    public bool Run(int threads)
    {
        TransitionAndroidAssets();
        Parallel.For(0, Math.Max(1, threads), _ => WorkWithAndroid());
        return Done == Total && Total > 0;
    }

    private void TransitionAndroidAssets()
    {
        string[] names = [.. _names];
        m_readCount = names.Length;
        foreach (var entry in names)
        {
            if (BelongsToProgram(entry) || ShouldCopy?.Invoke(entry) == false)
                m_writeCount++;
            else if (PathUtils.TryJoinBelow(_folder, entry, out var target))
                fileStreamInfoList.Enqueue(new(entry, target, IsDecompressed?.Invoke(entry) == true));
        }
    }

    private void WorkWithAndroid()
    {
        while (!Abort.IsCancellationRequested && fileStreamInfoList.TryDequeue(out var file))
        {
            try
            {
                if (KeepsExisting && (File.Exists(file.name) || File.Exists(PackedFile.NameOf(file.name))) || Copy(file))
                    Interlocked.Increment(ref m_writeCount);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidDataException)
            {
                // "Error while writing data"
                ULogFile.sharedInstance.LogErrorEx(LogFile.PatchsLog, "{0} 写入数据异常: {1} fileName {2}", Environment.CurrentManagedThreadId, e,
                    file.name);
                if (file.Tries < MaxTries) fileStreamInfoList.Enqueue(file with { Tries = file.Tries + 1 });
            }
        }
    }

    private bool Copy(StreamInfo file)
    {
        using var stream = _open(file.entry);
        var size = stream.Length;
        if (HasSpaceFor?.Invoke(size) == false) return false;
        // An update may have turned a file into a folder, or the other way round.
        if (!KeepsExisting) FileUtils.RemoveConflicts(_folder, file.name);
        FileUtils.CreateDirectory(file.name);
        // A file gets its final name only when it is complete, so a crash never leaves half a file under that name.
        using (var copy = new FileStream(file.name + Unfinished, FileMode.Create, FileAccess.Write, FileShare.None, 1))
            stream.CopyTo(copy);
        if (file.decompress)
            size = Decompress(file.name + Unfinished, file.name);
        else
            Install(file.name + Unfinished, file.name);
        PackedFile.UnzipFile(file.name);
        Copied?.Invoke(file.entry, file.name, size);
        return true;
    }

    private static long Decompress(string copy, string target)
    {
        var result = NativeMethodsManager.AB_Decompress(copy, target, out var size);
        File.Delete(copy);
        return result == 0 ? size : throw new InvalidDataException($"{target} cannot be decompressed.");
    }

    /// <param name="name">The full path of the target.</param>
    private readonly record struct StreamInfo(string entry, string name, bool decompress, int Tries = 1);
}
