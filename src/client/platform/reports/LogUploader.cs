using Common;

namespace Mirad;

/// <summary>Hands the errors that earlier runs logged to the <see cref="CrashReporter"/>, and clears their logs away.</summary>
public static class LogUploader
{
    /// <summary>So many of the last runs are looked at.</summary>
    private const int KMaxLog = 5;

    public static string UserInfo =>
        $"SystemInfo :deviceName: {Device.Name} DeviceVendor: {Device.GraphicsVendor} operatingSystem: {Device.OperatingSystem}  "
        + $"Memory: system[{Device.Memory}], graphic[{Device.GraphicsMemory}]\nuserInfo: {StoredSettings.GetText("m_platformAccount")}";

    private static string KLogPath => LogFile.ROOT;

    /// <summary>Whether there was anything to send.</summary>
    public static bool AutoUploadLog()
    {
        var hasErrors = HasUplogData();
        if (hasErrors)
            SubmitLogs();
        else
            ClearLog();
        return hasErrors;
    }

    public static bool HasUplogData() => GetLogDirs().Any(run => ErrorLogsOf(run).Any());

    /// <summary>The folders of the runs. Their names are times, so this run's comes last.</summary>
    public static string[] GetLogDirs() => Directory.Exists(KLogPath) ? [.. Directory.GetDirectories(KLogPath).Order(StringComparer.Ordinal)] : [];

    public static void SubmitLogs()
    {
        ULogFile.sharedInstance.CloseStreams();
        foreach (var run in GetLogDirs().TakeLast(KMaxLog))
            foreach (var file in ErrorLogsOf(run)) Submit(file, $"{Path.GetFileName(run)}/{Path.GetFileName(file)}");
        ClearLog();
    }

    /// <summary>Leaves only this run's folder.</summary>
    public static void ClearLog()
    {
        foreach (var run in GetLogDirs().SkipLast(1)) FileUtils.RemoveTree(run, true);
    }

    /// <summary>Keeps an exception for the next start to send. From any thread.</summary>
    public static void OnDebugLogCallbackHandler(string name, string stack, LogType type)
    {
        // Not as an error, which would be heard twice: the engine's log or .NET itself has already told of the exception.
        if (type == LogType.Exception)
            ULogFile.sharedInstance.LogEx(LogFile.UnHandleException, $"{name}\n Time Info : {Clock.Time}/{Clock.Frame}\n{stack}");
    }

    // Only the file name is compared, since the path may contain the same words.
    private static IEnumerable<string> ErrorLogsOf(string run) => Directory.EnumerateFiles(run).Order(StringComparer.Ordinal)
        .Where(file => Path.GetFileName(file) is var name && (name.Contains(LogFile.Exception) || name.Contains(LogFile.ErrorLog)));

    private static void Submit(string file, string origin)
    {
        try
        {
            using var reader = new StreamReader(new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite));
            if (reader.ReadToEnd() is { Length: > 0 } text) CrashReporter.Report("log", text, origin);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            ULogFile.sharedInstance.LogExceptionEx(LogFile.Exception, e);
        }
    }
}
