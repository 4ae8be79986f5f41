/*
 * Routes developer messages through delegate fields that start as no-ops and that the Enabled
 * setter swaps for the engine's log methods. The Log methods call whatever is installed, so they
 * never test the switch themselves. Failed assertions take a separate path to AssertDelegate,
 * whatever Enabled says. The stack trace and formatting helpers return strings and don't depend on
 * the switch either.
 */
using System.Diagnostics;
using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text;

namespace Common;

/// <summary>Diagnostics for developers, disabled by default, and the stack traces for the file log.</summary>
public static class UDebug
{
    public delegate void LogDelegate(string msg);
    public delegate void LogExceptionDelegate(Exception e);
    public delegate void AssertAction(bool condition, string msg);

    private static LogDelegate _Log = NoAction;
    private static LogDelegate _LogError = NoAction;
    private static LogDelegate _LogWarning = NoAction;
    private static LogExceptionDelegate _LogException = NoActionException;
    private static AssertAction? _AssertDelegate;
    private static bool _enabled;

    /// <summary>When on, the messages go to the engine's log.</summary>
    public static bool Enabled
    {
        get => _enabled;
        set
        {
            // The field initializers already match false, so skipping an unchanged value leaves
            // the delegates consistent with the flag.
            if (_enabled == value) return;
            _enabled = value;
            _Log = value ? Mirad.Engine.Log.Info : NoAction;
            _LogError = value ? Mirad.Engine.Log.Error : NoAction;
            _LogWarning = value ? Mirad.Engine.Log.Warning : NoAction;
            _LogException = value ? e => Mirad.Engine.Log.Exception(e) : NoActionException;
        }
    }

    public static AssertAction? AssertDelegate { get => _AssertDelegate; set => _AssertDelegate = value; }

    public static void Assert(bool condition, string assertString)
    {
        // The handler hears only of failures, so its first argument is always false. Without a
        // handler nothing happens, and the caller carries on either way.
        if (!condition) AssertDelegate?.Invoke(false, assertString);
    }

    public static void Log(string arg) => _Log(arg);
    public static void LogError(string arg) => _LogError(arg);
    public static void LogWarning(string arg) => _LogWarning(arg);
    public static void LogException(Exception e) => _LogException(e);

    /// <summary>
    /// A string argument binds to the non-generic overload; other types come here and are converted
    /// by Pass.
    /// </summary>
    public static void Log<T>(T arg) => Pass(_Log, arg);
    public static void LogError<T>(T arg) => Pass(_LogError, arg);
    public static void LogWarning<T>(T arg) => Pass(_LogWarning, arg);

    // Does nothing in this build. The calls remain for builds that collect them.
    public static void LogEx(object? text, params object?[] args) { }
    public static void LogErrorEx(object? text, params object?[] args) { }
    public static void LogWarningEx(object? text, params object?[] args) { }

    public static void BreakPoint() { }

    public static void NoAction(string msg) { }

    public static void NoActionException(Exception e) { }

    /// <summary>The stack trace of the current thread, one line per frame; 1 starts with the caller.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    public static string GetCallStack(int skipFrame)
    {
        var text = new StringBuilder(200);
        foreach (var frame in new StackTrace(skipFrame, true).GetFrames())
            text.Append(frame.GetMethod()).Append("(at ").Append(frame.GetFileName()).Append(": ")
                .Append(CultureInfo.InvariantCulture, $"{frame.GetFileLineNumber()}").Append(")\n");
        return text.ToString();
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    public static int GetCallStackSize() => new StackTrace(1, false).FrameCount;

    /// <summary>The formatted text; empty if the format is invalid.</summary>
    public static string SafeFormat(string? format, params object?[]? args)
    {
        // A caller that passes a bare null for the params array gets here with args null.
        if (format is null || args is null) return "";
        try
        {
            // Too few arguments also count as an invalid format: "{0} of {1}" with only 3 gives an
            // empty string.
            return string.Format(CultureInfo.InvariantCulture, format, args);
        }
        catch (FormatException)
        {
            return "";
        }
    }

    private static void Pass<T>(LogDelegate sink, T arg)
    {
        // A null argument sends no message at all, while a null result of ToString sends an empty
        // one.
        if (arg is not null) sink(arg.ToString() ?? "");
    }
}
