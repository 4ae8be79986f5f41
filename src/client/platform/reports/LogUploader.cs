using Common;

namespace Mirad;

/// <summary>Passes the errors that earlier runs logged to the <see cref="CrashReporter"/>, and deletes their logs.</summary>
public static class LogUploader
{
    /// <summary>The number of recent runs to check.</summary>
    private const int KMaxLog = 5;

    public static string UserInfo =>
        $"SystemInfo :deviceName: {Device.Name} DeviceVendor: {Device.GraphicsVendor} operatingSystem: {Device.OperatingSystem}  "
        + $"Memory: system[{Device.Memory}], graphic[{Device.GraphicsMemory}]\nuserInfo: {StoredSettings.GetText("m_platformAccount")}";

    private static string KLogPath => LogFile.ROOT;

    /// <summary>True if there was anything to send.</summary>
    public static bool AutoUploadLog()
    {
        var hasErrors = HasUplogData();
        if (hasErrors)
            SubmitLogs();
        else
            ClearLog();
        return hasErrors;
    }

    public static bool HasUplogData() => GetLogDirs().Any(run => ErrorLogsOf(run).Length > 0);

    /// <summary>The folders of all runs, named by their start time.</summary>
    public static string[] GetLogDirs() => Directory.Exists(KLogPath) ? [.. Directory.GetDirectories(KLogPath).Order(StringComparer.Ordinal)] : [];

    public static void SubmitLogs()
    {
        ULogFile.sharedInstance.CloseStreams();
        foreach (var run in GetLogDirs().TakeLast(KMaxLog))
            foreach (var file in ErrorLogsOf(run)) Submit(file, $"{Path.GetFileName(run)}/{Path.GetFileName(file)}");
        ClearLog();
    }

    /// <summary>Deletes all folders except that of this run, where possible.</summary>
    public static void ClearLog()
    {
        // Not the last one by name, because the clock may have been set back.
        var own = Path.GetFileName(ULogFile.sharedInstance.RunFolder);
        foreach (var run in GetLogDirs())
            if (Path.GetFileName(run) != own) FileUtils.TryDeleteFolder(run);
    }

    /// <summary>Stores an exception, to be sent at the next start. Thread-safe.</summary>
    public static void OnDebugLogCallbackHandler(string name, string stack, LogType type)
    {
        // Not logged as an error, which would report it twice: the engine's log or .NET has already done so.
        if (type == LogType.Exception)
            ULogFile.sharedInstance.LogEx(LogFile.UnHandleException, $"{name}\n Time Info : {Clock.Time}/{Clock.Frame}\n{stack}");
    }

    private static string[] ErrorLogsOf(string run)
    {
        try
        {
            // Only the file name is compared, since the path may contain the same words.
            return [.. Directory.EnumerateFiles(run).Order(StringComparer.Ordinal)
                .Where(file => Path.GetFileName(file) is var name && (name.Contains(LogFile.Exception) || name.Contains(LogFile.ErrorLog)))];
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // For example a folder of another user.
            return [];
        }
    }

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
