using System.Runtime.CompilerServices;

namespace Launcher;

/// <summary>
/// What the launcher says, before the game's own texts are there. The wording stands in UpdateTexts.tsv, a column for each language.
/// </summary>
public static class UpdateTexts
{
    private static Dictionary<string, string> s_texts = [];

    /// <summary>The question before the program ends, and its answers.</summary>
    public static string UpDateText1 => Text();
    public static string UpDateText2 => Text();
    public static string UpDateText3 => Text();

    /// <summary>The device has no network to begin with.</summary>
    public static string UpDateText4 => Text();

    /// <summary>Try again.</summary>
    public static string UpDateText5 => Text();

    /// <summary>Leave the program.</summary>
    public static string UpDateText6 => Text();

    /// <summary>The package is being unpacked.</summary>
    public static string UpDateText7 => Text();

    /// <summary>Versions are being compared.</summary>
    public static string UpDateText8 => Text();

    /// <summary>A new program is being fetched; its version follows.</summary>
    public static string UpDateText9 => Text();

    /// <summary>Files are being compared.</summary>
    public static string UpDateText12 => Text();

    /// <summary>Files are being fetched; the new version follows.</summary>
    public static string UpDateText13 => Text();

    /// <summary>New files are put in their places.</summary>
    public static string UpDateText14 => Text();

    /// <summary>Everything is ready.</summary>
    public static string UpDateText17 => Text();

    /// <summary>There is no network at all.</summary>
    public static string UpDateText18 => Text();

    /// <summary>Make room on the disk.</summary>
    public static string UpDateText19 => Text();

    /// <summary>The network does something odd.</summary>
    public static string UpDateText20 => Text();

    /// <summary>The content server does not answer, or not with what it should.</summary>
    public static string UpDateText21 => Text();

    /// <summary>So many megabytes are missing on the disk.</summary>
    public static string UpDateText23 => Text();

    /// <summary>So many gigabytes are missing on the disk.</summary>
    public static string UpDateText24 => Text();

    /// <summary>There is a download of so many megabytes.</summary>
    public static string UpDateText26 => Text();

    /// <summary>Go on.</summary>
    public static string UpDateText27 => Text();

    /// <summary>Update.</summary>
    public static string UpDateText28 => Text();

    /// <summary>The question after a declined download.</summary>
    public static string UpDateText29 => Text();

    /// <summary>The expansion package is being fetched.</summary>
    public static string UpDateText30 => Text();

    /// <summary>Stands behind what needs no network.</summary>
    public static string UpDateText31 => Text();

    /// <summary>Start the program anew.</summary>
    public static string UpDateText32 => Text();

    /// <summary>The expansion package has so many megabytes.</summary>
    public static string UpDateText33 => Text();

    /// <summary>Files of another language are being fetched.</summary>
    public static string UpDateText34 => Text();

    /// <summary>Chooses the language; one that has no column is English.</summary>
    public static void Use(string language)
    {
        using var table = new StreamReader(typeof(UpdateTexts).Assembly.GetManifestResourceStream("UpdateTexts.tsv")!);
        var columns = table.ReadLine()!.Split('\t');
        var column = Math.Max(1, Array.IndexOf(columns, language));
        var texts = new Dictionary<string, string>();
        while (table.ReadLine() is { } line)
            if (line.Split('\t') is { Length: > 1 } cells)
                texts[cells[0]] = cells[column].Replace("\\n", "\n");
        s_texts = texts;
    }

    private static string Text([CallerMemberName] string name = "")
    {
        if (s_texts.Count == 0)
            Use(LanguageSelector.FirstLanguage);
        return s_texts[name];
    }
}
