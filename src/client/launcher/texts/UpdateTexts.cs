using System.Runtime.CompilerServices;

namespace Launcher;

/// <summary>The launcher's texts, which don't need the game's text tables. UpdateTexts.tsv has a column for each language.</summary>
public static class UpdateTexts
{
    private static TextArrars? myTextArray;

    /// <summary>The texts in the language of the first access, or in English if no installed font has its letters.</summary>
    public static TextArrars MyTextArray => myTextArray ??= ReadableIn(LanguageSelector.FirstLanguage);

    internal static void Reset() => myTextArray = null;

    private static TextArrars ReadableIn(string language)
    {
        var texts = new TextArrars(language);
        return !Hardware.Present || texts.UpDateText6.All(HasGlyph) ? texts : new(LanguageSelector.DefaultLanguage);

        static bool HasGlyph(char letter) => Hardware.Current.Glyphs.Measure("", 20, FontStyle.Normal, letter, out _);
    }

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

        /// <summary>There is no network at the start of the update.</summary>
        public string UpDateText4 => Text();

        /// <summary>Try again.</summary>
        public string UpDateText5 => Text();

        /// <summary>Quit.</summary>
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

        /// <summary>New files are being installed.</summary>
        public string UpDateText14 => Text();

        /// <summary>Files that the running game downloads are being compared.</summary>
        public string UpDateText15 => Text();

        /// <summary>The last flow has begun.</summary>
        public string UpDateText16 => Text();

        /// <summary>Everything is ready.</summary>
        public string UpDateText17 => Text();

        /// <summary>The device has no network.</summary>
        public string UpDateText18 => Text();

        /// <summary>Free disk space.</summary>
        public string UpDateText19 => Text();

        /// <summary>An unspecified network error.</summary>
        public string UpDateText20 => Text();

        /// <summary>The content server doesn't respond, or with an invalid response.</summary>
        public string UpDateText21 => Text();

        /// <summary>The update was aborted.</summary>
        public string UpDateText22 => Text();

        /// <summary>The missing disk space, in megabytes.</summary>
        public string UpDateText23 => Text();

        /// <summary>The missing disk space, in gigabytes.</summary>
        public string UpDateText24 => Text();

        /// <summary>A new program is in the store.</summary>
        public string UpDateText25 => Text();

        /// <summary>Asks to confirm a download; its size in megabytes.</summary>
        public string UpDateText26 => Text();

        /// <summary>Continue.</summary>
        public string UpDateText27 => Text();

        /// <summary>Update.</summary>
        public string UpDateText28 => Text();

        /// <summary>The question after a declined download.</summary>
        public string UpDateText29 => Text();

        /// <summary>The expansion package is being downloaded.</summary>
        public string UpDateText30 => Text();

        /// <summary>Appended to steps that use no network data.</summary>
        public string UpDateText31 => Text();

        /// <summary>Restart the program.</summary>
        public string UpDateText32 => Text();

        /// <summary>The size of the expansion package, in megabytes.</summary>
        public string UpDateText33 => Text();

        /// <summary>Files of another language are being downloaded.</summary>
        public string UpDateText34 => Text();

        /// <summary>The game runs already, and this start of it ends.</summary>
        public string UpDateText35 => Text();

        private string Text([CallerMemberName] string name = "") => _texts[name];
    }
}
