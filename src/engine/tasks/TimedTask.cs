using System.Collections;

namespace Mirad.Engine;

/// <summary>
/// A coroutine. A step may yield null for the next frame, a <see cref="Wait"/>, an
/// <see cref="AsyncOperation"/>, another task, or an iterator to run first.
/// </summary>
public sealed class TimedTask
{
    private readonly Stack<IEnumerator> _steps = new();
    private object? _awaited;
    private float _resumeTime;
    private int _frame;

    internal TimedTask(Behaviour host, IEnumerator steps)
    {
        Host = host;
        _steps.Push(steps);
    }

    internal Behaviour Host { get; }

    /// <summary>True after the last step has run.</summary>
    public bool Done { get; private set; }

    /// <summary>True when it is finished, stopped or failed.</summary>
    public bool Ended { get; private set; }

    public void Stop()
    {
        Ended = true;
        _awaited = null;
    }

    /// <summary>Runs the next step if the awaited condition is met.</summary>
    internal void Continue(bool endOfFrame)
    {
        if (Ended || Clock.Frame == _frame && !endOfFrame) return;
        switch (_awaited)
        {
            case Wait wait when wait == Wait.EndOfFrame:
                if (!endOfFrame) return;
                break;
            case Wait:
                if (endOfFrame || Clock.Time < _resumeTime) return;
                break;
            case AsyncOperation operation:
                if (endOfFrame || !operation.Done) return;
                break;
            case TimedTask task:
                if (endOfFrame || !task.Ended) return;
                // A task that failed or was stopped never completes, so its waiters stop too.
                if (!task.Done)
                {
                    Stop();
                    return;
                }
                break;
            default:
                if (endOfFrame) return;
                break;
        }
        Step();
    }

    internal void Step()
    {
        _awaited = null;
        try
        {
            while (!Ended && _steps.TryPeek(out var steps))
            {
                if (!steps.MoveNext())
                {
                    _steps.Pop();
                    continue;
                }
                if (steps.Current is IEnumerator inner)
                {
                    _steps.Push(inner);
                    continue;
                }
                if (!Ended) WaitFor(steps.Current);
                return;
            }
            Done = !Ended;
            Ended = true;
        }
        catch (Exception e)
        {
            Stop();
            Log.Exception(e, Host);
        }
    }

    private void WaitFor(object? reason)
    {
        _awaited = reason;
        _frame = Clock.Frame;
        if (reason is Wait wait) _resumeTime = Clock.Time + wait.Time;
    }
}
