/*
 * Parses the assembly's embedded ".schema" resources into one dictionary by table name, once, at
 * the first lookup. ConfigManager loads a table with the columns that Find returns, then passes
 * the loaded table to Difference, whose text is only reported and doesn't stop the table from
 * being used.
 */
using Mirad.Schemas;

namespace Mirad;

/// <summary>The schemas of all tables, available without opening their files.</summary>
public static class TableCatalog
{
    /// <summary>
    /// Lazy also keeps a failure: if Read throws, later accesses throw the same exception without
    /// reading again.
    /// </summary>
    private static readonly Lazy<Dictionary<string, TableSchema>> s_tables = new(Read);

    public static IReadOnlyCollection<TableSchema> All => s_tables.Value.Values;

    public static TableSchema? Find(string name) => s_tables.Value.GetValueOrDefault(name);

    private static Dictionary<string, TableSchema> Read()
    {
        var assembly = typeof(TableCatalog).Assembly;
        var tables = new Dictionary<string, TableSchema>(600);
        foreach (var schema in assembly.GetManifestResourceNames().Where(name => name.EndsWith(".schema")).Order())
        {
            using var text = new StreamReader(assembly.GetManifestResourceStream(schema)!);
            // Add throws on a repeated name, so a table may be defined in only one place across
            // the resources.
            foreach (var table in TableSchema.Read(text.ReadToEnd())) tables.Add(table.Name, table);
        }
        return tables;
    }

    /// <summary>Describes how a file's columns differ from the schema; null if they match. A file may have extra columns at the end.</summary>
    internal static string? Difference(string name, ConfigBase table)
    {
        // A table without a schema can't be compared and counts as matching.
        if (Find(name) is not { } schema) return null;
        if (schema.HasIntKeys != table.m_isIntKey)
            return $"{name}: the file has {(table.m_isIntKey ? "int" : "text")} keys, the game expects the other kind.";
        var columns = table.Columns.ToList();
        for (var i = 0; i < schema.Columns.Count; i++)
        {
            var expected = schema.Columns[i];
            // Indexes start at 0: with three expected columns and two in the file, this reports
            // column 2.
            if (i >= columns.Count) return $"{name}: the file ends before column {i}, \"{expected.Name}\".";
            if (columns[i] != (expected.Name, expected.Type))
                return $"{name}: column {i} is \"{columns[i].Name}\" ({columns[i].Type}), the game expects \"{expected.Name}\" ({expected.Type}).";
        }
        return null;
    }
}
