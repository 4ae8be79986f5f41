using Microsoft.Win32.SafeHandles;

namespace Mirad.Tests;

/// <summary>The threads beside the test's own: sockets, downloads, files, and the servers that a test runs.</summary>
internal static class OtherThreads
{
    private const string Folder = "/proc/self/task";
    private const int LongestWait = 2000; // Milliseconds.

    private static readonly Dictionary<string, SafeFileHandle> s_states = [];

    /// <summary>
    /// Waits until they have done what they can do by now. A test's clock runs much faster than the real one, so that on a busy machine
    /// their answers would come too late for the game.
    /// </summary>
    public static void Finish()
    {
        if (!Directory.Exists(Folder))
        {
            Thread.Sleep(1);
            return;
        }
        // One that was still asleep when it was looked at may have been woken by the next. And one that never rests must not hold the test.
        var end = Environment.TickCount64 + LongestWait;
        for (var idle = 0; idle < 2 && Environment.TickCount64 < end;)
        {
            if (IsAnyBusy()) (idle, _) = (0, Thread.Yield());
            else idle++;
        }
    }

    private static bool IsAnyBusy()
    {
        var busy = 0;
        foreach (var thread in Directory.EnumerateDirectories(Folder))
        {
            if (IsBusy(thread)) busy++;
        }
        return busy > 1; // The test itself is one.
    }

    private static bool IsBusy(string thread)
    {
        try
        {
            if (!s_states.TryGetValue(thread, out var file)) s_states[thread] = file = System.IO.File.OpenHandle(thread + "/stat");
            Span<byte> line = stackalloc byte[64];
            line = line[..RandomAccess.Read(file, line, 0)];
            // The runtime's compiler holds up nobody.
            return line[line.LastIndexOf((byte)')') + 2] is (byte)'R' or (byte)'D' && line.IndexOf(".NET Tiered"u8) < 0;
        }
        catch (IOException)
        {
            if (s_states.Remove(thread, out var ended)) ended.Dispose();
            return false;
        }
    }
}
