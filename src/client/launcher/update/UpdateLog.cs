using Tamsik.Update.Delegate;

namespace Tamsik.Update.Log;

/// <summary>The log of the update. The registered sinks decide where it is written. Thread-safe.</summary>
public static class UpdateLog
{
    public const int INFO_LEVEL = 0, DEBUG_LEVEL = 1, WARN_LEVEL = 2, ERROR_LEVEL = 3;

    private static readonly List<string> s_reasons = [];
    private static DefaultLog? _defaultLogFunc;
    private static WarnLog? _warnLogFunc;
    private static ErrorLog? _errorLogFunc;

    /// <summary>Lines below this level are dropped.</summary>
    public static int LOG_LEVEL { get; set; }

    /// <summary>The last error line.</summary>
    public static string _currentLog { get; private set; } = "";

    /// <summary>The last error line, or the message of a later exception.</summary>
    public static string _builderError { get; private set; } = "";

    public static void RegisterLogCallback(DefaultLog? defaultLog, WarnLog? warnLog, ErrorLog? errorLog) =>
        (_defaultLogFunc, _warnLogFunc, _errorLogFunc) = (defaultLog, warnLog, errorLog);

    public static void INFO_LOG(string text)
    {
        if (INFO_LEVEL >= LOG_LEVEL) _defaultLogFunc?.Invoke(text);
    }

    public static void DEBUG_LOG(string text)
    {
        if (DEBUG_LEVEL >= LOG_LEVEL) _defaultLogFunc?.Invoke(text);
    }

    public static void WARN_LOG(string text)
    {
        if (WARN_LEVEL >= LOG_LEVEL) _warnLogFunc?.Invoke(text);
    }

    public static void ERROR_LOG(string text)
    {
        if (ERROR_LEVEL < LOG_LEVEL) return;
        _builderError = _currentLog = "ERROR_LOG: " + text;
        _errorLogFunc?.Invoke(text);
    }

    public static void EXCEPTION_LOG(Exception exception) => _builderError = exception.Message;

    /// <summary>For failures that the operator or the player can fix. They are logged once each at the end of a failed run.</summary>
    public static void FAILURE_LOG(string reason)
    {
        ERROR_LOG(reason);
        lock (s_reasons)
            if (!s_reasons.Contains(reason)) s_reasons.Add(reason);
    }

    /// <summary>The reasons since the last call, one per line.</summary>
    public static string TakeFailures()
    {
        lock (s_reasons)
        {
            var reasons = string.Join('\n', s_reasons);
            s_reasons.Clear();
            return reasons;
        }
    }

    /// <summary>For a failure that was caught: its line, and the exception itself.</summary>
    public static void Caught(string tag, Exception exception)
    {
        FAILURE_LOG($"{tag}{exception.Message}\n{exception.StackTrace}");
        EXCEPTION_LOG(exception);
    }
}
