using System.Collections.Concurrent;

namespace Mirad.Engine;

public enum LogType { Error = 0, Assert = 1, Warning = 2, Log = 3, Exception = 4 }

/// <summary>The engine's log, for any thread. It only raises events; subscribers write them.</summary>
public static class Log
{
    public delegate void Listener(string text, string stack, LogType type);

    private static readonly ConcurrentQueue<(string Text, string Stack, LogType Type)> s_queued = new();
    private static readonly bool[] s_withStack = [.. Enum.GetValues<LogType>().Select(type => type is LogType.Error or LogType.Exception)];

    /// <summary>Raised on the main thread; lines of other threads follow at the start of the next frame.</summary>
    public static event Listener? Message;

    /// <summary>Raised immediately, on the thread that logs.</summary>
    public static event Listener? MessageAnyThread;

    public static void Info(object? text) => Info(text, null);

    public static void Warning(object? text) => Warning(text, null);

    public static void Error(object? text) => Error(text, null);

    /// <param name="context">The object concerned; its name is added to the line.</param>
    public static void Info(object? text, EngineObject? context) => Write(LogType.Log, text, context);

    public static void Warning(object? text, EngineObject? context) => Write(LogType.Warning, text, context);

    public static void Error(object? text, EngineObject? context) => Write(LogType.Error, text, context);

    /// <summary>True if lines of this type include a stack trace.</summary>
    public static bool HasStack(LogType type) => s_withStack[(int)type];

    public static void SetHasStack(LogType type, bool hasStack) => s_withStack[(int)type] = hasStack;

    public static void Exception(Exception exception, EngineObject? context = null)
    {
        if (exception is ILoggedException) return;
        var cause = exception.GetBaseException();
        var because = cause == exception ? "" : $" <- {cause.GetType().Name}: {cause.Message}";
        var stack = HasStack(LogType.Exception) ? cause.StackTrace ?? exception.StackTrace : "";
        Write(LogType.Exception, $"{exception.GetType().Name}: {exception.Message}{because}{Suffix(context)}", stack ?? "");
    }

    private static string Suffix(EngineObject? context) => context == null ? "" : $" (in {context})";

    private static void Write(LogType type, object? text, EngineObject? context) =>
        Write(type, (text?.ToString() ?? "null") + Suffix(context), HasStack(type) ? Environment.StackTrace : "");

    private static void Write(LogType type, string text, string stack)
    {
        Raise(MessageAnyThread, text, stack, type);
        if (Game.IsMainThread)
            Raise(Message, text, stack, type);
        else
            s_queued.Enqueue((text, stack, type));
    }

    internal static void Reset() => s_queued.Clear();

    internal static void DeliverQueued()
    {
        while (s_queued.TryDequeue(out var line)) Raise(Message, line.Text, line.Stack, line.Type);
    }

    // A failing listener must not end the frame, and can hardly log its failure.
    private static void Raise(Listener? listeners, string text, string stack, LogType type)
    {
        if (listeners == null) return;
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try
            {
                listener(text, stack, type);
            }
            catch (Exception e)
            {
                Console.Error.WriteLine($"A listener of the log failed at \"{text}\": {e}");
            }
        }
    }

    // These calls only have an effect in an editor. Scripts still make them, so they are accepted.

    public static bool IsDebugBuild => System.Diagnostics.Debugger.IsAttached;

    public static bool ConsoleVisible { get; set; }

    public static void ClearConsole() { }

    public static void Pause() { }

    public static void Break()
    {
        if (IsDebugBuild) System.Diagnostics.Debugger.Break();
    }

    public static void DrawLine(Vector3 from, Vector3 to, Color color = default, float seconds = 0f, bool depthTest = true) { }

    public static void DrawRay(Vector3 from, Vector3 direction, Color color = default, float seconds = 0f, bool depthTest = true) { }

    public static void Assert(bool condition) { }

    public static void Assert(bool condition, object? text, EngineObject? context = null) { }

    public static void Assertion(object? text, EngineObject? context = null) { }
}
