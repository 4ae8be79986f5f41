using System.Text;

namespace Mirad.Sample;

/// <summary>
/// A text of comma-separated values: names in the first line, then a row a line. A value with a comma or a line break stands in quotes.
/// Empty lines and lines that begin with # are for the reader.
/// </summary>
public sealed class CsvFile
{
    public readonly record struct Row(int Line, List<string> Cells);

    private CsvFile(string file, List<string> columns, List<Row> rows)
    {
        File = file;
        Columns = columns;
        Rows = rows;
    }

    public string File { get; }
    public List<string> Columns { get; }
    public List<Row> Rows { get; }

    public static CsvFile Read(string file, string text)
    {
        var rows = new List<Row>();
        var at = 0;
        var line = 1;
        while (at < text.Length)
        {
            var start = line;
            var isNote = text[at] == '#';
            var cells = ReadLine(file, text, ref at, ref line);
            if (!isNote && cells.Any(cell => cell.Length > 0)) rows.Add(new(start, cells));
        }
        if (rows.Count == 0) throw new SourceException(file, 1, "the first line must name the columns.");
        var columns = rows[0].Cells;
        rows.RemoveAt(0);
        foreach (var row in rows.Where(row => row.Cells.Count > columns.Count))
            throw new SourceException(file, row.Line, $"there are {row.Cells.Count} values for {columns.Count} columns.");
        return new(file, columns, rows);
    }

    private static List<string> ReadLine(string file, string text, ref int at, ref int line)
    {
        var start = line;
        var cells = new List<string>();
        var cell = new StringBuilder();
        var (quoted, keepsBlanks) = (false, false);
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
            else if (c == '"') quoted = keepsBlanks = true;
            else if (c is ',' or '\n')
            {
                EndCell();
                if (c == ',') continue;
                at++;
                return cells;
            }
            else cell.Append(c);
        }
        if (quoted) throw new SourceException(file, start, "a quote is opened and never closed.");
        EndCell();
        return cells;

        void EndCell()
        {
            cells.Add(keepsBlanks ? cell.ToString().TrimEnd('\r') : cell.ToString().Trim());
            cell.Clear();
            keepsBlanks = false;
        }
    }
}
