using Common;
using Mirad;

namespace Tamsik.Update.Log;

/// <summary>What the update has to say, for whoever wants to know why it ended as it did. Any thread.</summary>
public static class UpdateLog
{
    public static void DEBUG_LOG(string text) => ULogFile.sharedInstance.LogEx(LogFile.LaunchLog, text);

    public static void WARN_LOG(string text) => ULogFile.sharedInstance.LogWarningEx(LogFile.LaunchLog, text);

    public static void ERROR_LOG(string text) => ULogFile.sharedInstance.LogErrorEx(LogFile.LaunchLog, text);

    public static void EXCEPTION_LOG(Exception exception) => ULogFile.sharedInstance.LogExceptionEx(LogFile.LaunchLog, exception);
}
