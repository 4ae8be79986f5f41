using System;

namespace Mirad.Generators;

/// <summary>A mistake in a schema, with the line where it stands.</summary>
public sealed class SchemaException : Exception
{
    public SchemaException(int line, string message) : base(message) => Line = line;

    public int Line { get; }
}
