using System.Collections.Concurrent;

namespace Mirad.Engine;

/// <summary>The engine's log, for any thread. It writes nothing itself: who wants the lines listens.</summary>
public static class Log
{
    public delegate void Listener(string text, string stack, LogType type);

    static readonly ConcurrentQueue<(string Text, string Stack, LogType Type)> s_fromElsewhere = new();

    /// <summary>On the main thread; lines of other threads arrive at the start of the next frame.</summary>
    public static event Listener? Message;

    /// <summary>At once, on the thread that logs.</summary>
    public static event Listener? MessageAnyThread;

    public static void Info(object? text) => Write(LogType.Log, text?.ToString() ?? "null", "");

    public static void Warning(object? text) => Write(LogType.Warning, text?.ToString() ?? "null", "");

    public static void Error(object? text) => Write(LogType.Error, text?.ToString() ?? "null", Environment.StackTrace);

    /// <param name="context">What it happened to; its name stands in the line.</param>
    public static void Exception(Exception exception, EngineObject? context = null)
    {
        var place = context == null ? "" : $" (in {context})";
        var cause = exception.GetBaseException();
        var because = cause == exception ? "" : $" <- {cause.GetType().Name}: {cause.Message}";
        Write(LogType.Exception, $"{exception.GetType().Name}: {exception.Message}{because}{place}", cause.StackTrace ?? exception.StackTrace ?? "");
    }

    static void Write(LogType type, string text, string stack)
    {
        Tell(MessageAnyThread, text, stack, type);
        if (Game.IsMainThread)
            Tell(Message, text, stack, type);
        else
            s_fromElsewhere.Enqueue((text, stack, type));
    }

    internal static void Forget() => s_fromElsewhere.Clear();

    internal static void DeliverFromElsewhere()
    {
        while (s_fromElsewhere.TryDequeue(out var line))
            Tell(Message, line.Text, line.Stack, line.Type);
    }

    // A listener that fails must not take the frame with it, and can hardly log the failure.
    static void Tell(Listener? listeners, string text, string stack, LogType type)
    {
        if (listeners == null)
            return;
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
}
