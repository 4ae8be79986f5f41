/*
 * Looks up texts by key, fills their placeholders, and checks, shortens or censors strings; it
 * also parses colours and switches the language. String1 to String8 get the text from String0 and
 * pass it to Fill, where the GetString variants also end, though they take the format itself
 * instead of a key. Fill returns the unfilled text when the format is faulty. The methods keep no
 * state here: texts come from TextManager, and blocked words and loading tips from data tables
 * that are read on each call.
 */
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;
using Common;

namespace Mirad;

/// <summary>Text functions: look-up by key, formatting, truncation and validation. Numbers in braces are placeholders for arguments.</summary>
public static partial class LuaCallCS
{
    /// <summary>The text for a key; empty if it is unknown.</summary>
    public static string String0(string? key) => string.IsNullOrEmpty(key) ? "" : TextManager.Instance.GetStringByName(key);

    /// <summary>
    /// In this family {0} is the first value after the key. Surplus values are ignored, but a
    /// placeholder without a value makes Fill log an error and return the text with its braces.
    /// </summary>
    public static string String1(string? key, object? a) => Fill(String0(key), a);
    public static string String2(string? key, object? a, object? b) => Fill(String0(key), a, b);
    public static string String3(string? key, object? a, object? b, object? c) => Fill(String0(key), a, b, c);
    public static string String4(string? key, object? a, object? b, object? c, object? d) => Fill(String0(key), a, b, c, d);
    public static string String5(string? key, object? a, object? b, object? c, object? d, object? e) => Fill(String0(key), a, b, c, d, e);
    public static string String6(string? key, object? a, object? b, object? c, object? d, object? e, object? f) =>
        Fill(String0(key), a, b, c, d, e, f);
    public static string String7(string? key, object? a, object? b, object? c, object? d, object? e, object? f, object? g) =>
        Fill(String0(key), a, b, c, d, e, f, g);
    public static string String8(string? key, object? a, object? b, object? c, object? d, object? e, object? f, object? g, object? h) =>
        Fill(String0(key), a, b, c, d, e, f, g, h);

    // A slip in one of the many translated texts must not stop the panel that shows it.
    internal static string Fill(string format, params ReadOnlySpan<object?> arguments)
    {
        try
        {
            // Only a FormatException is caught below, so the format must not be null. A null value
            // among the arguments prints as nothing.
            return string.Format(DisplayFormat.Instance, format, arguments);
        }
        catch (FormatException e)
        {
            Log.Error($"\"{format}\" with {arguments.Length} values: {e.Message}{Lua.Caller}");
            return format;
        }
    }

    /// <summary>
    /// The key goes to the table as it is, whereas String0 answers an empty key itself.
    /// </summary>
    public static string GetStringByName(string? name) => TextManager.Instance.GetStringByName(name);
    public static string GetTextStrByNameWP1(string? strName, object? p1) => String1(strName, p1);
    public static string GetTextStrByNameWP2(string? strName, object? p1, object? p2) => String2(strName, p1, p2);
    public static string GetTextStrByNameWP3(string? strName, object? p1, object? p2, object? p3) => String3(strName, p1, p2, p3);

    /// <summary>
    /// Here str is the format itself, not a key.
    /// </summary>
    public static string GetString(string str, object? obj) => Fill(str, obj);

    /// <summary>
    /// The value passed as "needed" must not be null. Here that is the same one that fills {0}.
    /// </summary>
    public static string? GetStringWithParams(string? str, object? obj) => FillGiven(str, obj, obj);
    /// <summary>
    /// The constant "" always passes the check for a needed value, so with two values the first may
    /// be null and prints as nothing. The other overloads refuse that.
    /// </summary>
    public static string? GetStringWithParams(string? str, object? obj, object? obj1) => FillGiven(str, "", obj, obj1);
    public static string? GetStringWithParams(string? str, object? obj, object? obj1, object? obj2) => FillGiven(str, obj, obj, obj1, obj2);
    public static string? GetStringWithParams(string? str, object? obj, object? obj1, object? obj2, object? obj3) =>
        FillGiven(str, obj, obj, obj1, obj2, obj3);
    public static string? GetStringWithParams(string? str, object? obj, object? obj1, object? obj2, object? obj3, object? obj4) =>
        FillGiven(str, obj, obj, obj1, obj2, obj3, obj4);

