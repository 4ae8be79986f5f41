using System.Collections.Concurrent;
using System.Globalization;
using System.Text.RegularExpressions;
using Mirad.Engine;

namespace Mirad;

/// <summary>
/// The log of this run: a folder with a text file per group, and one more for the earlier part of a long one. Thread-safe;
/// callers only queue their text, and a writer thread does the rest.
/// </summary>
public sealed partial class LogFile : IDisposable
{
    public const string AssetsLog = "AssetsLog";
    public const string LaunchLog = "LaunchLog";
    public const string PatchsLog = "PatchsLog";
    public const string RunningLog = "RunningLog";
    public const string ErrorLog = "ErrorLog";
    public const string NetLog = "NetLog";
    public const string MemoryLog = "MemoryLog";
    public const string DefaultLog = "default";
    public const string UnHandleException = "UnHandleException";
    public const string Exception = "Exception";
    public const string LogFolderNamePattern = @"^\d{4}-\d{2}-\d{2} \d{2}-\d\d-\d\d \(\d{4}\)$";
    public const int HowLongForStoreLogInHours = 168;

    // A character may take four bytes, and most file systems limit names to 255.
    private const int MaxNameLength = 50;

    private const string TimeFormat = "yyyy-MM-dd HH-mm-ss (ffff)";

    private readonly ConcurrentDictionary<string, Group> m_content = new(StringComparer.Ordinal);
    private readonly AutoResetEvent m_event = new(false);
    private readonly Lock m_content_locker = new();
    // Some file systems ignore case.
    private readonly HashSet<string> _taken = new(StringComparer.OrdinalIgnoreCase);
    private readonly string _root;
    private Thread? m_workThread;
    private string m_outDir = "";
    private string m_logFileNameSuffix = "";
    private int _woken;
    private readonly bool m_stackTraceEnable = true;
    private bool m_disposed;
    private volatile bool m_willExit;
    private volatile bool m_paused;
    private volatile bool m_enable = true;
    private volatile bool m_enableKivoLog;

    /// <summary>Raised for every error and exception, even while the log is off, immediately and on the thread that logs.</summary>
    public static event Action<string>? ErrorAnyThread;

    public LogFile() : this(ROOT) { }

    /// <summary>A log whose run folders are in <paramref name="root"/>.</summary>
    public LogFile(string root) => _root = root;

    /// <summary>The folder with one subfolder per run.</summary>
    public static string ROOT => AppPaths.PersistentData + "/Log";

    /// <summary>Switching it on starts the writer; it stays off if that fails. Switching it off only ignores further calls.</summary>
    public bool Enable
    {
        set
        {
            if (value) StartKivoLogFile();
            m_enable = value && m_workThread is not null;
        }
    }

    /// <summary>When on, every entry also goes to the engine's log.</summary>
    public bool EnableKivoLog { set => m_enableKivoLog = value; }

    /// <summary>The suffix for the file names of groups created from now on.</summary>
    public string? LogFileNameSuffix { set => m_logFileNameSuffix = value ?? ""; }

    /// <summary>The folder of this run; empty before the first start.</summary>
    public string RunFolder => m_outDir;

    public bool disposed => m_disposed;

    /// <summary>While paused, entries are queued but not written.</summary>
    public void Pause(bool paused) => m_paused = paused;

    /// <summary>Creates the run folder, starts the writer if necessary and deletes the folders of old runs.</summary>
    public void StartKivoLogFile()
    {
        lock (m_content_locker)
        {
            if (m_workThread is not null) return;
            m_enable = false;
            try
            {
                m_outDir = GetLogOutDir();
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                return;
            }
            m_willExit = false;
            m_enable = true;
            m_workThread = new Thread(TaskFun) { IsBackground = true, Name = "Log writer" };
            m_workThread.Start();
            Wake();
        }
        ClearOldLogs();
    }

    /// <summary>Writes the queue, stops the writer and closes all files. A later start creates a new run folder.</summary>
    public void Exit()
    {
        lock (m_content_locker)
        {
            m_willExit = true;
            m_paused = false;
            m_event.Set();
            var isWritten = m_workThread?.Join(1000) ?? true;
            m_workThread = null;
            foreach (var name in m_content.Keys)
            {
                if (!m_content.TryRemove(name, out var group)) continue;
                // A busy machine may not have let the writer run yet.
                if (!isWritten) group.ToFile();
                group.Dispose();
            }
        }
    }

