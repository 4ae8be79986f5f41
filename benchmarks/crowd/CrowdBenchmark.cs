/*
 * Times the same crowd twice, first with a headless device, where only our own work counts, then
 * with a real one. Run prints both and their ratio, or the reason why no window could be opened.
 * Measure makes its device the current hardware before it creates the game, and disposes of the
 * game before the next measurement starts.
 */
using System.Diagnostics;
using Mirad.Devices;
using Mirad.Engine;

namespace Mirad.Benchmarks;

/// <summary>Frame times of the crowd, with the stub driver and in a real window.</summary>
internal static class CrowdBenchmark
{
    private const int WarmUp = 60;
    private const int Frames = 200;

    public static void Run(string? picture)
    {
        var ours = Measure(new HeadlessDevice(), out var garbage, out var calls, null);
        Console.WriteLine($"crowd, our own work     {ours,8:0.00} ms a frame, {garbage} bytes of garbage, {calls} draws");
        // If a visible window fails, a hidden one is tried, and the problem printed is that of the
        // second attempt.
        using var device = RealDevice.TryOpen("crowd", 1280, 720, out var problem)
            ?? RealDevice.TryOpen("crowd", 1280, 720, out problem, hidden: true);
        if (device == null)
        {
            Console.WriteLine($"crowd, on the screen    {problem}");
            return;
        }
        var whole = Measure(device, out _, out calls, picture);
        Console.WriteLine($"crowd, on the screen    {whole,8:0.00} ms a frame, {1000 / whole:0} frames a second, "
            + $"{calls} draws ({device.Renderer.Facts.Name})");
        Console.WriteLine($"our share of the frame  {ours / whole,8:0.0%}");
    }

    private static double Measure(IHardware hardware, out long garbage, out int calls, string? picture)
    {
        Hardware.Current = hardware;
        using var game = new Game(new GameOptions { DataFolder = Path.Combine(Path.GetTempPath(), "mirad-crowd") });
        Crowd.Make();
        void Step()
        {
            game.Step(1f / 30);
            hardware.Window.Present();
        }
        // These frames come before the clock and the allocation counter start, so loading and
        // first-time compilation don't distort the averages.
        for (var i = 0; i < WarmUp; i++) Step();
        var allocated = GC.GetAllocatedBytesForCurrentThread();
        var start = Stopwatch.GetTimestamp();
        for (var i = 0; i < Frames; i++) Step();
        var time = Stopwatch.GetElapsedTime(start).TotalMilliseconds / Frames;
        garbage = (GC.GetAllocatedBytesForCurrentThread() - allocated) / Frames;
        // The draws of the last frame, not an average.
        calls = hardware.Renderer.DrawCalls;
        if (picture == null) return time;
        // One more frame, not presented, because the content of the back buffer isn't dependable
        // after presenting. It is outside the measured time.
        game.Step(1f / 30);
        File.WriteAllBytes(picture, Painter.Read(null).EncodePng());
        return time;
    }
}