    private static string? FillGiven(string? format, object? needed, params ReadOnlySpan<object?> arguments)
    {
        // When the format is empty or the needed value is null, the error is logged and the format
        // comes back unfilled, null included.
        if (!string.IsNullOrEmpty(format) && needed is not null) return Fill(format, arguments);
        ULogFile.sharedInstance.LogError("LuaCallCS.GetStringWithParams  传入参数错误！"); // "Wrong arguments"
        return format;
    }

    /// <summary>
    /// The match is exact and case-sensitive. An empty oldValue throws.
    /// </summary>
    public static string ReplaceString(string str, string oldValue, string newValue) => str.Replace(oldValue, newValue, StringComparison.Ordinal);

    /// <summary>This many non-breaking spaces.</summary>
    public static string GetSpaceString(int count) => new('\u00a0', Math.Max(count, 0));

    /// <summary>Truncates a text to a width; a Chinese character counts as two.</summary>
    public static string StringFormat(string str, int n)
    {
        // This test counts UTF-8 bytes, where a Chinese character takes three, while the loop
        // below counts widths.
        if (Encoding.UTF8.GetByteCount(str) <= n) return str;
        // The loop stops once the width reaches n - 2, and the dots are added after that.
        // "abcdefgh" with n = 6 is 8 bytes, so it is cut after 4 characters to "abcd...". With n
        // of 2 or less only the dots remain.
        var (length, width) = (0, 0);
        for (; length < str.Length && width < n - 2; length++)
            width += str[length] is >= '\u4e00' and <= '\u9fa5' ? 2 : 1;
        return str[..length] + "...";
    }

    /// <summary>
    /// IsDigit covers the decimal digits of all scripts, such as Thai or full-width ones, not just
    /// 0 to 9.
    /// </summary>
    public static string RemoveNumber(string str) => string.Concat(str.Where(c => !char.IsDigit(c)));

