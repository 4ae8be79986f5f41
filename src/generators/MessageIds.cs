/*
 * Finds message ids that occur more than once across the schemas, and yields an error at each
 * later use. The first loop records the first owner of each id and collects the repeats. The
 * errors are built after it, because the free id they suggest must be unused in every schema that
 * could be read. They are SchemaSource values with an Error, so AddTo reports them.
 */
using System.Collections.Generic;
using System.Collections.Immutable;
using System.IO;
using System.Threading;
using Microsoft.CodeAnalysis;
using Mirad.Schemas;

namespace Mirad.Generators;

/// <summary>Reports ids that are used twice in all schemas: the client would never create the second message.</summary>
internal static class MessageIds
{
    public static IEnumerable<SchemaSource> FindRepeated(ImmutableArray<AdditionalText> schemas, CancellationToken cancellation)
    {
        var owners = new Dictionary<ushort, string>();
        var repeated = new List<(MessageSchema Message, string Path)>();
        foreach (var schema in schemas)
        {
            foreach (var message in Read(schema, cancellation))
            {
                // Records are skipped, as MessageWriter generates an id for messages only.
                if (message.IsRecord) continue;
                if (owners.ContainsKey(message.Id)) repeated.Add((message, schema.Path));
                else owners.Add(message.Id, $"{message.Name} ({Path.GetFileName(schema.Path)}:{message.Line})");
            }
        }
        foreach (var (message, path) in repeated)
        {
            // With the ids 5 and 6 taken, a second message with the id 5 gets 7 as the suggestion.
            var free = message.Id;
            while (owners.ContainsKey(free)) free++;
            yield return new("", "", $"{message.Name} has the id {message.Id} of {owners[message.Id]}. The next free one is {free}.", path,
                message.Line);
        }
    }

    private static List<MessageSchema> Read(AdditionalText schema, CancellationToken cancellation)
    {
        try
        {
            return MessageSchema.Read(schema.GetText(cancellation)?.ToString() ?? "");
        }
        catch (SchemaException)
        {
            return new(); // Reported where the source is generated.
        }
    }
}
