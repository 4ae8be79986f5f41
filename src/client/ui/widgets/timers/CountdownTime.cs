namespace Mirad;

/// <summary>Shows a countdown in game time on a label, and calls a script function at 0.</summary>
public sealed class CountdownTime : Behaviour
{
    /// <summary>The seconds left.</summary>
    public int count;
    public Text? TimeLable;

    /// <summary>Runs while this is true.</summary>
    public bool pauseTime = true;

    /// <summary>The label is red from this number of seconds on.</summary>
    public float warnningLimitTime;

    /// <summary>0 for digits, 1 for words.</summary>
    public int showType;

    [NotData] public MapsettingData? m_mapSettingData;

    private string m_des = "{0}";
    private LuaFunction? callback;

    /// <summary>In game time.</summary>
    private float? _end;

    /// <summary>Sets the time limit of the current map, without starting the countdown.</summary>
    public void StartCountdownTime()
    {
        m_mapSettingData = MapsettingData.Get(GameSceneManager.Instance.mapId);
        count = m_mapSettingData?.TimeLimit ?? 0;
    }

    /// <param name="des">The pattern for the time in words.</param>
    public void StartLuaTime(int _count_time, Text? _TimeLable, LuaFunction? luafunc = null, int _showType = 0, string des = "{0}")
    {
        (showType, callback) = (_showType, luafunc ?? callback);
        if (_count_time < 1) return;
        (TimeLable, m_des, pauseTime) = (_TimeLable, des, true);
        _end = Clock.Time + _count_time;
        Show(_count_time);
    }

    // The next panel that uses the label doesn't hear of the end.
    protected override void OnDisabled() => (count, _end) = (0, null);

    protected override void OnFrame()
    {
        if (_end is not { } end || !pauseTime) return;
        var left = (int)MathF.Ceiling(end - Clock.Time);
        if (left == count) return;
        Show(Math.Max(0, left));
        if (left < 1) End();
    }

    private void Show(int seconds)
    {
        count = seconds;
        new TimeSpell(seconds).Show(TimeLable, showType, m_des, "BranchAuto1422", seconds <= warnningLimitTime);
    }

    // The callback is cleared before it is called, because the script may start the next countdown in it.
    private void End()
    {
        using var ended = callback;
        (callback, pauseTime, _end) = (null, false, null);
        ended?.Tell();
    }
}
