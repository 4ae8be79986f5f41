/*
 * Parses one column word of a table schema, such as "*name:i32", into a name, an encoding and a
 * script flag. Read is the only way to get an instance, so Type always comes from the table of
 * type words.
 */
using System;
using System.Collections.Generic;

namespace Mirad.Schemas;

public sealed class TableColumn
{
    /// <summary>
    /// Matching is exact and case-sensitive. Flag, U32, U32List and U32Lists have no word here, so
    /// a schema cannot declare them.
    /// </summary>
    private static readonly Dictionary<string, ColumnType> Types = new()
    {
        ["i8"] = ColumnType.I8, ["i16"] = ColumnType.I16, ["i32"] = ColumnType.I32, ["f32"] = ColumnType.F32, ["u64"] = ColumnType.U64,
        ["asc"] = ColumnType.Ascii, ["utf"] = ColumnType.Utf8,
        ["i8[]"] = ColumnType.I8List, ["i16[]"] = ColumnType.I16List, ["i32[]"] = ColumnType.I32List, ["f32[]"] = ColumnType.F32List,
        ["u64[]"] = ColumnType.U64List, ["asc[]"] = ColumnType.AsciiList, ["utf[]"] = ColumnType.Utf8List,
        ["i8[][]"] = ColumnType.I8Lists, ["i16[][]"] = ColumnType.I16Lists, ["i32[][]"] = ColumnType.I32Lists,
        ["f32[][]"] = ColumnType.F32Lists, ["u64[][]"] = ColumnType.U64Lists, ["asc[][]"] = ColumnType.TextLists,
    };

    private TableColumn(string name, ColumnType type, bool isForScripts)
    {
        Name = name;
        Type = type;
        IsForScripts = isForScripts;
    }

    public string Name { get; }
    public ColumnType Type { get; }
    /// <summary>True if scripts have a getter for it. They can read every column by name.</summary>
    public bool IsForScripts { get; }

    internal static TableColumn Read(string word, int line)
    {
        // The word must not be empty; SchemaLines drops empty entries when it splits.
        var isForScripts = word[0] == '*';
        var colon = word.IndexOf(':');
        if (colon < 0 || !Types.TryGetValue(word.Substring(colon + 1), out var type))
            throw new SchemaException(line, $"A column is name:type, not \"{word}\". Types are {string.Join(", ", Types.Keys)}.");
        // The star is cut from the name: "*name:i32" has its colon at 5, so 4 characters from
        // index 1 give "name".
        return new TableColumn(word.Substring(isForScripts ? 1 : 0, colon - (isForScripts ? 1 : 0)), type, isForScripts);
    }
}
