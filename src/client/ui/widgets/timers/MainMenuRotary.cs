/*
 * Shows the time until a server timestamp, refreshed about once a second, and hides label and
 * background while more than the configured number of seconds is left. OnCreated finds the objects
 * and the limit, and init supplies the end.
 */
using Common;

namespace Mirad;

/// <summary>The countdown below an entry of the main menu. Only visible shortly before the end.</summary>
public sealed class MainMenuRotary : Behaviour
{
    private const float RefreshInterval = 1;

    private Text? timeText;
    private GameObject? bgObj;
    private int endTime, showTextTime;
    /// <summary>
    /// Starts at the full interval, so the first frame already refreshes.
    /// </summary>
    private float delayTime = RefreshInterval;

    /// <param name="time">The end in server time.</param>
    public void init(int time) => endTime = time;

    protected override void OnCreated()
    {
        timeText = LuaCallCS.GetText(Transform, "Text/counter");
        bgObj = LuaCallCS.GetChildObject(Transform, "bg");
        showTextTime = LuaCallCS.GetGlobalSetupParam("countdownTime");
    }

    protected override void OnFrame()
    {
        delayTime += Clock.Delta;
        if (delayTime < RefreshInterval) return;
        delayTime = 0;
        var left = endTime - (int)LuaScriptManager.GetInstance().serverTime;
        var near = left <= showTextTime;
        KivoUtils.SetActiveSelf(bgObj, near);
        LuaCallCS.SetActive(timeText, near);
        if (near) LuaCallCS.SetText(timeText, Written(new TimeSpell(left)));
    }

    /// <summary>
    /// Days and hours are rounded up: 172801 seconds give 3 days, and 3601 give 2 hours. At 0 or
    /// below, the closing text stays visible.
    /// </summary>
    private static string Written(TimeSpell left) => left.Total switch
    {
        >= 2 * TimeSpell.Day => left.Begun(TimeSpell.Day) + LuaCallCS.GetStringByName("arti_day"),
        >= TimeSpell.Hour => left.Begun(TimeSpell.Hour) + LuaCallCS.GetStringByName("HourText"),
        > 0 => $"{left.Minutes:D2}:{left.Seconds:D2}",
        _ => LuaCallCS.String0("BranchAuto1396"),
    };
}
