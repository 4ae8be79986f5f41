/*
 * Hands both the upload request and the log callback to Unbuilt.Report, without any arguments.
 */
namespace Mirad;

/// <summary>Sends the logs of errors.</summary>
public static partial class LogUploader
{
    public static void AutoUploadLog() => Unbuilt.Report();
    public static void OnDebugLogCallbackHandler(string name, string stack, LogType type) => Unbuilt.Report();
}
