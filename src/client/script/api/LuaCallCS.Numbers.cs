/*
 * Turns numbers, attribute values and times into the texts that panels show, and converts dates
 * and single bits for scripts. Large numbers are shortened by tiers, which are read from the setup
 * table at the first use and then kept in a static list; the display ways of attributes are kept
 * likewise. Times come in as seconds, and each format has its own rule for leaving out or rounding
 * units. Plain numbers use the invariant culture, so the decimal sign doesn't depend on the
 * device.
 */
using System.Globalization;

namespace Mirad;

/// <summary>Formats numbers, times and attributes for display.</summary>
public static partial class LuaCallCS
{
    /// <summary>A number within this range is divided and gets a suffix: 12.3K.</summary>
    private readonly record struct BigValue(ulong From, ulong To, ulong Divisor, char Suffix);

    private static List<BigValue>? BigValueList;
    private static Dictionary<int, int>? m_attrShowWay;

    /// <summary>
    /// Built once. Even an empty result is kept, so the setup table must be loaded before the first
    /// number is formatted.
    /// </summary>
    private static List<BigValue> BigValues => BigValueList ??= ReadyBigValueConfig();

    /// <summary>
    /// Reads up to nine rows, numbered from 01. It stops at the first one that is missing or
    /// incomplete, so rows after a gap are ignored.
    /// </summary>
    private static List<BigValue> ReadyBigValueConfig()
    {
        const int mostDigits = 16;
        var tiers = new List<BigValue>();
        for (var tier = 1; tier <= 9; tier++)
        {
            if (globalSetupTextData.Get("BigValue_Abbreviation0" + tier) is not { Param: [var suffix, ..], Param2: [[var from, var to, ..], ..] })
                break;
            // The table gives the range in digits. For tier 1, from 5 and to 7 cover 10,000 up to
            // but not including 10,000,000, divided by 1000. Each further tier divides by another
            // 1000, and an end of 16 digits or more means no upper limit.
            tiers.Add(new((ulong)Math.Pow(10, from - 1), to >= mostDigits ? ulong.MaxValue
                : (ulong)Math.Pow(10, to), (ulong)Math.Pow(1000, tier), suffix));
        }
        return tiers;
    }

