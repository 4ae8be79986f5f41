using System.Text;

namespace Mirad.Sample;

/// <summary>
/// The texts that players read. The source has a column for each language, so that a missing translation is seen at once.
/// </summary>
public static class TextTable
{
    /// <summary>For each language its name, such as ZH_CN, and its file.</summary>
    public static IEnumerable<(string Language, byte[] Bytes)> FromCsv(string file, string text)
    {
        var csv = CsvFile.Read(file, text);
        for (var language = 1; language < csv.Columns.Count; language++)
        {
            var writer = new DataWriter();
            writer.Write((ushort)1);
            writer.Write(checked((ushort)csv.Rows.Count));
            foreach (var (line, cells) in csv.Rows)
            {
                if (!Ascii.IsValid(cells[0])) throw new SourceException(file, line, $"the key \"{cells[0]}\" may have plain letters only.");
                if (language >= cells.Count || cells[language].Length == 0)
                    throw new SourceException(file, line, $"{cells[0]} has no text in {csv.Columns[language]}.");
                writer.WideText(cells[0]);
                writer.WideText(cells[language].Replace("\\n", "\n"));
            }
            yield return (csv.Columns[language], writer.ToArray());
        }
    }
}
