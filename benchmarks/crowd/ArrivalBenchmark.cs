using System.Diagnostics;
using Mirad.Engine;

namespace Mirad.Benchmarks;

/// <summary>Measures frame times right after a map has loaded, while its characters and panels are still being created.</summary>
internal static class ArrivalBenchmark
{
    private const int Frames = 120;

    public static void Run()
    {
        using var device = Visit.OpenWindow("arrival");
        if (device == null) return;
        // A real player needs some seconds to log in.
        CodeWarmer.Start(typeof(Game).Assembly, typeof(GameStart).Assembly).Wait();
        using var visit = new Visit(device);
        visit.EnterCity();
        Measure(visit, "city");
        visit.Enter(Visit.Field);
        Measure(visit, "field");
    }

    private static void Measure(Visit visit, string map)
    {
        var times = new double[Frames];
        for (var frame = 0; frame < Frames; frame++)
        {
            var start = Stopwatch.GetTimestamp();
            visit.Step();
            times[frame] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        double usual = times.Order().ElementAt(Frames / 2), longest = times.Max();
        Console.WriteLine($"{"arrival in the " + map,-24}{usual,8:0.00} ms a frame; "
            + $"the longest, number {Array.IndexOf(times, longest) + 1}, takes {longest / usual:0.0} times that");
    }
}
