using System;
using System.IO;
using System.Threading;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;
using Mirad.Schemas;

namespace Mirad.Generators;

/// <summary>The source generated from one schema, or the error that prevented it.</summary>
internal sealed record SchemaSource(string Name, string Text, string? Mistake, string Path, int Line)
{
    private static readonly DiagnosticDescriptor Wrong = new("MIRAD001", "Mistake in a schema", "{0}", "Schema", DiagnosticSeverity.Error, true);

    public static SchemaSource Make(AdditionalText file, CancellationToken stop, Func<string, string, string> write)
    {
        var name = System.IO.Path.GetFileNameWithoutExtension(file.Path);
        try
        {
            return new(name, write(name, file.GetText(stop)?.ToString() ?? ""), null, file.Path, 0);
        }
        catch (SchemaException mistake)
        {
            return new(name, "", mistake.Message, file.Path, mistake.Line);
        }
    }

    public void AddTo(SourceProductionContext output)
    {
        if (Mistake == null)
        {
            output.AddSource(Name + ".g.cs", Text);
            return;
        }
        var place = new LinePosition(Line - 1, 0);
        output.ReportDiagnostic(Diagnostic.Create(Wrong, Location.Create(Path, default, new LinePositionSpan(place, place)), Mistake));
    }
}
