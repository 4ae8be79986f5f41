/*
 * Reduces all logging methods to Write, which takes a level, an optional group and the finished
 * text. Text for information and warnings is mostly built only while the log is on, but text for
 * errors always is, because listeners of ErrorAnyThread get it even then. Write raises that event,
 * echoes the text to the engine's log if wanted, and queues it with AddLog. Exceptions also go to
 * the engine's log as objects, through KivoLogException.
 */
using System.Runtime.CompilerServices;
using Common;

namespace Mirad;

// The logging methods. Warnings and errors include the caller's stack; null is ignored.
public sealed partial class LogFile
{
    /// <summary>
    /// Exception raises the event like Error but has no case in Echo, because LogException gives
    /// the engine the exception object itself.
    /// </summary>
    private enum Level { Info, Warning, Error, Exception }

    public void Log(string? text) => Write(Level.Info, null, text);
    /// <summary>
    /// An array declared as object[] binds here and supplies the arguments one by one. One declared
    /// as string[] binds to the generic overload and counts as a single argument.
    /// </summary>
    public void Log(string format, object?[] args) => Write(Level.Info, null, Format(format, args));
    /// <summary>
    /// Skips ToString while the log is off; the resulting null makes Write return at once.
    /// </summary>
    public void Log<T>(T arg) => Write(Level.Info, null, m_enable ? arg?.ToString() : null);
    public void Log<T1>(string format, T1 arg1) => Write(Level.Info, null, Format(format, arg1));
    public void Log<T1, T2>(string format, T1 arg1, T2 arg2) => Write(Level.Info, null, Format(format, arg1, arg2));
    public void Log<T1, T2, T3>(string format, T1 arg1, T2 arg2, T3 arg3) => Write(Level.Info, null, Format(format, arg1, arg2, arg3));

    public void LogWarning(string? text) => Write(Level.Warning, null, text);
    public void LogWarning(string format, object?[] args) => Write(Level.Warning, null, Format(format, args));
    public void LogWarning<T>(T arg) => Write(Level.Warning, null, m_enable ? arg?.ToString() : null);
    public void LogWarning<T1>(string format, T1 arg1) => Write(Level.Warning, null, Format(format, arg1));
    public void LogWarning<T1, T2>(string format, T1 arg1, T2 arg2) => Write(Level.Warning, null, Format(format, arg1, arg2));
    public void LogWarning<T1, T2, T3>(string format, T1 arg1, T2 arg2, T3 arg3) => Write(Level.Warning, null, Format(format, arg1, arg2, arg3));

    public void LogError(string? text) => Write(Level.Error, null, text);
    /// <summary>
    /// Calls SafeFormat directly, because Format returns null while the log is off and the event
    /// would then be lost.
    /// </summary>
    public void LogError(string format, object?[] args) => Write(Level.Error, null, StringUtils.SafeFormat(format, args));
    public void LogError<T>(T arg) => Write(Level.Error, null, arg?.ToString());
    public void LogError<T1>(string format, T1 arg1) => Write(Level.Error, null, StringUtils.SafeFormat(format, arg1));
    public void LogError<T1, T2>(string format, T1 arg1, T2 arg2) => Write(Level.Error, null, StringUtils.SafeFormat(format, arg1, arg2));
    public void LogError<T1, T2, T3>(string format, T1 arg1, T2 arg2, T3 arg3) =>
        Write(Level.Error, null, StringUtils.SafeFormat(format, arg1, arg2, arg3));

    public void LogException(Exception? exception)
    {
        if (exception is null) return;
        Write(Level.Exception, null, exception.ToString());
        KivoLogException(exception);
    }

    public void LogEx(string? group, string? text) => Write(Level.Info, group, text);
    /// <summary>
    /// Chosen for arguments declared as object, since other types fit the string or the generic
    /// overload better. ToString runs here even while the log is off.
    /// </summary>
    public void LogEx(string? group, object? arg) => Write(Level.Info, group, arg?.ToString());
    public void LogEx(string? group, string format, object?[] args) => Write(Level.Info, group, Format(format, args));
    public void LogEx<T>(string? group, T arg) => Write(Level.Info, group, m_enable ? arg?.ToString() : null);
    public void LogEx<T1>(string? group, string format, T1 arg1) => Write(Level.Info, group, Format(format, arg1));
    public void LogEx<T1, T2>(string? group, string format, T1 arg1, T2 arg2) => Write(Level.Info, group, Format(format, arg1, arg2));
    public void LogEx<T1, T2, T3>(string? group, string format, T1 arg1, T2 arg2, T3 arg3) =>
        Write(Level.Info, group, Format(format, arg1, arg2, arg3));

