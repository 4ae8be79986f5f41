using System;
using System.Collections.Generic;

namespace Mirad.Schemas;

/// <summary>
/// Splits a schema into lines of words. Comments are removed, and indented lines are joined to the one above.
/// </summary>
internal static class SchemaLines
{
    public static IEnumerable<SchemaLine> Read(string text)
    {
        SchemaLine? open = null;
        var number = 0;
        foreach (var line in text.Split('\n'))
        {
            number++;
            if (line.Trim().Length == 0 || line[0] == '#') continue;
            var words = line.Split(new[] { ' ', '\t', '\r' }, StringSplitOptions.RemoveEmptyEntries);
            if (open != null && char.IsWhiteSpace(line[0]))
            {
                open.Words.AddRange(words);
                continue;
            }
            if (open != null) yield return open;
            open = new SchemaLine(number, new List<string>(words));
        }
        if (open != null) yield return open;
    }
}
