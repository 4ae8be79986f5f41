using Serilog;

namespace Mirad.Benchmarks;

/// <summary>The caller's cost of a log entry; the peer is a file sink with an asynchronous wrapper that doesn't drop entries either.</summary>
internal static class LogSpeed
{
    private const int Burst = 100;

    public static IEnumerable<(string Name, Action Ours, Action Peer)> All()
    {
        var folder = Directory.CreateTempSubdirectory("mirad-log").FullName;
        using (var ours = new LogFile(folder) { Enable = true })
        using (var peer = new LoggerConfiguration().WriteTo.Async(to => to.File(folder + "/peer.txt", fileSizeLimitBytes: null), int.MaxValue)
            .CreateLogger())
            yield return ("100 log entries", () =>
            {
                for (var i = 0; i < Burst; i++) ours.LogEx(LogFile.RunningLog, "Loaded {0} of {1}", i, "models/hero");
            }, () =>
            {
                for (var i = 0; i < Burst; i++) peer.Information("Loaded {Count} of {Name}", i, "models/hero");
            }
            );
        Directory.Delete(folder, true);
    }
}