    public void LogWarningEx(string? group, string? text) => Write(Level.Warning, group, text);
    public void LogWarningEx(string? group, object? arg) => Write(Level.Warning, group, arg?.ToString());
    public void LogWarningEx(string? group, string format, object?[] args) => Write(Level.Warning, group, Format(format, args));
    public void LogWarningEx<T>(string? group, T arg) => Write(Level.Warning, group, m_enable ? arg?.ToString() : null);
    public void LogWarningEx<T1>(string? group, string format, T1 arg1) => Write(Level.Warning, group, Format(format, arg1));
    public void LogWarningEx<T1, T2>(string? group, string format, T1 arg1, T2 arg2) => Write(Level.Warning, group, Format(format, arg1, arg2));
    public void LogWarningEx<T1, T2, T3>(string? group, string format, T1 arg1, T2 arg2, T3 arg3) =>
        Write(Level.Warning, group, Format(format, arg1, arg2, arg3));

    public void LogErrorEx(string? group, string? text) => Write(Level.Error, group, text);
    public void LogErrorEx(string? group, object? arg) => Write(Level.Error, group, arg?.ToString());
    public void LogErrorEx(string? group, string format, object?[] args) => Write(Level.Error, group, StringUtils.SafeFormat(format, args));
    public void LogErrorEx<T>(string? group, T arg) => Write(Level.Error, group, arg?.ToString());
    public void LogErrorEx<T1>(string? group, string format, T1 arg1) => Write(Level.Error, group, StringUtils.SafeFormat(format, arg1));
    public void LogErrorEx<T1, T2>(string? group, string format, T1 arg1, T2 arg2) =>
        Write(Level.Error, group, StringUtils.SafeFormat(format, arg1, arg2));
    public void LogErrorEx<T1, T2, T3>(string? group, string format, T1 arg1, T2 arg2, T3 arg3) =>
        Write(Level.Error, group, StringUtils.SafeFormat(format, arg1, arg2, arg3));

    /// <summary>
    /// There is only text here and no exception object, so the engine's log gets it through Echo as
    /// an ordinary error.
    /// </summary>
    public void LogExceptionEx(string? group, string? exceptionContent) => Write(Level.Error, group, exceptionContent);

    public void LogExceptionEx(string? group, Exception? exception)
    {
        if (exception is null) return;
        Write(Level.Error, group, exception.ToString());
        KivoLogException(exception);
    }

    /// <summary>
    /// Saves the formatting while the log is off, and returns null so that Write ignores the call.
    /// </summary>
    private string? Format(string format, params object?[] args) => m_enable ? StringUtils.SafeFormat(format, args) : null;

    /// <summary>
    /// GetCallStack gets a fixed number, so the calls between it and the logging method's caller
    /// must stay the same. Inlining this method would remove one of them, and a new helper in
    /// between would add one.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private void Write(Level level, string? group, string? text)
    {
        // Only null means that there is nothing to log; an empty string still becomes an entry.
        if (text is null) return;
        // Stays above the check of m_enable, so that listeners hear of errors while the log is
        // off. If a listener throws, the entry isn't queued and the caller gets the exception; if
        // it logs an error itself, it is called again.
        if (level is Level.Error or Level.Exception) ErrorAnyThread?.Invoke(text);
        // The first check of the switch for plain strings and for errors, which arrive here
        // unfiltered.
        if (!m_enable) return;
        Echo(level, text);
        // The stack has to be taken here, on the calling thread, because the writer thread only
        // sees the finished text.
        AddLog(level == Level.Info || !m_stackTraceEnable ? text : $"{text}\n{UDebug.GetCallStack(2)}", group);
    }

    private void Echo(Level level, string text)
    {
        // Affects only the engine's log; the entry is queued in any case.
        if (!m_enableKivoLog) return;
        switch (level)
        {
            case Level.Info: KivoLogInfo(text); break;
            case Level.Warning: KivoLogWarning(text); break;
            case Level.Error: KivoLogError(text); break;
        }
    }

    private static void KivoLogInfo(string text) => Engine.Log.Info(text);
    private static void KivoLogWarning(string text) => Engine.Log.Warning(text);
    private static void KivoLogError(string text) => Engine.Log.Error(text);

    private void KivoLogException(Exception exception)
    {
        // Write has already returned when this runs, so its check of m_enable is repeated here.
        if (m_enable && m_enableKivoLog) Engine.Log.Exception(exception);
    }
}
