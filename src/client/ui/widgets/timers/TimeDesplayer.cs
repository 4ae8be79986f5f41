namespace Mirad;

/// <summary>Shows a countdown in real time, which continues while the game is suspended, and calls a script function at the end.</summary>
public sealed class TimeDesplayer : Behaviour
{
    private const int FramesBetweenRefreshes = 29;

    /// <summary>0 for digits, 1 for words.</summary>
    public int styleType;

    /// <summary>The initial number of seconds.</summary>
    public float desplayTime;
    public Text? desplayLable;

    /// <summary>The pattern for the time in words.</summary>
    public string showStringFormat = "{0}";

    /// <summary>The label is red from this number of seconds on.</summary>
    public float warnningTime;

    [NotData] public LuaFunction? endCallback;

    private DateTime? startCheck;
    private int count;

    public void SetDesplayFormat(string s) => showStringFormat = s;

    /// <returns>True if it is running.</returns>
    public bool SetTime(float time, Text? lable, LuaFunction? luaFunc = null, int showType = 0)
    {
        (desplayTime, desplayLable, endCallback, styleType) = (time, lable, luaFunc, showType);
        return CheckState();
    }

    /// <summary>Starts the countdown, if it has a time and a label.</summary>
    public bool CheckState()
    {
        Enabled = desplayTime > 0 && desplayLable != null;
        if (!Enabled) return false;
        startCheck = WallClock.Now;
        Refresh(startCheck.Value);
        return true;
    }

    public void SetLabel(float show) =>
        new TimeSpell((int)Math.Max(0, show)).Show(desplayLable, styleType, showStringFormat, "AutoExport852", Math.Max(0, show) <= warnningTime);

    public void TimeEnd()
    {
        using var ended = endCallback;
        (desplayTime, desplayLable, endCallback, Enabled) = (0, null, null, false);
        ended?.Tell();
    }

    protected override void OnFrame()
    {
        if (startCheck is not { } start) CheckState();
        else if (--count <= 0) Refresh(start);
    }

    private void Refresh(DateTime start)
    {
        count = FramesBetweenRefreshes;
        var left = desplayTime - WallClock.SecondsSince(start);
        SetLabel(left);
        if (left <= 0) TimeEnd();
    }
}
