using Common;

namespace Mirad;

/// <summary>Copies the files that came with the game into a folder, on several threads. They are named by their path below the package's assets.</summary>
public sealed class PackageTransfer
{
    private const string Root = "assets/";
    private const string Unfinished = ".new";
    private const int MostTries = 3;

    private readonly IEnumerable<string> _names;
    private readonly Func<string, Stream> _open;
    private readonly string _folder;
    private int _done;

    /// <summary>Out of a zip file.</summary>
    public PackageTransfer(Package package, string folder)
    {
        _names = package.Names.Where(name => name.StartsWith(Root, StringComparison.Ordinal) && !name.EndsWith('/')).Select(name => name[Root.Length..]);
        _open = name => package.Open(Root + name, out _)!;
        _folder = folder;
    }

    /// <summary>Out of a plain folder.</summary>
    public PackageTransfer(string assets, string folder)
    {
        _names = Directory.EnumerateFiles(assets, "*", SearchOption.AllDirectories).Select(file => Path.GetRelativePath(assets, file).Replace('\\', '/'));
        _open = name => File.OpenRead($"{assets}/{name}");
        _folder = folder;
    }

    /// <summary>All files are when it is not set.</summary>
    public Func<string, bool>? IsWanted { get; set; }

    /// <summary>Which bundles are to lie in the folder decompressed.</summary>
    public Func<string, bool>? IsDecompressed { get; set; }

    /// <summary>Whether files that lie in the folder already are left alone.</summary>
    public bool KeepsExisting { get; set; }

    /// <summary>Whether there is room for so many bytes more.</summary>
    public Func<long, bool>? HasRoomFor { get; set; }

    /// <summary>Hears of each file in its place, with its name, its full path and its size. On the thread that copied it; a failure of it is the file's.</summary>
    public Action<string, string, long>? Copied { get; set; }

    public CancellationToken Abort { get; set; }

    public int Total { get; private set; }

    public int Done => Volatile.Read(ref _done);

    /// <summary>From 0 to 1.</summary>
    public float Progress => Total == 0 ? 0f : (float)Done / Total;

    /// <summary>True when every wanted file is in its place. Otherwise the next transfer goes on.</summary>
    public bool Run(int threads)
    {
        var names = _names.Where(name => !BelongsToProgram(name) && IsWanted?.Invoke(name) != false).ToArray();
        Total = names.Length;
        Parallel.ForEach(names, new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, threads) }, (name, loop) =>
        {
            if (Abort.IsCancellationRequested)
                loop.Stop();
            else if (Transfer(name))
                Interlocked.Increment(ref _done);
        });
        return Done == Total;
    }

    private static bool BelongsToProgram(string name) =>
        name.StartsWith("bin/", StringComparison.Ordinal) || name.StartsWith("Libs/", StringComparison.Ordinal) || name.EndsWith(".apk", StringComparison.Ordinal);

    private bool Transfer(string name)
    {
        if (!PathUtils.TryJoinBelow(_folder, name, out var target))
            return false;
        if (KeepsExisting && (File.Exists(target) || File.Exists(PackedFile.NameOf(target))))
            return true;
        for (var tries = 1; tries <= MostTries; tries++)
        {
            try
            {
                return Copy(name, target);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidDataException)
            {
                ULogFile.sharedInstance.LogErrorEx(LogFile.PatchsLog, "{0}, try {1}: {2}", name, tries, e);
            }
        }
        return false;
    }

    private bool Copy(string name, string target)
    {
        using var source = _open(name);
        var size = source.Length;
        if (HasRoomFor?.Invoke(size) == false)
            return false;
        FileUtils.CreateDirectory(target);
        // A file under its own name is always whole, whenever the program ends.
        using (var copy = new FileStream(target + Unfinished, FileMode.Create, FileAccess.Write, FileShare.None, 1))
            source.CopyTo(copy);
        if (IsDecompressed?.Invoke(name) == true)
            size = Decompress(target + Unfinished, target);
        else
            File.Move(target + Unfinished, target, true);
        PackedFile.Unpack(target);
        Copied?.Invoke(name, target, size);
        return true;
    }

    private static long Decompress(string copy, string target)
    {
        var result = NativeMethodsManager.AB_Decompress(copy, target, out var size);
        File.Delete(copy);
        return result == 0 ? size : throw new InvalidDataException($"{target} cannot be decompressed.");
    }
}
