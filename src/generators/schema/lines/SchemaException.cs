using System;

namespace Mirad.Schemas;

/// <summary>An error in a schema, with its line.</summary>
internal sealed class SchemaException : Exception
{
    public SchemaException(int line, string message) : base(message) => Line = line;

    public int Line { get; }
}
