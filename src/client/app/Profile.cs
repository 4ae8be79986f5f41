/*
 * Formats memory figures into one line and measures named stretches of code. StartProfile stores a
 * timestamp under a tag, and EndProfile adds the time elapsed since then to the tag's total and
 * counts the call. Both PrintResults methods turn totals into averages for the log: the one with a
 * tag removes its entry, the other keeps all entries until Reset.
 */
using System.Diagnostics;
using System.Globalization;
using System.Text;
using Mirad;

namespace Common;

/// <summary>A line about memory for the debug panel, and named timers whose results go to the log.</summary>
public static class Profile
{
    private static readonly Dictionary<string, ProfilePoint> profiles = [];
    private static DateTime startTime = UtcNow;

    /// <summary>
    /// A struct, so the methods change a copy and have to write it back to the dictionary.
    /// </summary>
    private struct ProfilePoint
    {
        public long lastRecorded;
        public TimeSpan totalTime;
        public int totalCalls;
    }

    public static DateTime UtcNow => DateTime.UtcNow;

    public static string MemoryInfo(string info)
    {
        var gc = GC.GetGCMemoryInfo();
        var allocated = GC.GetTotalMemory(false);
        // The committed size dates from the last collection while the allocated size is current,
        // so the difference can be negative and is cut off at 0.
        return string.Format(CultureInfo.InvariantCulture, "{0} PSS：{1} Allocate：{2}, Reserved：{3}, UnusedReserved：{4}, Tarsel：{5}",
            info, PlatformToGame.GetAppUsedMemoryString(), (float)allocated, (float)gc.TotalCommittedBytes, (float)Math.Max(0, gc.TotalCommittedBytes - allocated), (float)gc.HeapSizeBytes);
    }

    public static void LogMemoryInfo(string info) => Log.Warning(MemoryInfo(info));

    public static void StartProfile(string tag)
    {
        // An unknown tag yields an empty point, and a known one keeps its totals. Starting again
        // before EndProfile discards the earlier start time.
        profiles.TryGetValue(tag, out var point);
        point.lastRecorded = Stopwatch.GetTimestamp();
        profiles[tag] = point;
    }

    public static void EndProfile(string tag)
    {
        if (!profiles.TryGetValue(tag, out var point)) return;
        // The start time stays stored, so each EndProfile needs its own StartProfile; otherwise
        // the same stretch is counted again. Two calls of 2 and 4 ms give a total of 6 ms and an
        // average of 3 ms.
        point.totalTime += Stopwatch.GetElapsedTime(point.lastRecorded);
        point.totalCalls++;
        profiles[tag] = point;
    }

    /// <summary>Logs the tag's result and forgets it.</summary>
    public static void PrintResults(string tag)
    {
        if (profiles.Remove(tag, out var point)) Log.Warning(ResultOf(tag, point));
    }

    public static void PrintResults()
    {
        var text = new StringBuilder("============================\n\t\t\t\tProfile results:\n============================\n");
        foreach (var (tag, point) in profiles)
        {
            // A tag that was started but never ended has no calls to divide by.
            if (point.totalCalls > 0) text.Append(ResultOf(tag, point));
        }
        text.Append(CultureInfo.InvariantCulture, $"\n\n============================\n\t\tTotal runtime: {(UtcNow - startTime).TotalSeconds:F3} seconds\n============================");
        Log.Warning(text.ToString());
    }

    private static string ResultOf(string tag, ProfilePoint point)
    {
        var seconds = point.totalTime.TotalSeconds;
        return string.Create(CultureInfo.InvariantCulture,
            $"\nProfile {tag} took {seconds:F9} seconds to complete over {point.totalCalls} iteration{(point.totalCalls == 1 ? "" : "s")}, averaging {seconds / point.totalCalls:F9} seconds per call");
    }

    public static void Reset()
    {
        profiles.Clear();
        startTime = UtcNow;
    }
}
