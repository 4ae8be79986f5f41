namespace Mirad;

/// <summary>A number of seconds, and the ways in which labels write it.</summary>
internal readonly record struct TimeSpell(int Total)
{
    public const int Minute = 60, Hour = 3600, Day = 86400;

    public int Days => Total / Day;
    public int AllHours => Total / Hour;
    public int Hours => Total % Day / Hour;
    public int Minutes => Total % Hour / Minute;
    public int Seconds => Total % Minute;

    /// <summary>The number of units, rounded up.</summary>
    public int Begun(int unit) => (Total + unit - 1) / unit;

    public string AsClock() => $"{AllHours:D2}:{Minutes:D2}:{Seconds:D2}";

    /// <summary>The time in words. From an hour on, only in its largest unit.</summary>
    /// <param name="roundedUpKey">The text for hours that were rounded up.</param>
    public string InWords(string roundedUpKey) => Total switch
    {
        >= Day => LuaCallCS.String1("Recharge_Lxdl_Text", Days),
        >= Hour => Minutes > Minute / 2 ? LuaCallCS.String1(roundedUpKey, Begun(Hour)) : LuaCallCS.String1("BranchAuto1422", AllHours),
        >= Minute => LuaCallCS.String1("WildAuto_Desc23", Minutes) + LuaCallCS.String1("WildAuto_Desc22", Seconds),
        _ => LuaCallCS.String1("WildAuto_Desc22", Seconds),
    };

    /// <summary>Writes it as the countdowns do.</summary>
    /// <param name="style">0 as a clock, 1 in words within the pattern. Any other leaves the label alone.</param>
    public void Show(Text? label, int style, string pattern, string roundedUpKey, bool warns)
    {
        if (label == null || style is not (0 or 1)) return;
        var words = style == 0 ? AsClock() : string.Format(pattern, InWords(roundedUpKey));
        label.Value = warns ? $"<color=red>{words}</color>" : words;
    }
}
