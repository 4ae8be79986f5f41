/*
 * Encodes the guide's table as a 16-bit row count and a record for each row, in source order. A
 * row without a step number or a panel throws, so no partial file results.
 */
namespace Mirad.Sample;

/// <summary>The widgets that the steps of the guide point at.</summary>
public static class GuideTargetFile
{
    private const string InputPad = "InputControlPanel";
    private const int OnInputPad = 97;

    private static readonly string[] Columns = ["step", "panel", "widget", "to"];

    public static byte[] FromCsv(string file, string text)
    {
        var csv = CsvFile.Read(file, text);
        if (!csv.Columns.SequenceEqual(Columns))
            throw new SourceException(file, csv.NamesLine, $"the columns are {string.Join(",", Columns)}.");
        var writer = new DataWriter();
        writer.Write((ushort)csv.Rows.Count);
        foreach (var (line, cells) in csv.Rows)
        {
            if (cells is not [var number, var panel, ..] || !int.TryParse(number, out var step))
                throw new SourceException(file, line, "a line begins with the number of its step and a panel.");
            writer.Write(step);
            writer.Write(panel == InputPad ? OnInputPad : 0);
            writer.Write(0);
            // Starts at 1 because the step is already written as a number. Cells missing at the
            // end become empty texts, so "3,BagPanel" gives "BagPanel" and two empty ones.
            for (var column = 1; column < Columns.Length; column++) writer.Text(cells.ElementAtOrDefault(column) ?? "");
        }
        return writer.ToArray();
    }
}
