namespace Mirad;

/// <summary>The scripts' clock is synchronised with the server, and displayed in the player's time zone.</summary>
public sealed partial class LuaScriptManager
{
    private const int Day = 86400, Week = 7 * Day;

    /// <summary>Sets the scripts' clock, in seconds since 1970. Ignored before it exists.</summary>
    public void SetLuaServerTime(int time)
    {
        if (timeSetRef is null) return;
        m_serverTime = time;
        timeSetRef.Tell(time);
    }

    private long LocalSeconds => (long)Math.Round(m_serverTime + seclocal, MidpointRounding.ToEven);

    public int SecOfDay() => (int)(LocalSeconds % Day);

    /// <summary>0 is Sunday.</summary>
    public int DayOfWeek()
    {
        const int thursday = 4; // The first day of 1970.
        return (int)(LocalSeconds % Week / Day + thursday) % 7;
    }

    private void BindTimer()
    {
        using var timer = Get_G_Table("timer");
        if (timer is null) return;
        timeUpdateRef = timer.Get<LuaFunction>("update");
        timeSetRef = timer.Get<LuaFunction>("set_cur_ser_time");
        collectRef = timer.Get<LuaFunction>("call_collect");
        using var setZone = timer.Get<LuaFunction>("seclocal");
        setZone?.TellNumber(seclocal);
    }
}
