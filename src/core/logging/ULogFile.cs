using Mirad;

namespace Common;

/// <summary>The way to the log of this run, from any thread.</summary>
public static class ULogFile
{
    private static readonly Lock s_lock = new();
    private static LogFile? s_logger;

    public static LogFile sharedInstance
    {
        get
        {
            if (Volatile.Read(ref s_logger) is { } logger) return logger;
            lock (s_lock)
                return s_logger ??= new LogFile();
        }
    }

    /// <summary>Ends this log. The next caller gets a new one that waits for its start.</summary>
    internal static void Close()
    {
        LogFile? logger;
        lock (s_lock)
            (logger, s_logger) = (s_logger, null);
        logger?.Dispose();
    }
}
