/*
 * Holds the result for one schema on its way through a generator: text to add, or a message with
 * its place. Make calls the given writer and turns a SchemaException into an error, and AddTo then
 * emits one or the other. Records compare by value, so an equal result isn't emitted again.
 */
using System;
using System.IO;
using System.Threading;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;
using Mirad.Schemas;

namespace Mirad.Generators;

/// <summary>The source generated from one schema, or the error that prevented it.</summary>
internal sealed record SchemaSource(string Name, string Text, string? Error, string Path, int Line)
{
    private static readonly DiagnosticDescriptor InvalidSchema =
        new("MIRAD001", "Error in a schema", "{0}", "Schema", DiagnosticSeverity.Error, true);

    public static SchemaSource Make(AdditionalText file, CancellationToken cancellation, Func<string, string, string> write)
    {
        // Written in full because Path alone is the record's own property here.
        var name = System.IO.Path.GetFileNameWithoutExtension(file.Path);
        try
        {
            return new(name, write(name, file.GetText(cancellation)?.ToString() ?? ""), null, file.Path, 0);
        }
        catch (SchemaException error)
        {
            return new(name, "", error.Message, file.Path, error.Line);
        }
    }

    public void AddTo(SourceProductionContext output)
    {
        if (Error == null)
        {
            output.AddSource(Name + ".g.cs", Text);
            return;
        }
        var position = new LinePosition(Line - 1, 0);
        output.ReportDiagnostic(Diagnostic.Create(InvalidSchema, Location.Create(Path, default, new(position, position)), Error));
    }
}
