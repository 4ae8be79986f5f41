using System.Diagnostics;

namespace Mirad.Benchmarks;

/// <summary>Measures two implementations of the same work, and formats the result as a row of a Markdown table.</summary>
internal static class Comparison
{
    /// <summary>Pass this if there is nothing to compare with; the row then only has our own time.</summary>
    public static readonly Action None = () => { };

    private const double Frame = 1.0 / 60;
    private const int Rounds = 25;
    private const double RoundMilliseconds = 8.0;

    public static void Print(string name, Action ours, Action peer)
    {
        int ourCalls = CallsInRound(ours), peerCalls = peer == None ? 0 : CallsInRound(peer);
        double[] ourTimes = new double[Rounds], peerTimes = new double[Rounds];
        for (var i = 0; i < Rounds; i++)
        {
            ourTimes[i] = Time(ours, ourCalls);
            if (peer != None) peerTimes[i] = Time(peer, peerCalls);
        }
        PrintRow(name, Median(ourTimes), peer == None ? null : Median(peerTimes), Garbage(ours, ourCalls));
    }

    public static void PrintHeader()
    {
        Console.WriteLine($"| {"figure",-60} | {"ours",9} | {"peer",9} | {"ratio",6} | {"of a frame",10} | {"garbage",8} |");
        Console.WriteLine($"|{new string('-', 62)}|" + string.Concat(((int[])[10, 10, 7, 11, 9]).Select(width => new string('-', width) + ":|")));
    }

    /// <param name="ours">Seconds.</param>
    /// <param name="peer">Seconds, or null if there is none.</param>
    public static void PrintRow(string name, double ours, double? peer, double garbage)
    {
        var (other, ratio) = peer is { } seconds ? (Text(seconds), $"{ours / seconds:0.00}") : ("", "");
        var share = ours > Frame ? "" : ours / Frame < 0.0001 ? "< 0.01%" : $"{ours / Frame:0.00%}";
        Console.WriteLine($"| {name,-60} | {Text(ours),9} | {other,9} | {ratio,6} | {share,10} | {garbage,8:0} |");
    }

    /// <summary>Also warms up, until the JIT has compiled the code with full optimisation.</summary>
    private static int CallsInRound(Action work)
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

    /// <summary>Seconds per call.</summary>
    private static double Time(Action work, int calls)
    {
        var start = Stopwatch.GetTimestamp();
        for (var i = 0; i < calls; i++) work();
        return Stopwatch.GetElapsedTime(start).TotalSeconds / calls;
    }

    private static double Garbage(Action work, int calls)
    {
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < calls; i++) work();
        return (GC.GetAllocatedBytesForCurrentThread() - before) / (double)calls;
    }

    private static double Median(double[] times) => times.Order().ElementAt(times.Length / 2);

    private static string Text(double seconds) => seconds switch
    {
        < 1e-6 => $"{seconds * 1e9:0.0} ns",
        < 1e-3 => $"{seconds * 1e6:0.0} µs",
        _ => $"{seconds * 1e3:0.00} ms",
    };
}
