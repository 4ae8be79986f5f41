/*
 * Turns each schema in the "tables" folder into a source with a row class per table, or into a
 * compiler error at the schema's line, by way of SchemaSource and RowWriter.
 */
using Microsoft.CodeAnalysis;
using Mirad.Schemas;

namespace Mirad.Generators;

/// <summary>Generates the row classes of the design tables from their schemas.</summary>
[Generator]
public sealed class TableGenerator : IIncrementalGenerator
{
    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var sources = SchemaFiles.In(context, "tables")
            .Select((file, cancellation) => SchemaSource.Make(file, cancellation, (_, text) => RowWriter.Write(TableSchema.Read(text))));
        context.RegisterSourceOutput(sources, (output, source) => source.AddTo(output));
    }
}
