/*
 * Turns schema text into tables, one for each joined line that SchemaLines yields. The first word
 * is the name, the second the key type, and TableColumn.Read parses the rest. The first bad line
 * throws a SchemaException, so no partial list is returned.
 */
using System.Collections.Generic;

namespace Mirad.Schemas;

/// <summary>A design table: its name, key type and columns in file order.</summary>
public sealed class TableSchema
{
    private TableSchema(string name, bool hasIntKeys, List<TableColumn> columns)
    {
        Name = name;
        HasIntKeys = hasIntKeys;
        Columns = columns;
    }

    public string Name { get; }
    public bool HasIntKeys { get; }
    public List<TableColumn> Columns { get; }

    public static List<TableSchema> Read(string text)
    {
        var tables = new List<TableSchema>();
        foreach (var line in SchemaLines.Read(text))
        {
            if (line.Words.Count < 2 || line.Words[1] is not ("int" or "text"))
                throw new SchemaException(line.Number, $"A table is its name, int or text, and its columns, not \"{string.Join(" ", line.Words)}\".");
            var columns = new List<TableColumn>();
            // Order is kept, as it is the file order. A bad column on an indented line is reported
            // with the number of the line it was joined to.
            for (var i = 2; i < line.Words.Count; i++) columns.Add(TableColumn.Read(line.Words[i], line.Number));
            tables.Add(new TableSchema(line.Words[0], line.Words[1] == "int", columns));
        }
        return tables;
    }
}
