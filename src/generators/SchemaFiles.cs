using System.IO;
using Microsoft.CodeAnalysis;

namespace Mirad.Generators;

internal static class SchemaFiles
{
    /// <summary>The schemas of one folder. Messages and tables have the same extension, and every project runs all generators.</summary>
    public static IncrementalValuesProvider<AdditionalText> In(IncrementalGeneratorInitializationContext context, string folder)
        => context.AdditionalTextsProvider.Where(file => file.Path.EndsWith(".schema")
            && Path.GetFileName(Path.GetDirectoryName(file.Path)) == folder);
}
