namespace Mirad;

/// <summary>A duration in seconds, with its display formats.</summary>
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

    /// <summary>The time in words. From one hour on, only in the largest unit.</summary>
    /// <param name="roundedUpKey">The key of the text for hours that were rounded up.</param>
    public string InWords(string roundedUpKey) => Total switch
    {
        >= Day => LuaCallCS.String1("Recharge_Lxdl_Text", Days),
        >= Hour => Minutes > Minute / 2 ? LuaCallCS.String1(roundedUpKey, Begun(Hour)) : LuaCallCS.String1("BranchAuto1422", AllHours),
        >= Minute => LuaCallCS.String1("WildAuto_Desc23", Minutes) + LuaCallCS.String1("WildAuto_Desc22", Seconds),
        _ => LuaCallCS.String1("WildAuto_Desc22", Seconds),
    };

    /// <summary>Shows the time on a label.</summary>
    /// <param name="style">0 for digits, 1 for words in the pattern. Others don't change the label.</param>
    public void Show(Text? label, int style, string pattern, string roundedUpKey, bool warns)
    {
        if (label == null || style is not (0 or 1)) return;
        var words = style == 0 ? AsClock() : Fill(pattern, InWords(roundedUpKey));
        label.Value = warns ? $"<color=red>{words}</color>" : words;
    }

    // With an invalid pattern, the countdown continues, because a script waits for its end.
    private static string Fill(string pattern, string words)
    {
        try
        {
            return string.Format(pattern, words);
        }
        catch (Exception e) when (e is FormatException or ArgumentNullException)
        {
            Log.Error($"A countdown has the invalid pattern \"{pattern}\".");
            return words;
        }
    }
}
