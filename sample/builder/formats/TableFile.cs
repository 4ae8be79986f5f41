using System.Globalization;
using Mirad.Schemas;

namespace Mirad.Sample;

/// <summary>
/// Builds a table file from a CSV text, which needs only the columns in use. The first column is the key; if it has the name of a table
/// column, it fills that one too.
/// </summary>
public static class TableFile
{
    /// <summary>A file without rows. The game would search for a missing one at every access.</summary>
    public static byte[] Empty(TableSchema table) => Write(table, null);

    /// <param name="file">The path for error messages. The file name without extension is the table's name.</param>
    public static byte[] FromCsv(string file, string text)
    {
        var name = Path.GetFileNameWithoutExtension(file);
        var table = TableCatalog.Find(name) ?? throw SourceException.Unknown(file, 0, "table", name, TableCatalog.All.Select(table => table.Name));
        return Write(table, CsvFile.Read(file, text));
    }

    private static byte[] Write(TableSchema table, CsvFile? csv)
    {
        var writer = new DataWriter();
        writer.Write((ushort)1);
        writer.Write((short)(table.HasIntKeys ? 0 : 1));
        writer.Write((short)table.Columns.Count);
        foreach (var column in table.Columns)
        {
            writer.Write((short)column.Type);
            writer.WideText(column.Name);
        }
        writer.Write(checked((ushort)(csv?.Rows.Count ?? 0)));
        if (csv != null) WriteRows(writer, table, csv);
        return writer.ToArray();
    }

    private static void WriteRows(DataWriter writer, TableSchema table, CsvFile csv)
    {
        // For each table column its index in the CSV, or -1.
        var sources = table.Columns.Select(column => csv.Columns.IndexOf(column.Name)).ToArray();
        for (var i = 0; i < csv.Columns.Count; i++)
        {
            if (!(i == 0 && csv.Columns[0] == "key") && !sources.Contains(i))
                throw SourceException.Unknown(csv.File, csv.NamesLine, "column", csv.Columns[i], table.Columns.Select(column => column.Name));
        }

        var lines = new Dictionary<string, int>();
        foreach (var (line, cells) in csv.Rows)
        {
            var column = csv.Columns[0];
            try
            {
                var key = cells[0].Trim();
                var number = 0;
                if (table.HasIntKeys)
                {
                    if (!int.TryParse(key, CultureInfo.InvariantCulture, out number))
                        throw new FormatException($"expected a whole number, not \"{key}\"");
                    key = $"{number}"; // 05 is 5.
                }
                if (!lines.TryAdd(key, line)) throw new FormatException($"the key {key} was used in line {lines[key]} already");
                if (table.HasIntKeys) writer.Write(number);
                else writer.WideText(key);

                for (var i = 0; i < sources.Length; i++)
                {
                    column = table.Columns[i].Name;
                    TableCell.Write(writer, table.Columns[i].Type, sources[i] >= 0 && sources[i] < cells.Count ? cells[sources[i]] : "");
                }
            }
            catch (FormatException mistake)
            {
                throw new SourceException(csv.File, line, $"{column}: {mistake.Message}.");
            }
        }
    }
}
