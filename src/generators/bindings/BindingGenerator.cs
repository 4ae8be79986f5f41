using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text;
using Mirad.Schemas;
using Microsoft.CodeAnalysis;

namespace Mirad.Generators;

/// <summary>
/// Writes the functions through which scripts call the classes of "bindings.list". A listed class or member that does
/// not exist is left out and counted, so the list may run ahead of the game.
/// Other generators' output in the same project is not visible here; types of other projects are.
/// </summary>
[Generator]
public sealed class BindingGenerator : IIncrementalGenerator
{
    private static readonly DiagnosticDescriptor Wrong =
        new("MIRAD010", "Mistake in the list of bindings", "{0}", "Bindings", DiagnosticSeverity.Error, true);

    private static readonly DiagnosticDescriptor Coverage =
        new("MIRAD011", "Script bindings", "{0}", "Bindings", DiagnosticSeverity.Info, true);

    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var list = context.AdditionalTextsProvider
            .Where(file => Path.GetFileName(file.Path) == "bindings.list")
            .Select((file, stop) => file.GetText(stop)?.ToString() ?? "")
            .Collect();
        context.RegisterSourceOutput(list.Combine(context.CompilationProvider), (output, input) =>
        {
            if (input.Left.Length == 0) return;
            try
            {
                Write(output, BindingList.Read(input.Left[0]), new HostTypeIndex(input.Right));
            }
            catch (SchemaException mistake)
            {
                output.ReportDiagnostic(Diagnostic.Create(Wrong, Location.None, $"bindings.list:{mistake.Line}: {mistake.Message}"));
            }
        });
    }

    private static void Write(SourceProductionContext output, List<BoundClass> classes, HostTypeIndex types)
    {
        var registry = new StringBuilder();
        var known = new StringBuilder();
        var missing = new List<string>();
        var bound = 0;
        foreach (var listed in classes)
        {
            var type = types.Find(listed);
            if (type == null)
            {
                missing.Add(listed.ScriptName + ".*");
                continue;
            }
            var writer = new BindingWriter(type, listed);
            output.AddSource(listed.ScriptName + "Wrap.g.cs", writer.Write());
            registry.Append($"        Bindings.{listed.ScriptName}Wrap.Register(L);\n");
            known.Append($"        [\"{listed.ScriptName}\"] = typeof({BindingWriter.Global(type)}),\n");
            bound += writer.Bound;
            missing.AddRange(writer.Missing.Select(name => $"{listed.ScriptName}.{name}"));
        }
        output.AddSource("RowWraps.g.cs", RowWrapWriter.Write(types.Rows));
        var all = classes.Sum(listed => listed.Members.Count);
        var text = $"Scripts see {bound} of {all} listed members.";
        output.ReportDiagnostic(Diagnostic.Create(Coverage, Location.None, text));
        output.AddSource("GlobalBinder.g.cs", $$"""
            #nullable enable
            #pragma warning disable CS0618
            namespace Mirad;

            public static partial class GlobalBinder
            {
                /// <summary>How much of the list exists, and what of it does not.</summary>
                public const string Coverage = "{{text}}", Missing = "{{string.Join(" ", missing)}}";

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
