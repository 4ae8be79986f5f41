using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text;
using Mirad.Schemas;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;

namespace Mirad.Generators;

/// <summary>
/// Generates the script bindings for the classes in "bindings.list". An error in the list, such as an unknown member, is a
/// compiler error at its line.
/// Types generated in the same project are not visible here; those of other projects are.
/// </summary>
[Generator]
public sealed class BindingGenerator : IIncrementalGenerator
{
    private static readonly DiagnosticDescriptor Wrong =
        new("MIRAD010", "Mistake in the list of bindings", "{0}", "Bindings", DiagnosticSeverity.Error, true);

    /// <summary>A generated file, or an error at a line of the list. Unchanged pieces aren't compiled again.</summary>
    private sealed record Piece(string Name, string Text, int Line = 0);

    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var list = context.AdditionalTextsProvider
            .Where(file => Path.GetFileName(file.Path) == "bindings.list")
            .Select((file, stop) => (file.Path, Text: file.GetText(stop)?.ToString() ?? ""));
        var pieces = list.Combine(context.CompilationProvider)
            .SelectMany((input, _) => Write(input.Left.Text, input.Right).Select(piece => (input.Left.Path, Piece: piece)));
        context.RegisterSourceOutput(pieces, (output, written) =>
        {
            var (path, piece) = written;
            if (piece.Line == 0)
            {
                output.AddSource(piece.Name, piece.Text);
                return;
            }
            var place = new LinePosition(piece.Line - 1, 0);
            output.ReportDiagnostic(Diagnostic.Create(Wrong, Location.Create(path, default, new LinePositionSpan(place, place)), piece.Text));
        });
    }

    private static List<Piece> Write(string list, Compilation game)
    {
        var pieces = new List<Piece>();
        try
        {
            Write(pieces, BindingList.Read(list), new HostTypeIndex(game));
        }
        catch (SchemaException mistake)
        {
            pieces.Add(new("", mistake.Message, mistake.Line));
        }
        return pieces;
    }

    private static void Write(List<Piece> pieces, List<BoundClass> classes, HostTypeIndex types)
    {
        var registry = new StringBuilder();
        var known = new StringBuilder();
        foreach (var listed in classes)
        {
            var type = types.Find(listed);
            if (type == null)
            {
                pieces.Add(new("", $"The game has no class {listed.Name}.", listed.Line));
                continue;
            }
            var writer = new BindingWriter(type, listed);
            pieces.Add(new(listed.ScriptName + "Wrap.g.cs", writer.Write()));
            registry.Append($"        Bindings.{listed.ScriptName}Wrap.Register(L);\n");
            known.Append($"        [\"{listed.ScriptName}\"] = typeof({BindingWriter.Global(type)}),\n");
            foreach (var member in writer.Missing)
                pieces.Add(new("", $"{listed.Name} has no public member {member.Name} that scripts can use.", member.Line));
        }
        pieces.Add(new("RowWraps.g.cs", RowWrapWriter.Write(types.Rows)));
        pieces.Add(new("GlobalBinder.g.cs", $$"""
            #nullable enable
            #pragma warning disable CS0618
            namespace Mirad;

            public static partial class GlobalBinder
            {
                private static readonly System.Collections.Generic.Dictionary<string, System.Type> Classes = new()
                {
            {{known}}    };

                private static void RegisterClasses(nint L)
                {
            {{registry}}    }
            }
            """));
    }
}
