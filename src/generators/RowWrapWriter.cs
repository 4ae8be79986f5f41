/*
 * Writes a Wrap class for each row class and a RegisterTables method, part of GlobalBinder, that
 * calls their Register methods. Both loops go through the same sorted list.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using System.Text;

namespace Mirad.Generators;

/// <summary>Generates the script bindings of each row class, and the function that registers them all.</summary>
internal static class RowWrapWriter
{
    public static string Write(IEnumerable<string> rowClasses)
    {
        // ToList keeps the sorted result, which is needed twice.
        var rows = rowClasses.OrderBy(row => row, StringComparer.OrdinalIgnoreCase).ToList();
        var text = new StringBuilder("namespace Mirad.Bindings\n{\n");
        foreach (var row in rows)
        {
            text.Append($$"""
                internal static class {{row}}Wrap
                {
                public static void Register(nint L) => RowTables.Register(L, typeof({{row}}), Bind);
                public static void Bind(nint L) => RowTables.Bind(L, typeof({{row}}));
                }

                """);
        }
        // The generated method is in the namespace Mirad, so "Bindings." leads to the Wrap classes
        // in Mirad.Bindings.
        text.Append("}\nnamespace Mirad\n{\npublic static partial class GlobalBinder\n{\nprivate static void RegisterTables(nint L)\n{\n");
        foreach (var row in rows) text.Append($"Bindings.{row}Wrap.Register(L);\n");
        return text.Append("}\n}\n}\n").ToString();
    }
}
