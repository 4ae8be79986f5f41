/*
 * Merges CSV files into one set of texts and writes it once for each language. All files are read
 * and their language names checked first. Then each file must have the same columns as the last
 * one, and its rows are checked and gathered in source order. All languages share the same list of
 * rows, so their files have the same keys in the same order.
 */
using System.Text;

namespace Mirad.Sample;

/// <summary>
/// The translated texts. The source has a column for each language, so that missing translations are easy to see.
/// </summary>
public static class TextTable
{
    /// <param name="sources">Files by name. If a key exists twice, the first text is used.</param>
    /// <returns>The languages' names, such as ZH_CN, with their files.</returns>
    public static IEnumerable<(string Language, byte[] Bytes)> FromCsv(IEnumerable<(string File, string Text)> sources)
    {
        var tables = sources.Select(source => CsvFile.Read(source.File, source.Text)).ToList();
        foreach (var table in tables) CheckLanguages(table);
        // Needs at least one source. The last file sets the columns for all.
        var languages = tables[^1].Columns;
        var texts = new List<List<string>>();
        var keys = new HashSet<string>();
        foreach (var table in tables)
        {
            if (!table.Columns.SequenceEqual(languages))
                throw new SourceException(table.File, table.NamesLine, $"the columns are {string.Join(",", languages)}.");
            foreach (var row in table.Rows)
            {
                // Runs before the key is looked up, so a repeated row must be complete too, even
                // though its texts are dropped.
                Check(table, row);
                if (keys.Add(row.Cells[0])) texts.Add(row.Cells);
            }
        }
        // With a key column and two languages this gives the columns 1 and 2. The checks above are
        // done when the method returns, but each file is only written when the result is
        // enumerated, and again at each further enumeration.
        return Enumerable.Range(1, languages.Count - 1).Select(language => (languages[language], Write(texts, language)));
    }

    private static void CheckLanguages(CsvFile table)
    {
        // Count is a member of the enum but not accepted as a language.
        var known = Enum.GetNames<LanguageType>().Except([nameof(LanguageType.Count)]).ToList();
        if (table.Columns.Skip(1).FirstOrDefault(name => !known.Contains(name)) is { } wrong)
            throw SourceException.Unknown(table.File, table.NamesLine, "language", wrong, known);
    }

    private static void Check(CsvFile table, CsvFile.Row row)
    {
        if (!Ascii.IsValid(row.Cells[0]))
            throw new SourceException(table.File, row.Line, $"the key \"{row.Cells[0]}\" may only contain ASCII characters.");
        for (var language = 1; language < table.Columns.Count; language++)
        {
            // A row may have fewer cells than there are columns; a missing cell is reported like
            // an empty one.
            if (language >= row.Cells.Count || row.Cells[language].Length == 0)
                throw new SourceException(table.File, row.Line, $"{row.Cells[0]} has no text in {table.Columns[language]}.");
        }
    }

    private static byte[] Write(List<List<string>> texts, int language)
    {
        var writer = new DataWriter();
        writer.Write((ushort)1);
        // The count has two bytes, and more than 65535 texts raise an exception.
        writer.Write(checked((ushort)texts.Count));
        foreach (var text in texts)
        {
            writer.WideText(text[0]);
            // A backslash followed by n in the source becomes a real line break.
            writer.WideText(text[language].Replace("\\n", "\n"));
        }
        return writer.ToArray();
    }
}
