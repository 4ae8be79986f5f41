/*
 * Combines "bindings.list" with the compilation and generates a Wrap class per bound class, the
 * wraps of the row classes, and the GlobalBinder that registers them. The steps pass on Output
 * items, which are sources or errors, and the last step adds or reports them. An unknown class or
 * member adds an error and the rest is still generated, while a SchemaException ends the work on
 * the list.
 */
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
    private static readonly DiagnosticDescriptor InvalidList =
        new("MIRAD010", "Error in the list of bindings", "{0}", "Bindings", DiagnosticSeverity.Error, true);

    /// <summary>A generated file, or an error at a line of the list. Unchanged outputs aren't compiled again.</summary>
    private sealed record Output(string Name, string Text, int Line = 0);

    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var list = context.AdditionalTextsProvider
            .Where(file => Path.GetFileName(file.Path) == "bindings.list")
            .Select((file, cancellation) => (file.Path, Text: file.GetText(cancellation)?.ToString() ?? ""));
        // The compilation changes with every edit of the code, so the whole list is processed
        // again each time. The outputs are compared by value afterwards.
        var outputs = list.Combine(context.CompilationProvider)
            .SelectMany((input, _) => Write(input.Left.Text, input.Right).Select(item => (input.Left.Path, Output: item)));
        context.RegisterSourceOutput(outputs, (output, written) =>
        {
            var (path, item) = written;
            if (item.Line == 0)
            {
                output.AddSource(item.Name, item.Text);
                return;
            }
            var position = new LinePosition(item.Line - 1, 0);
            output.ReportDiagnostic(Diagnostic.Create(InvalidList, Location.Create(path, default, new(position, position)), item.Text));
        });
    }

    private static List<Output> Write(string list, Compilation game)
    {
        var outputs = new List<Output>();
        try
        {
            Write(outputs, BindingList.Read(list), new HostTypeIndex(game));
        }
        catch (SchemaException error)
        {
            outputs.Add(new("", error.Message, error.Line));
        }
        return outputs;
    }

    /// <summary>
    /// Fills two texts in step, one entry per class found: the calls for RegisterClasses and the
    /// entries of the Classes dictionary.
    /// </summary>
    private static void Write(List<Output> outputs, List<BoundClass> classes, HostTypeIndex types)
    {
        var registry = new StringBuilder();
        var known = new StringBuilder();
        foreach (var listed in classes)
        {
            var type = types.Find(listed);
            if (type == null)
            {
                outputs.Add(new("", $"The game has no class {listed.Name}.", listed.Line));
                continue;
            }
            var writer = new BindingWriter(type, listed);
            // Write must run before Missing is read below, because it fills that list.
            outputs.Add(new(listed.ScriptName + "Wrap.g.cs", writer.Write()));
            registry.Append($"        Bindings.{listed.ScriptName}Wrap.Register(L);\n");
            // For "TimeSpan as Duration" this gives ["Duration"] =
            // typeof(global::System.TimeSpan).
            known.Append($"        [\"{listed.ScriptName}\"] = typeof({BindingWriter.Global(type)}),\n");
            foreach (var member in writer.Missing)
                outputs.Add(new("", $"{listed.Name} has no public member {member.Name} that scripts can use.", member.Line));
        }
        // Added even if the list names no class, as it declares RegisterTables in another part of
        // GlobalBinder.
        outputs.Add(new("RowWraps.g.cs", RowWrapWriter.Write(types.Rows)));
        // The entries end with a line break, so the closing brackets follow the inserted text
        // directly.
        outputs.Add(new("GlobalBinder.g.cs", $$"""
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
