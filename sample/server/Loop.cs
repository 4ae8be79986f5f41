using System.Collections.Concurrent;
using System.Diagnostics;

namespace Mirad.Sample;

/// <summary>
/// Does all the servers' work in turn, so that nothing of it needs a lock, and ticks twenty times a second. Either a thread of its own does
/// that in real time, or its owner lets the time pass.
/// </summary>
public sealed class Loop : IDisposable
{
    private const double Step = 0.05;
    private static readonly TimeSpan Pause = TimeSpan.FromMilliseconds(5); // The longest time that a message waits to be read.
    private readonly BlockingCollection<Action> _work = [];
    private readonly Thread? _thread;
    private readonly Action<string> _log;
    private double _lastTick;

    /// <param name="isPaced">Time advances only in <see cref="Pass"/>.</param>
    public Loop(Action<string> log, bool isPaced)
    {
        _log = log;
        if (isPaced) return;
        _thread = new(Run) { IsBackground = true, Name = "Servers" };
        _thread.Start();
    }

    /// <summary>Seconds since the start.</summary>
    public double Now { get; private set; }

    /// <summary>Comes before all other work, to read what clients have sent.</summary>
    public event Action? Reading;

    public event Action<float>? Tick;

    public void Post(Action work)
    {
        if (!_work.IsAddingCompleted) _work.Add(work);
    }

    /// <summary>Does something later. Only the loop's own thread may ask for that.</summary>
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

    /// <summary>Runs on the loop's thread and waits for the answer.</summary>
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

    /// <summary>Lets time go by, and does everything that is due then.</summary>
    public void Pass(double seconds)
    {
        if (_work.IsCompleted) return;
        Now += seconds;
        Guard(() => Reading?.Invoke());
        while (_work.TryTake(out var work)) Guard(work);
        var passed = Now - _lastTick;
        if (passed < Step) return;
        _lastTick = Now;
        Guard(() => Tick?.Invoke((float)passed));
    }

    private void Run()
    {
        var clock = Stopwatch.StartNew();
        while (!_work.IsCompleted)
        {
            if (_work.TryTake(out var work, Pause)) Guard(work);
            Pass(clock.Elapsed.TotalSeconds - Now);
        }
    }

    private void Guard(Action work)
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
        if (_thread == null) Pass(0);
        else if (Thread.CurrentThread != _thread) _thread.Join();
    }
}
