/*
 * Splits a text into rows and checks them, so that a CsvFile exists only if its keys and named
 * columns are unique and no row has more cells than there are columns. Read is the way in: it
 * calls ReadLine until the text is used up, takes the first row that remains as the names, then
 * trims and checks the others. A row may still have fewer cells than columns, so check before
 * indexing.
 */
using System.Text;

namespace Mirad.Sample;

/// <summary>
/// A CSV file with column names in the first line. Values with a comma or line break are quoted. Empty lines and lines that start with # are
/// ignored. Spaces are part of a value, because spreadsheets don't quote them. The first value of a row is its key.
/// </summary>
public sealed class CsvFile
{
    /// <summary>
    /// Line is where the row begins, as a quoted value may run over several lines.
    /// </summary>
    public readonly record struct Row(int Line, List<string> Cells);

    private CsvFile(string file, Row names, List<Row> rows)
    {
        File = file;
        NamesLine = names.Line;
        Columns = names.Cells;
        Rows = rows;
    }

    public string File { get; }

    /// <summary>The line with the column names, for error messages.</summary>
    public int NamesLine { get; }

    public List<string> Columns { get; }
    public List<Row> Rows { get; }

    public static CsvFile Read(string file, string text)
    {
        text = text.Replace("\r\n", "\n");
        var rows = new List<Row>();
        var at = 0;
        var line = 1;
        while (at < text.Length)
        {
            var start = line;
            var cells = ReadLine(file, text, ref at, ref line);
            // Comments are split like rows before they are dropped, so quotes count in them as
            // well. ReadLine returns at least one cell, which makes cells[0] valid.
            if (!cells[0].StartsWith('#') && !cells.TrueForAll(string.IsNullOrWhiteSpace)) rows.Add(new(start, cells));
        }
        if (rows.Count == 0) throw new SourceException(file, 1, "the first line must name the columns.");
        var names = rows[0] with { Cells = rows[0].Cells.ConvertAll(name => name.Trim()) };
        rows.RemoveAt(0);
        if (names.Cells is [var only] && only.IndexOfAny([';', '\t']) >= 0)
            throw new SourceException(file, names.Line, $"values must be separated by commas, not {(only.Contains(';') ? "semicolons" : "tabs")}.");
        // Spreadsheets pad all lines to the length of the longest, which may be a comment.
        TrimEmpty(names.Cells, 1);
        // Nameless columns may repeat. Case counts: Id and id are two columns.
        if (names.Cells.GroupBy(name => name).FirstOrDefault(same => same.Key.Length > 0 && same.Count() > 1) is { } twice)
            throw new SourceException(file, names.Line, $"there are {twice.Count()} columns {twice.Key}.");
        if (rows.Count > ushort.MaxValue) throw new SourceException(file, 0, $"there are {rows.Count} rows, and {ushort.MaxValue} are the most.");
        var keys = new Dictionary<string, int>();
        foreach (var (number, cells) in rows)
        {
            // Keys are compared as written: "a" and "a " are two. One row may have an empty key, a
            // second is a duplicate.
            if (!keys.TryAdd(cells[0], number))
                throw new SourceException(file, number, $"duplicate key {cells[0]}, first used in line {keys[cells[0]]}.");
            // The limit is in bytes, not characters: 30000 characters of 3 bytes each are too
            // many.
            if (cells.Exists(cell => Encoding.UTF8.GetByteCount(cell) > ushort.MaxValue))
                throw new SourceException(file, number, $"a value has more than {ushort.MaxValue} bytes. Is a quote missing?");
            // With 3 columns, a,b,c,, shrinks to 3 cells, while a,b stays at 2.
            TrimEmpty(cells, names.Cells.Count);
            if (cells.Count > names.Cells.Count)
                throw new SourceException(file, number, $"there are {cells.Count} values for {names.Cells.Count} columns. "
                    + "Values with commas need quotes, and a spreadsheet must not split lists at their semicolons.");
        }
        return new(file, names, rows);
    }

    private static void TrimEmpty(List<string> cells, int least)
    {
        while (cells.Count > least && cells[^1].Length == 0) cells.RemoveAt(cells.Count - 1);
    }

    private static List<string> ReadLine(string file, string text, ref int at, ref int line)
    {
        var start = line;
        var cells = new List<string>();
        var cell = new StringBuilder();
        // A quote opens a value only as its first character, so 5" tall keeps its quote. Inside a
        // quoted value, "" gives one quote.
        var quoted = false;
        for (; at < text.Length; at++)
        {
            var c = text[at];
            if (c == '\n') line++;
            if (quoted)
            {
                if (c != '"') cell.Append(c);
                else if (at + 1 < text.Length && text[at + 1] == '"') cell.Append(text[++at]);
                else quoted = false;
            }
            else if (c == '"' && (at == 0 || text[at - 1] is ',' or '\n')) quoted = true;
            else if (c is ',' or '\n')
            {
                EndCell();
                if (c == ',') continue;
                // The return skips the loop's own step. Without this one, Read would meet the same
                // line break forever.
                at++;
                return cells;
            }
            else cell.Append(c);
        }
        if (quoted) throw new SourceException(file, start, "missing closing quote.");
        // The last line may end without a line break.
        EndCell();
        return cells;

        void EndCell()
        {
            cells.Add(cell.ToString());
            cell.Clear();
        }
    }
}
