using System.Runtime.CompilerServices;

namespace Launcher;

/// <summary>The launcher's texts, which don't need the game's text tables. UpdateTexts.tsv has a column for each language.</summary>
public static class UpdateTexts
{
    private static TextArrars? myTextArray;

    /// <summary>The texts in the language of the first access.</summary>
    public static TextArrars MyTextArray => myTextArray ??= new(LanguageSelector.FirstLanguage);

    internal static void Reset() => myTextArray = null;

    /// <summary>The texts of one language.</summary>
    public sealed class TextArrars
    {
        private readonly Dictionary<string, string> _texts = [];

        /// <param name="language">A language without a column gets English texts.</param>
        public TextArrars(string language)
        {
            using var table = new StreamReader(typeof(UpdateTexts).Assembly.GetManifestResourceStream("UpdateTexts.tsv")!);
            var column = Math.Max(1, Array.IndexOf(table.ReadLine()!.Split('\t'), language));
            while (table.ReadLine() is { } line)
                if (line.Split('\t') is { Length: > 1 } cells) _texts[cells[0]] = cells[column].Replace("\\n", "\n");
        }

        /// <summary>The question before the program ends, and its answers.</summary>
        public string UpDateText1 => Text();
        public string UpDateText2 => Text();
        public string UpDateText3 => Text();

        /// <summary>The device has no network to begin with.</summary>
        public string UpDateText4 => Text();

        /// <summary>Try again.</summary>
        public string UpDateText5 => Text();

        /// <summary>Leave the program.</summary>
        public string UpDateText6 => Text();

        /// <summary>The package is being unpacked.</summary>
        public string UpDateText7 => Text();

        /// <summary>Versions are being compared.</summary>
        public string UpDateText8 => Text();

        /// <summary>A new program is being downloaded; its version follows.</summary>
        public string UpDateText9 => Text();

        /// <summary>A part of the game is being downloaded.</summary>
        public string UpDateText10 => Text();

        /// <summary>A part of the game is being unpacked.</summary>
        public string UpDateText11 => Text();

        /// <summary>Files are being compared.</summary>
        public string UpDateText12 => Text();

        /// <summary>Files are being downloaded; the new version follows.</summary>
        public string UpDateText13 => Text();

        /// <summary>New files are put in their places.</summary>
        public string UpDateText14 => Text();

        /// <summary>Files that the game downloads later are being compared.</summary>
        public string UpDateText15 => Text();

        /// <summary>The last flow has begun.</summary>
        public string UpDateText16 => Text();

        /// <summary>Everything is ready.</summary>
        public string UpDateText17 => Text();

        /// <summary>There is no network at all.</summary>
        public string UpDateText18 => Text();

        /// <summary>Make room on the disk.</summary>
        public string UpDateText19 => Text();

        /// <summary>The network does something odd.</summary>
        public string UpDateText20 => Text();

        /// <summary>The content server does not answer, or not with what it should.</summary>
        public string UpDateText21 => Text();

        /// <summary>The update was broken off.</summary>
        public string UpDateText22 => Text();

        /// <summary>So many megabytes are missing on the disk.</summary>
        public string UpDateText23 => Text();

        /// <summary>So many gigabytes are missing on the disk.</summary>
        public string UpDateText24 => Text();

        /// <summary>There is a new program in the store.</summary>
        public string UpDateText25 => Text();

        /// <summary>There is a download of so many megabytes.</summary>
        public string UpDateText26 => Text();

        /// <summary>Go on.</summary>
        public string UpDateText27 => Text();

        /// <summary>Update.</summary>
        public string UpDateText28 => Text();

        /// <summary>The question after a declined download.</summary>
        public string UpDateText29 => Text();

        /// <summary>The expansion package is being downloaded.</summary>
        public string UpDateText30 => Text();

        /// <summary>Stands behind what needs no network.</summary>
        public string UpDateText31 => Text();

        /// <summary>Restart the program.</summary>
        public string UpDateText32 => Text();

        /// <summary>The expansion package has so many megabytes.</summary>
        public string UpDateText33 => Text();

        /// <summary>Files of another language are being downloaded.</summary>
        public string UpDateText34 => Text();

        private string Text([CallerMemberName] string name = "") => _texts[name];
    }
}
