/*
 * Queues reports in memory and posts them as web forms. Report only adds to the queue; Update,
 * which has to be called repeatedly, takes the next report once the upload before it has ended.
 * The request runs on the thread pool, while a coroutine waits for its task and logs the result.
 * Reports still waiting when the process ends are lost.
 */
using System.Collections;
using System.Globalization;
using System.Text;
using Common;
using PlatformHelper;

namespace Mirad;

/// <summary>Sends crash and error reports to the operator, one at a time. Main thread only.</summary>
public static class CrashReporter
{
    private static readonly HttpClient Client = new();
    private static readonly Queue<ReportData> s_reports = new();

    private static Task? s_upload;

    /// <summary>The account and the version of its resources.</summary>
    public static string UserInfo => $"{StoredSettings.GetText("m_platformAccount")}/res{GameLocalVersion.Instance.resVersion}";

    /// <summary>
    /// Failed and cancelled tasks count as completed too, so a failure doesn't block the queue.
    /// </summary>
    private static bool s_isUploading => s_upload is { IsCompleted: false };

    public static void AsyncCrash() => CheckCrashReport();

    /// <summary>Reads the engine's crash reports of earlier runs.</summary>
    public static void CheckCrashReport()
    {
        foreach (var crash in CrashReports.TakeAll()) Report("Crash", crash, null);
    }

    public static void Report(LogType logType, string stackTrace) => Report(logType.ToString(), stackTrace, null);

    /// <param name="version_ex">The source of a log.</param>
    public static void Report(string type, string report, string? version_ex) => s_reports.Enqueue(new(WallClock.LocalNow, report, type, version_ex));

    public static void Update(float dt)
    {
        // The upload is checked first, so that a report stays queued while another is sent. The
        // form is built here, on the caller's thread, and s_upload is set before the coroutine
        // starts.
        if (!s_isUploading && s_reports.TryDequeue(out var report))
            Root.coro!.StartTask(CoroSendToServer(s_upload = Post(ServiceAddresses.Reports, FormOf(report))));
    }

    // A failed upload isn't retried.
    private static IEnumerator CoroSendToServer(Task upload)
    {
        while (!upload.IsCompleted) yield return null;
        // A cancelled task, such as after a timeout, has no exception, hence the null checks.
        // Otherwise the cause is inside the task's AggregateException.
        Log.Info(upload.IsCompletedSuccessfully ? "upload log success" : "error" + upload.Exception?.InnerException?.Message);
    }

    /// <summary>
    /// A status such as 500 throws here and so fails the task, as does an unusable address. Nothing
    /// is thrown into Update.
    /// </summary>
    private static Task Post(string url, HttpContent form) => Task.Run(async () =>
    {
        using (form)
        using (var response = await Client.PostAsync(url, form))
            response.EnsureSuccessStatusCode();
    });

    /// <summary>
    /// A report with a source, such as a log, gets a line with that source and the user before its
    /// trace, and its type after the version: "1.2" becomes "1.2_log".
    /// </summary>
    private static MultipartFormDataContent FormOf(ReportData report)
    {
        var version = GameLocalVersion.Instance.appVersion;
        var origin = report.m_param is null ? "" : $"{report.m_param}-->{UserInfo}\n";
        var stack = new StringContent($"{version}\n{App.Platform}\n{origin}{report.m_trace}", Encoding.UTF8, "text/plain");
        return new()
        {
            { stack, "stack", $"{SoftID.id}_{Stamp(report.m_time, "yyyyMMddHHmmss")}.{report.m_type}" },
            { new StringContent(report.m_type), "type" },
            { new StringContent(UserInfo), "user" },
            { new StringContent(Stamp(WallClock.LocalNow, "yyyyMMddHHmmssfff")), "time" },
            { new StringContent(PlatformToGame.GetFreeMemoryString()), "mem_free" },
            { new StringContent(PlatformToGame.GetAppUsedMemoryString()), "mem_used" },
            { new StringContent(report.m_param is null ? version : $"{version}_{report.m_type}"), "version" },
        };
    }

    /// <summary>
    /// The invariant culture keeps the Gregorian year whatever calendar the player's culture uses.
    /// </summary>
    private static string Stamp(DateTime time, string format) => time.ToString(format, CultureInfo.InvariantCulture);

    /// <summary>
    /// The time is that of queueing and names the stack file; the form's "time" is that of sending.
    /// </summary>
    private sealed record ReportData(DateTime m_time, string m_trace, string m_type, string? m_param);
}