    /// <summary>Closes the files, so that others can read them completely. The next entries open them again.</summary>
    public void CloseStreams()
    {
        foreach (var group in m_content.Values) group.CloseStream();
    }

    public void Dispose()
    {
        if (m_disposed) return;
        m_disposed = true;
        Exit();
    }

    /// <summary>The total size in bytes and the number of all log files of all runs.</summary>
    public long GetLogFileSizeInTotal(out int fileNum)
    {
        var files = Directory.Exists(_root) ? Directory.GetFiles(_root, "*", SearchOption.AllDirectories) : [];
        fileNum = files.Length;
        return files.Sum(LengthOf);

        static long LengthOf(string path)
        {
            try
            {
                return new FileInfo(path).Length;
            }
            catch (IOException)
            {
                return 0;
            }
        }
    }

    /// <summary>Creates a new run folder and returns its path.</summary>
    public string GetLogOutDir()
    {
        var path = $"{_root}/{GetFormatedTimeText()}";
        Directory.CreateDirectory(path);
        return path;
    }

    public static string GetFormatedTimeText() => TimeText(DateTime.Now);

    /// <summary>The path of a group's file. Groups whose names only differ in invalid characters have the same one here.</summary>
    public string GetLogFileName(string? group, string? suffix)
    {
        var name = string.IsNullOrEmpty(group) ? DefaultLog : ForbiddenInNames.Replace(group, "_");
        return $"{m_outDir}/{name[..Math.Min(name.Length, MaxNameLength)]}{suffix}.txt";
    }

    /// <summary>The same for a group that writes; always a file of its own.</summary>
    private string TakeFileName(string group, string suffix)
    {
        lock (_taken)
        {
            var path = GetLogFileName(group, suffix);
            for (var i = 2; !_taken.Add(path); i++) path = GetLogFileName(group, $" {i}{suffix}");
            return path;
        }
    }

    /// <summary>True if the file can't be read at the moment.</summary>
    public static bool IsFileInUse(string path)
    {
        try
        {
            File.OpenRead(path).Dispose();
            return false;
        }
        catch (IOException)
        {
            return true;
        }
    }

    /// <summary>Deletes the folders of runs that are more than a week old.</summary>
    public void ClearOldLogs()
    {
        try
        {
            var today = DateTime.Now.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);
            foreach (var folder in Common.FileUtils.GetDirectoryList(_root, Keep, true))
                if (DateTime.Now - Directory.GetCreationTime(folder) > TimeSpan.FromHours(HowLongForStoreLogInHours))
                    Common.FileUtils.TryDeleteFolder(folder);

            bool Keep(string path)
            {
                var name = Path.GetFileName(path);
                return name.StartsWith(today, StringComparison.Ordinal) || !RunFolderName.IsMatch(name);
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // The next start tries to delete them again.
        }
    }

    /// <summary>Queues an entry, even while the log is off.</summary>
    internal void AddLog(string text, string? group)
    {
        var name = string.IsNullOrEmpty(group) ? DefaultLog : group;
        if (!m_content.TryGetValue(name, out var found))
            found = m_content.GetOrAdd(name, static (name, log) => new Group(log, name, log.m_logFileNameSuffix), this);
        found.Add(text);
        Wake();
    }

    [GeneratedRegex(LogFolderNamePattern, RegexOptions.IgnoreCase)]
    private static partial Regex RunFolderName { get; }

    // Group names can be arbitrary and must not lead out of the run folder.
    [GeneratedRegex(@"[^\w\-.]|^\.+")]
    private static partial Regex ForbiddenInNames { get; }

    private static string TimeText(DateTime time) => time.ToString(TimeFormat, CultureInfo.InvariantCulture);

    // One signal is enough until the writer has handled it.
    private void Wake()
    {
        if (Volatile.Read(ref _woken) == 0 && Interlocked.Exchange(ref _woken, 1) == 0) m_event.Set();
    }

    private void TaskFun()
    {
        while (true)
        {
            m_event.WaitOne();
            Interlocked.Exchange(ref _woken, 0);
            var last = m_willExit;
            if (!m_paused)
                foreach (var group in m_content.Values) group.ToFile();
            if (last) return;
        }
    }
}
