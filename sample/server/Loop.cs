using System.Collections.Concurrent;
using System.Diagnostics;

namespace Mirad.Sample;

/// <summary>One thread that does all the servers' work in turn, so that nothing of it needs a lock, and ticks twenty times a second.</summary>
public sealed class Loop : IDisposable
{
    private const double Step = 0.05;
    private readonly BlockingCollection<Action> _work = [];
    private readonly Stopwatch _clock = Stopwatch.StartNew();
    private readonly Thread _thread;
    private readonly Action<string> _log;

    public Loop(Action<string> log)
    {
        _log = log;
        _thread = new(Run) { IsBackground = true, Name = "Servers" };
        _thread.Start();
    }

    /// <summary>Seconds since the start.</summary>
    public double Now => _clock.Elapsed.TotalSeconds;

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
        if (Thread.CurrentThread == _thread) return question();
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

    private void Run()
    {
        var last = Now;
        while (!_work.IsCompleted)
        {
            var wait = Math.Max(0, last + Step - Now);
            if (_work.TryTake(out var work, TimeSpan.FromSeconds(wait))) Guard(work);
            if (Now - last < Step) continue;
            var passed = (float)(Now - last);
            last = Now;
            Guard(() => Tick?.Invoke(passed));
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
        if (Thread.CurrentThread != _thread) _thread.Join();
    }
}
