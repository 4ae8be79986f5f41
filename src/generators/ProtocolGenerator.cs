/*
 * Connects the schemas in the "protocol" folder to three outputs: the source or error of each
 * schema, errors for ids repeated between schemas, and the registry. SchemaSource carries the
 * results of the first two.
 */
using System.IO;
using Microsoft.CodeAnalysis;
using Mirad.Schemas;

namespace Mirad.Generators;

/// <summary>Generates the message and record classes, their ids and the registry from the protocol's schemas.</summary>
[Generator]
public sealed class ProtocolGenerator : IIncrementalGenerator
{
    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var schemas = SchemaFiles.In(context, "protocol");
        var sources = schemas.Select((file, cancellation) => SchemaSource.Make(file, cancellation,
            (name, text) => MessageWriter.Write(name, MessageSchema.Read(text))));
        context.RegisterSourceOutput(sources, (output, source) => source.AddTo(output));

        // Collect is needed because the two uses of an id can be in different files.
        var repeated = schemas.Collect().SelectMany((files, cancellation) => MessageIds.FindRepeated(files, cancellation));
        context.RegisterSourceOutput(repeated, (output, error) => error.AddTo(output));

        // The registry depends on file names alone, so editing a schema's content leaves its text
        // equal. Without schemas it is null, and no file is added.
        var registry = schemas
            .Select((file, _) => Path.GetFileNameWithoutExtension(file.Path))
            .Collect()
            .Select((names, _) => names.IsEmpty ? null : MessageWriter.WriteRegistry(names));
        context.RegisterSourceOutput(registry, (output, text) =>
        {
            if (text != null) output.AddSource("Registry.g.cs", text);
        });
    }
}
