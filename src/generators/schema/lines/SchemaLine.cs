/*
 * Holds one joined schema line; Words stays open to additions because SchemaLines.Read appends
 * those of indented lines.
 */
using System.Collections.Generic;

namespace Mirad.Schemas;

internal sealed class SchemaLine
{
    public SchemaLine(int number, List<string> words)
    {
        Number = number;
        Words = words;
    }

    /// <summary>From 1.</summary>
    public int Number { get; }
    public List<string> Words { get; }
}
