/*
 * Turns one CSV text into bytes. The header has to match Columns exactly, each row becomes a
 * record with fallbacks for absent cells, and the records are then written as a fixed run of
 * lists. Traits are checked before the first write, so an unknown one ends in an error with its
 * line.
 */
namespace Mirad.Sample;

/// <summary>The panels' templates and settings. A panel with default settings and a template of the same name needs no row.</summary>
public static class PanelTable
{
    private static readonly string[] Columns = ["panel", "template", "traits", "with"];
    private static readonly string[] Traits = ["shown-again", "persistent", "in-main-menu", "hides-scene", "stops-tasks", "parked"];

    public static byte[] FromCsv(string file, string text)
    {
        var csv = CsvFile.Read(file, text);
        if (!csv.Columns.SequenceEqual(Columns))
            throw new SourceException(file, csv.NamesLine, $"the columns are {string.Join(",", Columns)}.");
        // Only the first cell is needed: a row with just "Shop" gets the template "Shop", no
        // traits and no companions.
        var panels = csv.Rows.Select(row => new
        {
            Name = row.Cells[0],
            Template = row.Cells.ElementAtOrDefault(1) is { Length: > 0 } template ? template : row.Cells[0],
            Traits = Words(row, 2),
            With = Words(row, 3),
            row.Line,
        }).ToList();
        foreach (var panel in panels)
        {
            if (panel.Traits.FirstOrDefault(trait => !Traits.Contains(trait)) is { } strange)
                throw SourceException.Unknown(file, panel.Line, "trait", strange, Traits);
        }

        // Gives the names in row order. A panel with several traits appears in several lists.
        string[] Having(string trait) => [.. panels.Where(panel => panel.Traits.Contains(trait)).Select(panel => panel.Name)];
        var writer = new DataWriter();
        writer.Texts(Having("shown-again"));
        writer.Texts(Having("persistent"));
        writer.Write(panels.Count);
        foreach (var panel in panels)
        {
            writer.Text(panel.Name);
            writer.Text(panel.Template);
            writer.Write((byte)0);
            writer.Write(0);
        }
        var companies = panels.Where(panel => panel.With.Length > 0).ToList();
        writer.Write(companies.Count);
        foreach (var panel in companies)
        {
            writer.Text(panel.Name);
            writer.Texts(panel.With);
        }
        // No list carries its trait's name, so a reader can tell them apart only by position. The
        // order of these calls is part of the format.
        writer.Texts(Having("in-main-menu"));
        writer.Texts(Having("hides-scene"));
        writer.Texts(Having("stops-tasks"));
        writer.Texts(Having("parked"));
        return writer.ToArray();
    }

    private static string[] Words(CsvFile.Row row, int column)
        => row.Cells.ElementAtOrDefault(column)?.Split(' ', StringSplitOptions.RemoveEmptyEntries) ?? [];
}
