using System.Diagnostics;

namespace Mirad.Benchmarks;

/// <summary>Times two ways to do the same work.</summary>
static class Comparison
{
    const int Rounds = 25;
    const double RoundMilliseconds = 8.0;

    public static void Print(string name, Action ours, Action peer)
    {
        int ourCalls = CallsInRound(ours), peerCalls = CallsInRound(peer);
        double[] ourTimes = new double[Rounds], peerTimes = new double[Rounds];
        for (var i = 0; i < Rounds; i++)
        {
            ourTimes[i] = Time(ours, ourCalls);
            peerTimes[i] = Time(peer, peerCalls);
        }
        var (own, other) = (Median(ourTimes), Median(peerTimes));
        Console.WriteLine($"{name,-52} {Text(own),10} {Text(other),10} {own / other,8:0.00} {Garbage(ours, ourCalls),9:0}");
    }

    public static void PrintHeader() => Console.WriteLine($"{"figure",-52} {"ours",10} {"peer",10} {"ratio",8} {"garbage",9}");

    /// <summary>Also warms up, until the compiler has done its best.</summary>
    static int CallsInRound(Action work)
    {
        var calls = 0;
        var start = Stopwatch.GetTimestamp();
        while (Stopwatch.GetElapsedTime(start).TotalMilliseconds < 300.0)
        {
            work();
            calls++;
        }
        return Math.Max(1, (int)(Time(work, Math.Max(1, calls / 10)) is var one ? RoundMilliseconds / 1000.0 / one : 1));
    }

    /// <summary>Seconds for one call.</summary>
    static double Time(Action work, int calls)
    {
        var start = Stopwatch.GetTimestamp();
        for (var i = 0; i < calls; i++)
            work();
        return Stopwatch.GetElapsedTime(start).TotalSeconds / calls;
    }

    static double Garbage(Action work, int calls)
    {
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < calls; i++)
            work();
        return (GC.GetAllocatedBytesForCurrentThread() - before) / (double)calls;
    }

    static double Median(double[] times) => times.Order().ElementAt(times.Length / 2);

    static string Text(double seconds) => seconds switch
    {
        < 1e-6 => $"{seconds * 1e9:0.0} ns",
        < 1e-3 => $"{seconds * 1e6:0.0} µs",
        _ => $"{seconds * 1e3:0.00} ms",
    };
}
