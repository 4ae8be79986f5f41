/*
 * Keeps either a timestamp on the server's clock or a local number of remaining seconds, and
 * writes it into the text in one of several formats. Init chooses the time source and shows the
 * first value at once; after that OnFrame drives Tick, which refreshes every half second. When a
 * countdown reaches 0, Tick stops the timer and calls the script function. That function is kept
 * afterwards, so a later countdown calls it again unless it is replaced.
 */
using static Mirad.LuaCallCS;

namespace Mirad;

/// <summary>Shows a timer that counts down or up, in the text on the same object. Not updated while it is hidden.</summary>
public sealed class UITimer : Behaviour
{
    public enum TimerType
    {
        Second = 0, MinuteSecond = 1, HourMinuteSecond = 2, DayHourMinuteSecond = 3,
        MainMenuTimeModel = 4, OnlySecond = 5, RemainTime_DHMS = 6, RemainTime_DHM = 7,
    }

    /// <summary>Up to this number of seconds, the frame time is used, above it the server's clock.</summary>
    private const double MaxLocalTime = 20;

    private const float RefreshInterval = 0.5f;

    private Text? m_Text;
    private string m_PatternStr = "";
    private TimerType m_CurType;
    private bool m_IsIncrease, m_IsInit;
    private bool m_useServerTime = true;

    /// <summary>The start or end in server time, or else the seconds left.</summary>
    private double m_Time;
    private float m_intervalTime;
    private LuaFunction? m_endLuaFunc;

    private static double ServerTime => LuaScriptManager.GetInstance().serverTime;

    /// <param name="str">The pattern for the numbers, the largest unit first.</param>
    /// <param name="time">The seconds left, or the elapsed seconds when counting up.</param>
    public void Init(string str, double time, int type = 0, bool increase = false)
    {
        (m_PatternStr, m_CurType, m_IsIncrease) = (str, (TimerType)type, increase);
        m_useServerTime = increase || time > MaxLocalTime;
        // At server time 1000, counting up from 60 stores the start 940, and counting down from 60
        // stores the end 1060. A countdown from 15 stores just 15, which Tick reduces.
        m_Time = increase ? ServerTime - time : m_useServerTime ? ServerTime + time : time;
        (m_Text, m_IsInit, m_intervalTime) = (Get<Text>(), true, 0);
        // Shows the value without waiting for a frame. A countdown from 0 ends inside this call,
        // so its end function must be set before Init.
        Tick(0);
    }

    public void SetEndLuaFunction(LuaFunction? func) => m_endLuaFunc = func;

    /// <summary>
    /// Sets the time so that GetTime gives 0 at this moment, whether counting up or down.
    /// </summary>
    public void Stop() => (m_IsInit, m_Time) = (false, m_useServerTime ? ServerTime : 0);

    public void StopAndCallEndFunc()
    {
        // Stopped first, so that the script can call Init again from the end function without the
        // new timer being stopped.
        Stop();
        m_endLuaFunc?.Tell();
    }

    public double GetTime() => m_IsIncrease ? ServerTime - m_Time : m_useServerTime ? m_Time - ServerTime : m_Time;

    protected override void OnFrame()
    {
        if (m_IsInit && m_Text != null && m_Text.IsActiveAndEnabled) Tick(Clock.Delta);
    }

    private void Tick(float dt)
    {
        // Reduced in each call, even when the display isn't due, or the time between refreshes
        // would be lost.
        if (!m_useServerTime) m_Time -= dt;
        m_intervalTime -= dt;
        if (m_intervalTime > 0) return;
        m_intervalTime = RefreshInterval;
        // A countdown on the server's clock is rounded to the nearest second, so it ends at about
        // half a second left; the other modes round down. A time already past counts as 0.
        var seconds = (int)Math.Max(0, m_useServerTime && !m_IsIncrease ? Math.Round(GetTime()) : Math.Floor(GetTime()));
        Show(new TimeSpell(seconds));
        if (seconds < 1 && !m_IsIncrease) StopAndCallEndFunc();
    }

    private void Show(TimeSpell time)
    {
        // A pattern that doesn't fit the pieces throws here. It is caught so that Tick still
        // reaches the end check and the script gets its call.
        try
        {
            if (m_Text != null && Written(time) is { } words) m_Text.Value = words;
        }
        catch (Exception e)
        {
            var problem = $"UITimer异常 text={m_PatternStr}{e}"; // "UITimer exception"
            Log.Error(problem, this);
            PlatformToGame.ReportCrash(problem);
        }
    }

    /// <summary>
    /// Null for an unknown type leaves the text unchanged. Without a day field the hours run on:
    /// 90000 seconds give 25, 00, 00 as HourMinuteSecond, but 1, 01, 00, 00 with days.
    /// </summary>
    private string? Written(TimeSpell t) => m_CurType switch
    {
        TimerType.Second => InPattern(Two(t.Seconds)),
        TimerType.MinuteSecond => InPattern(Two(t.Minutes), Two(t.Seconds)),
        TimerType.HourMinuteSecond => InPattern(Two(t.AllHours), Two(t.Minutes), Two(t.Seconds)),
        TimerType.DayHourMinuteSecond => InPattern(t.Days, Two(t.Hours), Two(t.Minutes), Two(t.Seconds)),
        TimerType.MainMenuTimeModel => Roughly(t),
        TimerType.OnlySecond => InPattern(t.Seconds),
        TimerType.RemainTime_DHMS => InPattern(ToTheSecond(t)),
        TimerType.RemainTime_DHM => InPattern(ToTheMinute(t)),
        _ => null,
    };

    private string InPattern(params ReadOnlySpan<object?> pieces) => string.Format(m_PatternStr, pieces);

    private static string Two(int number) => number.ToString("D2");

    /// <summary>
    /// The limits themselves belong to the smaller unit: 172800 seconds are shown as 48 hours,
    /// 172801 as 3 days.
    /// </summary>
    private static string Roughly(TimeSpell t) => t.Total switch
    {
        > 2 * TimeSpell.Day => String1("Recharge_Lxdl_Text", t.Begun(TimeSpell.Day)),
        > TimeSpell.Hour => String1("BranchAuto1422", t.Begun(TimeSpell.Hour)),
        > 0 => $"{t.Total / TimeSpell.Minute}:{t.Seconds}",
        _ => String0("BranchAuto1423"),
    };

    private static string ToTheSecond(TimeSpell t) => t.Total switch
    {
        >= TimeSpell.Day => String4("BranchAuto1424", t.Days, t.Hours, t.Minutes, t.Seconds),
        >= TimeSpell.Hour => String3("BranchAuto1425", t.Hours, t.Minutes, t.Seconds),
        >= TimeSpell.Minute => String2("BranchAuto1426", t.Minutes, t.Seconds),
        _ => String1("BranchAuto1427", t.Seconds),
    };

    /// <summary>
    /// Seconds are dropped, so anything below a minute gives 0 minutes.
    /// </summary>
    private static string ToTheMinute(TimeSpell t) => t.Total switch
    {
        >= TimeSpell.Day => String3("BranchAuto1428", t.Days, t.Hours, t.Minutes),
        >= TimeSpell.Hour => String2("BranchAuto1429", t.Hours, t.Minutes),
        _ => String1("BranchAuto1430", t.Minutes),
    };
}
