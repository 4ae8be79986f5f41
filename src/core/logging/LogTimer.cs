using System.Collections;
using System.Globalization;
using Common;
using Mirad.Engine;

namespace Mirad;

/// <summary>Measures durations by name and logs them.</summary>
public class LogTimer
{
    public const string ms_logTimerLog = "LogTimer.Log";

    public readonly record struct TimerData(float startTime, int startFrame);

    private static readonly Dictionary<string, TimerData> ms_logTimerData = [];

    /// <summary>Restarts the timer if the name is in use.</summary>
    public static void StartLogTimer(string logUnitName) =>
        ContainerUtils.DictionaryAdd(ms_logTimerData, logUnitName, new(Clock.RealTime, Clock.Frame));

    public static void EndLogTimer(string logUnitName)
    {
        if (ms_logTimerData.Remove(logUnitName, out var data)) LogToFile(logUnitName, data.startTime, Clock.RealTime);
    }

    /// <summary>A coroutine that measures until the end of the frame.</summary>
    public static IEnumerator LogToFileWaitFrame(string logUnitName, float startLogTime)
    {
        yield return Wait.EndOfFrame;
        LogToFile(logUnitName, startLogTime, Clock.RealTime);
    }

    private static void LogToFile(string logUnitName, float startTime, float endTime) =>
        ULogFile.sharedInstance.LogWarningEx(ms_logTimerLog, string.Create(CultureInfo.InvariantCulture,
            $"{logUnitName} --> Start Time : {startTime}, End Time : {endTime}, Total Time : {endTime - startTime}"));
}