    /// <summary>
    /// The result is 32 lower-case hex digits of the UTF-8 bytes. An empty string gives "" instead
    /// of the hash of no bytes.
    /// </summary>
    public static string GetMd5String(string str) =>
        str.Length == 0 ? "" : Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(str)));

    public static bool CheckStringEmpty(string? str) => string.IsNullOrEmpty(str);

    // The range of Chinese characters.
    private const int chfrom = 0x4E00, chend = 0x9FFF;
    /// <summary>
    /// The syllable block, followed by two blocks of single Korean letters (jamo).
    /// </summary>
    private const int krfrom = 0xAC00, krend = 0xD7AF, kr1from = 0x1100, kr1end = 0x11FF, kr2from = 0x3130, kr2end = 0x318F;
    private const int jp1from = 0x30A0, jp1end = 0x30FF, jp2from = 0x3100, jp2end = 0x312F;
    /// <summary>
    /// The range includes vowel signs, tone marks and Thai digits, so names that contain them pass
    /// isLegalNumber.
    /// </summary>
    private const int th1from = 0x0E01, th1end = 0x0E5B;

    /// <summary>
    /// The code is compared as a single UTF-16 unit when a char is passed. Rarer characters that
    /// need two units arrive as surrogates and don't match.
    /// </summary>
    public static bool IsChineseLetter(int code) => code is >= chfrom and <= chend;
    public static bool IsKoreanLetter(int code) => code is >= krfrom and <= krend or >= kr1from and <= kr1end or >= kr2from and <= kr2end;
    public static bool IsJPLetter(int code) => code is >= jp1from and <= jp1end or >= jp2from and <= jp2end;
    public static bool IsTHLetter(int code) => code is >= th1from and <= th1end;

    /// <summary>True if a name only has letters and digits.</summary>
    public static bool isLegalNumber(string str) =>
        str.All(c => char.IsAsciiLetterOrDigit(c) || IsKoreanLetter(c) || IsChineseLetter(c) || IsTHLetter(c));

    /// <summary>
    /// Empty words must be dropped: every string contains "", and replacing "" throws. The query is
    /// lazy, so each use walks the table again and sees its current rows.
    /// </summary>
    private static IEnumerable<string> BlockedWords =>
        (offstring_ClientData.Keys() ?? []).Select(key => offstring_ClientData.Get(key)?.Text ?? "").Where(word => word.Length > 0);

    public static bool ContainsBlockKeywords(string str) => BlockedWords.Any(word => str.Contains(word, StringComparison.Ordinal));

    /// <summary>Replaces blocked words with asterisks.</summary>
    public static string BlockKeywords(string str) =>
        BlockedWords.Aggregate(str, (text, word) => text.Replace(word, new string('*', word.Length), StringComparison.Ordinal));

    /// <summary>True if the placeholders in a text are exactly those from 0 to the count, exclusive.</summary>
    public static bool CheckStringFlag(string text, int count)
    {
        // "{0:F1} of {1}" first becomes "{0} of {1}", and splitting at the braces leaves the parts
        // "0" and "1" among others. Parts that aren't numbers become -1 and are dropped. A
        // placeholder may occur twice or out of order, as translations often need.
        var numbers = PlaceholderFormat().Replace(text, "").Split('{', '}')
            .Select(part => int.TryParse(part, CultureInfo.InvariantCulture, out var number) ? number : -1)
            .Where(number => number != -1).Distinct().Order();
        // A gap fails as well as a surplus: "{0} {2}" with a count of 3 gives 0, 2 instead of 0,
        // 1, 2. A count of 0 wants no numbers at all.
        return numbers.SequenceEqual(Enumerable.Range(0, count));
    }

    // In {0:F1} or {0,3}, what follows the number.
    [GeneratedRegex("(?<={[0-9]+)[,:][^{}]*(?=})")]
    private static partial Regex PlaceholderFormat();

    /// <summary>
    /// Each part should be 0 to 255, as a byte holds no more. 255, 128, 0 gives "FF8000", without
    /// the "#" that PickColorValue adds.
    /// </summary>
    public static string GetColorString(int r, int g, int b) => $"{(byte)r:X2}{(byte)g:X2}{(byte)b:X2}";

    /// <summary>Parses the first colour, or the second if there is no first; yellow without either.</summary>
    public static Color PickColorValue(string? text1, string? text2)
    {
        // The second text is used only if the first is empty. A first text that can't be parsed
        // gives yellow, not the second colour.
        var text = string.IsNullOrEmpty(text1) ? text2 ?? "" : text1;
        return Color.TryParse(text.Contains('#') ? text : "#" + text, out var color) ? color : new Color32(255, 235, 4);
    }

    /// <summary>
    /// Null and unreadable strings give white, so the colour setters can pass on any string without
    /// a check.
    /// </summary>
    public static Color StringToColor(string? str) => Color.TryParse(str ?? "", out var color) ? color : Color.White;

    /// <summary>A loading tip for a level.</summary>
    public static string GetLoadingString(int level)
    {
        foreach (var key in LoadingConfigurationData.Keys() ?? [])
        {
            var row = LoadingConfigurationData.Get(key);
            // Only the row's first interval counts, and both ends belong to it: [1, 10] covers
            // level 10. Rows without two numbers there are skipped.
            if (row?.LevelInterval is not [[var low, var high, ..], ..] || level < low || level > high) continue;
            // The first matching row decides, even if it has no tips and the result is empty. A
            // tip number of 7 looks up the key "ReminderTip_Txt7".
            return row.Reminder is [{ Count: > 0 } tips, ..] ? GetStringByName("ReminderTip_Txt" + tips[Dice.Range(0, tips.Count)]) : "";
        }
        return "";
    }

    /// <summary>Changes the language by its name; the game restarts shortly afterwards.</summary>
    public static void SetLanguage(string language)
    {
        // An unknown name throws here, before anything is changed or a restart is planned. Names
        // are case-sensitive.
        GameLocalVersion.Instance.SetLanguageType(Enum.Parse<LanguageType>(language));
        // The restart is delayed and comes after the language is set, so the new choice is in
        // place by then.
        KivoUtils.WaitDo(PlatformToGame.restarAPP, 1);
    }

    /// <summary>The languages that can be downloaded.</summary>
    public static List<string> GetVersionLanguageTypes() => [.. ResourcesManager.AssetsVersionNames ?? []];

    /// <summary>
    /// The enum's name, in the form that SetLanguage accepts.
    /// </summary>
    public static string GetLanguageType() => GameLocalVersion.Instance.CurLanguage.ToString();

    /// <summary>The language of the device.</summary>
    public static string DistinguishChineseLanguage() => PlatformToGame.GetSystemLanguage().ToString();
}
