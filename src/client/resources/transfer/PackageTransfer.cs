using Common;

namespace Mirad;

/// <summary>Copies the files of a package into a folder, on several threads.</summary>
public sealed class PackageTransfer(Package package, string folder)
{
    private const string Root = "assets/";
    private const string Unfinished = ".new";
    private const int MostTries = 3;

    private int _done;
    private int _failed;

    /// <summary>Which of the packaged files are wanted, by their path below the package's assets. All of them when not set.</summary>
    public Func<string, bool>? IsWanted { get; init; }

    /// <summary>Whether files that lie in the folder already are left alone.</summary>
    public bool KeepsExisting { get; init; }

    /// <summary>Whether there is room for so many bytes more.</summary>
    public Func<long, bool>? HasRoomFor { get; init; }

    /// <summary>Hears of each file in its place, with its path below the assets and its size. On the thread that copied it.</summary>
    public Action<string, string, long>? Copied { get; init; }

    public CancellationToken Abort { get; init; }

    public int Total { get; private set; }

    public int Done => Volatile.Read(ref _done);

    /// <summary>From 0 to 1.</summary>
    public float Progress => Total == 0 ? 0f : (float)Done / Total;

    /// <summary>True when every wanted file is in its place. Otherwise the next transfer goes on.</summary>
    public bool Run(int threads)
    {
        var names = package.Names.Where(IsPart).ToArray();
        Total = names.Length;
        Parallel.ForEach(names, new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, threads) }, (name, loop) =>
        {
            if (Abort.IsCancellationRequested)
                loop.Stop();
            else if (Copy(name))
                Interlocked.Increment(ref _done);
            else
                Interlocked.Increment(ref _failed);
        });
        return _failed == 0 && Done == Total;
    }

    private bool IsPart(string name) => name.StartsWith(Root, StringComparison.Ordinal) && !name.EndsWith('/')
        && !name.StartsWith("assets/bin/", StringComparison.Ordinal) && !name.StartsWith("assets/Libs/", StringComparison.Ordinal)
        && !name.EndsWith(".apk", StringComparison.Ordinal) && IsWanted?.Invoke(name[Root.Length..]) != false;

    private bool Copy(string name)
    {
        var relative = name[Root.Length..];
        if (!PathUtils.TryJoinBelow(folder, relative, out var target))
            return false;
        if (KeepsExisting && (File.Exists(target) || File.Exists(PackedFile.NameOf(target))))
            return true;
        for (var tries = 1; ; tries++)
        {
            try
            {
                using (var source = package.Open(name, out var size)!)
                {
                    if (HasRoomFor?.Invoke(size) == false)
                        return false;
                    FileUtils.CreateDirectory(target);
                    // A file under its own name is always whole, whenever the program ends.
                    using (var copy = new FileStream(target + Unfinished, FileMode.Create, FileAccess.Write, FileShare.None, 1))
                        source.CopyTo(copy);
                    File.Move(target + Unfinished, target, true);
                    PackedFile.Unpack(target);
                    Copied?.Invoke(relative, target, size);
                }
                return true;
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidDataException)
            {
                ULogFile.sharedInstance.LogErrorEx(LogFile.PatchsLog, "{0}, try {1}: {2}", name, tries, e);
                if (tries == MostTries)
                    return false;
            }
        }
    }
}
