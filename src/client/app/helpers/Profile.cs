/*
 * Formats memory figures for display or the log, and measures how long named stretches of code
 * take. StartProfile stores the time under a tag, EndProfile adds the elapsed span and one call to
 * the tag's totals, and PrintResults logs them through ResultOf. Both ends of a span come from
 * UtcNow, which runs a stopwatch on top of WallClock. The entries share one static dictionary.
 */
using System.Diagnostics;
using System.Globalization;
using System.Text;
using Mirad;

namespace Common;

/// <summary>The memory line of the debug panel, and named timers that log their results.</summary>
public static class Profile
{
    private static readonly Dictionary<string, ProfilePoint> profiles = [];
    private static readonly TimeSpan _maxIdle = TimeSpan.FromSeconds(10);
    /// <summary>
    /// Where the total runtime in PrintResults begins; _startTime is instead the base to which
    /// UtcNow adds its stopwatch.
    /// </summary>
    private static DateTime startTime = WallClock.Now;
    private static DateTime _startTime;
    private static Stopwatch? _stopWatch;

    private struct ProfilePoint
    {
        public DateTime lastRecorded;
        public TimeSpan totalTime;
        public int totalCalls;
    }

    /// <summary>The current time with the precision of a stopwatch, which is synchronised with the system clock now and then.</summary>
    public static DateTime UtcNow
    {
        get
        {
            // More than ten seconds after the last base the clock is read anew, so the result can
            // jump by the drift, and a span measured across that moment contains the jump.
            if (_stopWatch == null || _startTime + _maxIdle < WallClock.Now)
            {
                _startTime = WallClock.Now;
                _stopWatch = Stopwatch.StartNew();
            }
            return _startTime + _stopWatch.Elapsed;
        }
    }

    public static string MemoryInfo(string info)
    {
        var gc = GC.GetGCMemoryInfo();
        var allocated = GC.GetTotalMemory(false);
        float reserved = gc.TotalCommittedBytes;
        // The committed size dates from the last collection while allocated is current, so the
        // difference can be negative and is cut to 0.
        return string.Format(CultureInfo.InvariantCulture, "{0} PSS：{1} Allocate：{2:G7}, Reserved：{3:G7}, UnusedReserved：{4:G7}, Tarsel：{5:G7}",
            info, PlatformToGame.GetAppUsedMemoryString(), (float)allocated, reserved, Math.Max(0, reserved - allocated), (float)gc.HeapSizeBytes);
    }

    public static void LogMemoryInfo(string info) => Log.Warning(MemoryInfo(info));

    public static void StartProfile(string tag)
    {
        // A new tag yields a zeroed struct; a known one keeps its totals, so repeated pairs add
        // up.
        profiles.TryGetValue(tag, out var point);
        point.lastRecorded = UtcNow;
        profiles[tag] = point;
    }

    public static void EndProfile(string tag)
    {
        if (!profiles.TryGetValue(tag, out var point)) return;
        point.totalTime += UtcNow - point.lastRecorded;
        point.totalCalls++;
        // ProfilePoint is a struct, so the changed copy must be stored back.
        profiles[tag] = point;
    }

    /// <summary>Logs the tag's result and removes the tag.</summary>
    public static void PrintResults(string tag)
    {
        if (profiles.Remove(tag, out var point)) Log.Warning(ResultOf(tag, point));
    }

    public static void PrintResults()
    {
        var text = new StringBuilder("============================\n\t\t\t\tProfile results:\n============================\n");
        foreach (var (tag, point) in profiles)
        {
            // A tag that was started but not ended has 0 calls, and 0/0 would print NaN as its
            // average.
            if (point.totalCalls > 0) text.Append(ResultOf(tag, point));
        }
        var runtime = (UtcNow - startTime).TotalSeconds;
        text.Append(CultureInfo.InvariantCulture,
            $"\n\n============================\n\t\tTotal runtime: {runtime:F3} seconds\n============================");
        Log.Warning(text.ToString());
    }

    private static string ResultOf(string tag, ProfilePoint point)
    {
        var seconds = point.totalTime.TotalSeconds;
        var calls = point.totalCalls == 1 ? "1 iteration" : $"{point.totalCalls} iterations";
        return string.Create(CultureInfo.InvariantCulture,
            $"\nProfile {tag} took {seconds:F9} seconds to complete over {calls}, averaging {seconds / point.totalCalls:F9} seconds per call");
    }

    public static void Reset()
    {
        profiles.Clear();
        startTime = WallClock.Now;
    }
}
