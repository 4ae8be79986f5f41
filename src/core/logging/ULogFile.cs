using Mirad;

namespace Common;

/// <summary>Access to the log of this run. Thread-safe.</summary>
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

    /// <summary>Closes the current log. The next access creates a new one, which has to be started.</summary>
    internal static void Close()
    {
        LogFile? logger;
        lock (s_lock)
            (logger, s_logger) = (s_logger, null);
        logger?.Dispose();
    }
}
