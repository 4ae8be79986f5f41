using System.Collections.Concurrent;
using System.Diagnostics;

namespace Mirad.Engine;

/// <summary>Runs work in the background and its completion on the main thread, at the start of a frame.</summary>
internal static class AssetQueue
{
    private static readonly ConcurrentQueue<Action> s_completions = new();

    private static double MillisecondsPerFrame => App.LoadingPriority switch
    {
        ThreadPriority.Lowest => 2,
        ThreadPriority.BelowNormal => 4,
        ThreadPriority.Normal => 10,
        _ => 50,
    };

    /// <summary>An operation that completes in the next frame.</summary>
    public static AsyncOperation Later(object? result)
    {
        var operation = new AsyncOperation();
        s_completions.Enqueue(() => operation.Finish(result));
        return operation;
    }

    /// <param name="work">Runs on any thread.</param>
    /// <param name="finish">Runs on the main thread and returns the operation's result.</param>
    public static AsyncOperation Run<T>(Func<T> work, Func<T, object?> finish, Action<Exception> failed)
    {
        var (operation, game) = (new AsyncOperation(), Game.Current);
        Task.Run(() =>
        {
            try
            {
                var worked = work();
                s_completions.Enqueue(() => End(() => finish(worked)));
            }
            catch (Exception e)
            {
                s_completions.Enqueue(() => End(() => throw e));
            }
        });
        return operation;

        void End(Func<object?> last)
        {
            // That game has ended, and its files are closed.
            if (Game.Current != game) return;
            try
            {
                operation.Finish(last());
            }
            catch (Exception e)
            {
                failed(e);
                operation.Finish(null, e.Message);
            }
        }
    }

    /// <summary>Completes at least one operation, then more while the frame has time for them.</summary>
    public static void RunCompletions()
    {
        var start = Stopwatch.GetTimestamp();
        while (s_completions.TryDequeue(out var end))
        {
            end();
            if (Stopwatch.GetElapsedTime(start).TotalMilliseconds > MillisecondsPerFrame) return;
        }
    }
}
