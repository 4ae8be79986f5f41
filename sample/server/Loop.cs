using System.Collections.Concurrent;
using System.Diagnostics;

namespace Mirad.Sample;

/// <summary>
/// Runs all the servers' work on one thread, so that none of it needs a lock, and ticks 20 times a second. It runs in real time on its own
/// thread, or its owner advances the clock.
/// </summary>
public sealed class Loop : IDisposable
{
    private const double TickInterval = 0.05;
    private static readonly TimeSpan MaxWait = TimeSpan.FromMilliseconds(5); // The longest delay before a message is read.
    private readonly BlockingCollection<Action> _work = [];
    private readonly Thread? _thread;
    private readonly Action<string> _log;
    private double _lastTick;

    /// <param name="isPaced">Time advances only in <see cref="Advance"/>.</param>
    public Loop(Action<string> log, bool isPaced)
    {
        _log = log;
        if (isPaced) return;
        _thread = new(Run) { IsBackground = true, Name = "Servers" };
        _thread.Start();
    }

    /// <summary>Seconds since the start.</summary>
    public double Now { get; private set; }

    /// <summary>Raised before queued work runs, to read from the sockets.</summary>
    public event Action? Reading;

    public event Action<float>? Tick;

    public void Post(Action work)
    {
        if (!_work.IsAddingCompleted) _work.Add(work);
    }

    /// <summary>Runs work after a delay. Call it only on the loop's thread.</summary>
    public void After(double seconds, Action work)
    {
        var due = Now + seconds;
        Tick += Wait;

        void Wait(float passed)
        {
            if (Now < due) return;
            Tick -= Wait;
            work();
        }
    }

    /// <summary>Runs a function on the loop's thread and waits for its result.</summary>
    public T Ask<T>(Func<T> question)
    {
        if (_thread == null || Thread.CurrentThread == _thread) return question();
        var answer = new TaskCompletionSource<T>();
        Post(() =>
        {
            try
            {
                answer.SetResult(question());
            }
            catch (Exception failure)
            {
                answer.SetException(failure);
            }
        });
        return answer.Task.GetAwaiter().GetResult();
    }

    /// <summary>Advances the clock and runs what is due.</summary>
    public void Advance(double seconds)
    {
        if (_work.IsCompleted) return;
        Now += seconds;
        Guard(() => Reading?.Invoke());
        while (_work.TryTake(out var work)) Guard(work);
        var passed = Now - _lastTick;
        if (passed < TickInterval) return;
        _lastTick = Now;
        foreach (var listener in Delegate.EnumerateInvocationList(Tick)) Guard(() => listener((float)passed));
    }

    private void Run()
    {
        var clock = Stopwatch.StartNew();
        while (!_work.IsCompleted)
        {
            if (_work.TryTake(out var work, MaxWait)) Guard(work);
            Advance(clock.Elapsed.TotalSeconds - Now);
        }
    }

    /// <summary>Runs work that may fail, and logs its failure.</summary>
    public void Guard(Action work)
    {
        try
        {
            work();
        }
        catch (Exception failure)
        {
            _log($"{failure}");
        }
    }

    public void Dispose()
    {
        _work.CompleteAdding();
        if (_thread == null) Advance(0);
        else if (Thread.CurrentThread != _thread) _thread.Join();
    }
}
