using System;
using System.Collections.Generic;
using System.IO;
using System.Text;
using Mirad.Schemas;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;

namespace Mirad.Generators;

/// <summary>
/// Writes the functions through which scripts call the classes of "bindings.list". A mistake in the list, such as a name
/// that the game does not have, is a compiler error at its line.
/// Other generators' output in the same project is not visible here; types of other projects are.
/// </summary>
[Generator]
public sealed class BindingGenerator : IIncrementalGenerator
{
    private static readonly DiagnosticDescriptor Wrong =
        new("MIRAD010", "Mistake in the list of bindings", "{0}", "Bindings", DiagnosticSeverity.Error, true);

    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var list = context.AdditionalTextsProvider
            .Where(file => Path.GetFileName(file.Path) == "bindings.list")
            .Select((file, stop) => (file.Path, Text: file.GetText(stop)?.ToString() ?? ""))
            .Collect();
        context.RegisterSourceOutput(list.Combine(context.CompilationProvider), (output, input) =>
        {
            if (input.Left.Length == 0) return;
            var (path, text) = input.Left[0];
            try
            {
                Write(output, BindingList.Read(text), new HostTypeIndex(input.Right), Report);
            }
            catch (SchemaException mistake)
            {
                Report(mistake.Line, mistake.Message);
            }

            void Report(int line, string mistake)
            {
                var place = new LinePosition(line - 1, 0);
                output.ReportDiagnostic(Diagnostic.Create(Wrong, Location.Create(path, default, new LinePositionSpan(place, place)), mistake));
            }
        });
    }

    private static void Write(SourceProductionContext output, List<BoundClass> classes, HostTypeIndex types, Action<int, string> report)
    {
        var registry = new StringBuilder();
        var known = new StringBuilder();
        foreach (var listed in classes)
        {
            var type = types.Find(listed);
            if (type == null)
            {
                report(listed.Line, $"The game has no class {listed.Name}.");
                continue;
            }
            var writer = new BindingWriter(type, listed);
            output.AddSource(listed.ScriptName + "Wrap.g.cs", writer.Write());
            registry.Append($"        Bindings.{listed.ScriptName}Wrap.Register(L);\n");
            known.Append($"        [\"{listed.ScriptName}\"] = typeof({BindingWriter.Global(type)}),\n");
            foreach (var member in writer.Missing)
                report(member.Line, $"{listed.Name} has no public member {member.Name} that scripts can use.");
        }
        output.AddSource("RowWraps.g.cs", RowWrapWriter.Write(types.Rows));
        output.AddSource("GlobalBinder.g.cs", $$"""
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
            """);
    }
}
