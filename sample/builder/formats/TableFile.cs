using System.Globalization;
using Mirad.Schemas;

namespace Mirad.Sample;

/// <summary>
/// Makes a table file out of a CSV text that has only the columns that matter. The first column is the key; named after one of the
/// table's columns it fills that one too.
/// </summary>
public static class TableFile
{
    /// <summary>A file without rows: a missing one is looked for again at every use.</summary>
    public static byte[] Empty(TableSchema table) => Write(table, null);

    /// <param name="file">Named in complaints. Its name without folder and ending is the table's.</param>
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
        // For each column of the table, where the text has it; -1 when it doesn't.
        var sources = table.Columns.Select(column => csv.Columns.IndexOf(column.Name)).ToArray();
        for (var i = 0; i < csv.Columns.Count; i++)
        {
            if (!(i == 0 && csv.Columns[0] == "key") && !sources.Contains(i))
                throw SourceException.Unknown(csv.File, csv.NamesLine, "column", csv.Columns[i], table.Columns.Select(column => column.Name));
        }

        foreach (var (line, cells) in csv.Rows)
        {
            var column = csv.Columns[0];
            try
            {
                if (!table.HasIntKeys) writer.WideText(cells[0]);
                else if (int.TryParse(cells[0], CultureInfo.InvariantCulture, out var key)) writer.Write(key);
                else throw new FormatException($"a whole number is wanted, not \"{cells[0]}\"");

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
