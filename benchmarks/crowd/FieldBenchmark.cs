/*
 * Measures what a frame of the complete game costs with a crowd in the field. Run opens a window,
 * takes a scripted visit to the field and passes it to Measure, which steps the game with crowd
 * messages and then again without them. Garbage wraps each step and returns what it allocated.
 * Without a device, Run ends before anything is measured.
 */
using System.Diagnostics;
using Mirad.Engine;

namespace Mirad.Benchmarks;

/// <summary>The crowd in the complete game: real characters with names, health bars and damage numbers in the sample's field.</summary>
internal static class FieldBenchmark
{
    private const int WarmUp = 150, Frames = 300;

    public static void Run(string? picture)
    {
        using var device = Visit.OpenWindow("field");
        if (device == null) return;
        using var visit = new Visit(device);
        visit.EnterCity();
        visit.Enter(Visit.Field);
        Measure(visit, device);
        if (picture != null) visit.Photograph(picture);
    }

    private static void Measure(Visit visit, IHardware device)
    {
        var onlooker = visit.Settle();
        var crowd = visit.Servers.Ask(_ => new Bystanders(onlooker));
        var (start, garbage, silent) = (0L, 0L, 0L);
        for (var frame = 0; frame < WarmUp + Frames; frame++)
        {
            // Clock and count restart at frame 150, so the sums cover exactly the 300 frames they
            // are divided by.
            if (frame == WarmUp) (start, garbage) = (Stopwatch.GetTimestamp(), 0);
            visit.Servers.Tell(_ => crowd.Act(frame));
            garbage += Garbage(visit);
        }
        var time = Stopwatch.GetElapsedTime(start).TotalMilliseconds / Frames;
        var draws = device.Renderer.DrawCalls;
        for (var frame = 0; frame < WarmUp + Frames; frame++)
        {
            if (frame == WarmUp) silent = 0;
            silent += Garbage(visit);
        }
        Console.WriteLine($"field, on the screen    {time,8:0.00} ms a frame, {1000 / time:0} frames a second, {draws} draws, "
            + $"{garbage / Frames} bytes of garbage with the messages, {silent / Frames} without");
    }

    /// <summary>
    /// Counts the calling thread only; allocations on other threads are left out.
    /// </summary>
    private static long Garbage(Visit visit)
    {
        var before = GC.GetAllocatedBytesForCurrentThread();
        visit.Step();
        return GC.GetAllocatedBytesForCurrentThread() - before;
    }
}
