/*
 * Writes the row classes of one schema's tables as C# text. The key's type selects the generic
 * base class, and each column becomes a property that calls a getter with the column's position.
 * Getter maps a column type to the property's type and the getter's name.
 */
using System.Collections.Generic;
using System.Text;
using Mirad.Schemas;

namespace Mirad.Generators;

/// <summary>Generates a row class per table, with a property per column.</summary>
internal static class RowWriter
{
    public static string Write(List<TableSchema> tables)
    {
        var text = new StringBuilder("""
            #pragma warning disable
            #nullable enable annotations
            using System.Collections.Generic;
            namespace Mirad;

            """);
        foreach (var table in tables)
        {
            var keys = table.HasIntKeys ? "IntKeyedRow" : "TextKeyedRow";
            text.Append($"public sealed class {table.Name}Data : {keys}<{table.Name}Data>\n{{\n");
            for (var i = 0; i < table.Columns.Count; i++)
            {
                // A first column Id of type I32 becomes "public int Id => GetInt(0);". The
                // position is the index in the schema, so reordering columns there changes what
                // the properties read.
                var (type, getter) = Getter(table.Columns[i].Type);
                text.Append($"public {type} {table.Columns[i].Name} => {getter}({i});\n");
            }
            text.Append("}\n");
        }
        return text.ToString();
    }

    /// <summary>
    /// The generated properties call these names without a qualifier, so they must match the
    /// methods of the row base classes, including the spelling "Mutil". Lists and lists of lists
    /// are nullable. A column type without a case of its own is treated as lists of strings.
    /// </summary>
    private static (string Type, string Getter) Getter(ColumnType type) => type switch
    {
        ColumnType.I8 => ("sbyte", "GetByte"),
        ColumnType.I16 => ("short", "GetShort"),
        ColumnType.I32 => ("int", "GetInt"),
        ColumnType.F32 => ("float", "GetFloat"),
        ColumnType.U64 => ("ulong", "GetUInt64"),
        ColumnType.Ascii => ("string", "GetString"),
        ColumnType.Utf8 => ("string", "GetUTFString"),
        ColumnType.I8List => ("List<sbyte>?", "GetSingleByte"),
        ColumnType.I16List => ("List<short>?", "GetSingleShort"),
        ColumnType.I32List => ("List<int>?", "GetSingleInt"),
        ColumnType.F32List => ("List<float>?", "GetSingleFloat"),
        ColumnType.U64List => ("List<ulong>?", "GetSingleUInt64"),
        ColumnType.AsciiList => ("List<string>?", "GetSingleString"),
        ColumnType.Utf8List => ("List<string>?", "GetSingleStringUTF"),
        ColumnType.I8Lists => ("List<List<sbyte>>?", "GetMutilByte"),
        ColumnType.I16Lists => ("List<List<short>>?", "GetMutilShort"),
        ColumnType.I32Lists => ("List<List<int>>?", "GetMutilInt"),
        ColumnType.F32Lists => ("List<List<float>>?", "GetMutilFloat"),
        ColumnType.U64Lists => ("List<List<ulong>>?", "GetMutilUInt64"),
        _ => ("List<List<string>>?", "GetMutilString"),
    };
}
