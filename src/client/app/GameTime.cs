using System.Globalization;
using Mirad;

namespace Common;

/// <summary>The game clock, which stops while the game is paused, and the server's clock as last set by the scripts.</summary>
public static class GameTime
{
    public const uint oneDaySecond = 86400;

    /// <summary>Seconds from the first day of year 0 to 1970: the server counts from there.</summary>
    public const ulong daysFrom = 62167219200;

    public const string StrTimeZero = "00:00";

    /// <summary>Interval counters that <see cref="Tick"/> keeps current; scripts add them.</summary>
    public static List<TimeIntervalConter> lstInterCounter = [];

    /// <summary>Seconds between two ticks that do work.</summary>
    public static float waitTickTime = 5;

    private static readonly DateTime beginAt = new(1970, 1, 1);
    private static readonly List<TimeAction> actions = [];
    private static int m_frameFreeze;
    private static ulong lastGameTime;
    private static ulong lastSystemTime;
    private static long gameStartTime;
    private static float nextTickTime;

    public sealed class TimeAction(ActionType type, string timeStr, ulong time, Action action)
    {
        public ActionType type = type;
        public string timeStr = timeStr;

        /// <summary>Server time at which it fires next, in seconds since 1970.</summary>
        public ulong time = time;

        public Action action = action;
    }

    /// <summary>Seconds of play. A float would lose the precision to advance after six days.</summary>
    public static double CurTime { get; set; }

    /// <summary>The game clock in frames of the current target rate.</summary>
    public static int CurFrame => (int)Math.Round(CurTime * App.TargetFrameRate);

    public static float GetFrameRunTime(int frame) => frame / (float)App.TargetFrameRate;

    /// <summary>Any value but 0 stops scaled game time.</summary>
    public static int FrameFreeze
    {
        get => m_frameFreeze;
        set
        {
            m_frameFreeze = value;
            GameSpeed.Set(Holder.Script, value == 0 ? 1 : 0);
        }
    }

    /// <summary>The server's time in seconds since the first day of year 0.</summary>
    public static ulong SetCurTime
    {
        set
        {
            lastGameTime = value - daysFrom;
            lastSystemTime = EngineSeconds;
        }
    }

    /// <summary>The server's time in seconds since 1970.</summary>
    public static ulong GetCurTime => lastGameTime + EngineSeconds - lastSystemTime;

    public static DateTime GetCurDateTime => beginAt.AddSeconds(GetCurTime);

    public static string GetTime()
    {
        var now = GetCurDateTime;
        return string.Format(CultureInfo.InvariantCulture, "GS Time --> Data {0:yyyy/MM/dd} Time {0:HH/mm/ss}", now);
    }

    public static void Startup() => gameStartTime = LocalMilliseconds;

    /// <summary>Local milliseconds since <see cref="Startup"/>.</summary>
    public static double GetNowTimeMillisecond() => LocalMilliseconds - gameStartTime;

    /// <summary>Calls the action every day when the server's clock shows <paramref name="time"/>, such as "00:00". One action for each
    /// type.</summary>
    /// <param name="setTime">The server's current time in seconds since 1970.</param>
    public static void AddFunc(ActionType type, ulong setTime, Action? action, string? time)
    {
        if (action == null || time == null) return;
        actions.RemoveAll(a => a.type == type);
        var at = TimeOnly.Parse(time, CultureInfo.InvariantCulture).ToTimeSpan();
        var wait = CheckTime((at - beginAt.AddSeconds(setTime).TimeOfDay).TotalSeconds);
        actions.Add(new TimeAction(type, time, GetCurTime + wait, action));
    }

    /// <summary>The time as a whole number, after adding the interval until it isn't negative.</summary>
    public static ulong CheckTime(double time, uint TimeInterval = oneDaySecond)
    {
        if (time >= 0) return (ulong)time;
        if (TimeInterval == 0) return 0;
        return (ulong)(time + Math.Ceiling(-time / TimeInterval) * TimeInterval);
    }

    /// <summary>Runs the daily actions that are due, and advances the interval counters. Each advances at most once per tick.</summary>
    public static void Tick()
    {
        if (Clock.Time <= nextTickTime) return;
        nextTickTime = Clock.Time + waitTickTime;
        var now = GetCurTime;
        for (var i = 0; i < actions.Count; i++)
        {
            var due = actions[i];
            if (due.time > now) continue;
            due.action();
            due.time += oneDaySecond;
        }
        foreach (var counter in lstInterCounter)
        {
            if (counter.m_beginTime <= now) counter.m_beginTime += counter.m_intervalSeconds;
        }
    }

    public static TimeSpan GetUtcOffset(DateTime time) => TimeZoneInfo.Local.GetUtcOffset(time);

    private static ulong EngineSeconds => (ulong)Clock.Time;
    private static long LocalMilliseconds => WallClock.LocalNow.Ticks / TimeSpan.TicksPerMillisecond;

    internal static void Reset()
    {
        actions.Clear();
        lstInterCounter.Clear();
        CurTime = nextTickTime = 0;
        lastGameTime = lastSystemTime = 0;
        FrameFreeze = 0;
        GameSpeed.Reset();
    }
}