    /// <summary>Abbreviates a large number. Rounds down.</summary>
    public static string BigNumberFormat(ulong n)
    {
        // The first matching tier wins, so overlapping ranges are decided by row order. Numbers
        // outside all tiers are written in full.
        foreach (var tier in BigValues)
            if (n >= tier.From && n < tier.To) return Shorten(n, tier);
        return n.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>
    /// Cuts after one decimal by truncating ten times the quotient: 12,345 with divisor 1000 gives
    /// 123, then 12.3. A zero decimal is left out, so 12,000 becomes 12 and the suffix.
    /// </summary>
    private static string Shorten(ulong n, BigValue tier) =>
        (Math.Truncate((double)((float)n * 10 / tier.Divisor)) / 10).ToString("0.#", CultureInfo.InvariantCulture) + tier.Suffix;

    public static string GetRankNumberString(ulong value) => BigNumberFormat(value);
    public static string GetRankExpNumberString(ulong value) => BigNumberFormat(value);
    public static string GetExpSliderNumberString(ulong value) => BigNumberFormat(value);
    public static string GetDragonNumberString(ulong value) => BigNumberFormat(value);
    /// <summary>
    /// Halves go to the even neighbour, so 2.5 becomes 2 and 3.5 becomes 4. Negative results and
    /// values too large for ulong throw an OverflowException.
    /// </summary>
    public static string GetNumberString(double value) => BigNumberFormat(checked((ulong)Math.Round(value, MidpointRounding.ToEven)));

    public static string GetExpAdditionNumberString(ulong value)
    {
        const ulong shownInFull = 100_000_000_000;
        // From 100 billion on, the second tier is used whatever its own range says, so
        // 123,456,789,000 becomes 123456.7 and its suffix. With fewer than two tiers the number
        // stays in full.
        return value < shownInFull || BigValues.Count < 2 ? value.ToString(CultureInfo.InvariantCulture) : Shorten(value, BigValues[1]);
    }

    /// <summary>
    /// Drops the fraction, so 2 of 3 counts as 66, while the next method keeps up to two decimals
    /// and gives 66.67%.
    /// </summary>
    public static string GetPercent(float dividend, float divisor) => DisplayFormat.Of(MathF.Floor(Percentage(dividend, divisor))) + "%";
    public static string GetPercentFloor(float dividend, float divisor) => GetFormatNumber(Percentage(dividend, divisor)) + "%";

    // Panels also ask while the total is still 0.
    private static float Percentage(float part, float total) => total == 0 ? 0 : part / total * 100;

    public static string GetFormatNumber(float value) => value.ToString("0.##", CultureInfo.InvariantCulture);

    /// <summary>
    /// Ways to read the stored integer. 2500 shows as 25% in ten-thousandths; as a rating it is
    /// 2500 of 2500 + 10000, which is 20%, and so stays below 100% however high it gets.
    /// </summary>
    private const int InTenThousandths = 1, Rating = 2;

    /// <summary>How an attribute's value is formatted; 0 is without conversion.</summary>
    private static int ShowWay(int id)
    {
        if (m_attrShowWay is null)
        {
            // Nothing is cached while the row is missing, so the next call tries again.
            if (globalSetupTextData.Get("AttributeShowWay")?.Param2 is not { } ways) return 0;
            m_attrShowWay = [];
            // Entries are pairs of attribute id and way. TryAdd keeps the first pair if an id is
            // listed twice, where Add would throw.
            foreach (var entry in ways) m_attrShowWay.TryAdd(entry[0], entry[1]);
        }
        return m_attrShowWay.GetValueOrDefault(id);
    }

    /// <summary>The formatted value of an attribute.</summary>
    public static string GetAttrStr(int attrId, int value) => ShowWay(attrId) switch
    {
        Rating => GetPercentFloor(value, value + 10000),
        InTenThousandths => GetPercentFloor(value, 10000),
        _ => value.ToString(CultureInfo.InvariantCulture),
    };

    public static float GetAttrValue(int attrId, float value) => ShowWay(attrId) switch
    {
        Rating => MathF.Floor(Percentage(value, value + 10000)) / 100,
        InTenThousandths => MathF.Floor(value / 100 * 100) / 100,
        _ => value,
    };

    // Units for times in whole seconds.

    private const int Minute = 60, Hour = 3600, Day = 86400;

    /// <summary>Minutes and seconds; hours are omitted.</summary>
    public static string CovertTimeToString(int sec) => sec < 1 ? "00:00" : $"{sec % Hour / Minute:D2}:{sec % Minute:D2}";
    /// <summary>
    /// Hours run on past a day: 90,061 seconds give 25:01:01. The next format wraps them and drops
    /// the seconds, giving 01:01.
    /// </summary>
    public static string CovertTimeToStringEx(int sec) => sec < 1 ? "00:00:00" : $"{sec / Hour:D2}:{sec % Hour / Minute:D2}:{sec % Minute:D2}";
    public static string ConvertTimeToStringExEx(int sec) => sec < 1 ? "00:00" : $"{sec % Day / Hour:D2}:{sec % Hour / Minute:D2}";

    /// <summary>
    /// The order of the cases matters: the last one takes what is left, from one hour to just under
    /// two days, in whole hours up to 47. From two days on, one is added to the whole days, so
    /// 172,800 seconds show 3.
    /// </summary>
    public static string FromatTimeStrForMainCity(int sec) => sec switch
    {
        < 1 => "",
        >= 2 * Day => sec / Day + 1 + String0("arti_day"),
        < Hour => $"{sec / Minute:D2}:{sec % Minute:D2}",
        _ => sec / Hour + String0("HourText"),
    };

    public static string FromatTimeStrForBattleUIScene(int sec)
    {
        if (sec >= Day) return String1("Recharge_Lxdl_Text", sec / Day);
        var minutes = sec % Hour / Minute;
        // More than 30 minutes count as another hour: 5400 seconds show 1, 5460 show 2.
        if (sec >= Hour) return sec / Hour + (minutes > 30 ? 1 : 0) + String0("HourText");
        var seconds = String1("WildAuto_Desc22", sec % Minute);
        return sec >= Minute ? String1("WildAuto_Desc23", minutes) + seconds : seconds;
    }

    public static string GetTimeHMString(float sec)
    {
        // Negative times count as 0. Hours aren't wrapped at a day, and seconds are dropped.
        double left = Math.Max(sec, 0);
        return String2("AutoExport1000", Math.Floor(left / Hour), Math.Floor(left % Hour / Minute));
    }

    /// <summary>Converts a date in the player's time zone to seconds since 1970.</summary>
    public static double GetLuaTime(string opentime)
    {
        // Dates have the year first in all data.
        var time = DateTime.Parse(opentime, CultureInfo.InvariantCulture);
        // Seclocal is subtracted because the text is local time. With a value of 28,800,
        // 2000-01-01 08:00 gives 946,684,800. Text that is no date throws a FormatException.
        return (time - DateTime.UnixEpoch).TotalSeconds - LuaScriptManager.GetInstance().Seclocal;
    }

    /// <summary>
    /// Takes the parts as they are, without the time zone step of GetLuaTime. Impossible dates,
    /// such as month 13, throw.
    /// </summary>
    public static long GetTimeTotalSec(int year, int month, int day, int hour, int minute, int second) =>
        (long)(new DateTime(year, month, day, hour, minute, second) - DateTime.UnixEpoch).TotalSeconds;

    public static bool IsTrueBitNumPosAnd1(uint num, byte pos)
    {
        // Positions count from 0 at the lowest bit, so 5 has bits 0 and 2. The limit is needed
        // because C# uses just the low five bits of a shift count: 32 would test bit 0.
        if (pos < 32) return (num >> pos & 1) != 0;
        Log.Error("IsBitPosAndTrue Argument out of index:" + pos);
        return false;
    }

    public static uint SetBitNumPosOr1(uint num, byte pos)
    {
        if (pos < 32) return num | 1u << pos;
        Log.Error("GetBitPosOrNum Argument out of index:" + pos);
        // An invalid position gives 0 and not the number passed in, so a caller that stores the
        // result loses its other bits.
        return 0;
    }
}
