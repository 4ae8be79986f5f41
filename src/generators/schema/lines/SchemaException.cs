using System;

namespace Mirad.Schemas;

/// <summary>A mistake in a schema, with the line where it stands.</summary>
internal sealed class SchemaException : Exception
{
    public SchemaException(int line, string message) : base(message) => Line = line;

    public int Line { get; }
}
