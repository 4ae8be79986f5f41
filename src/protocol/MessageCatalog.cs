using Mirad.Schemas;

namespace Network.Messages;

/// <summary>Descriptions of all messages and records, read from their schemas; for tools, logs and servers. The game itself doesn't use it.</summary>
public static class MessageCatalog
{
    private static readonly Lazy<List<MessageSchema>> s_types = new(Read);
    private static readonly Lazy<Dictionary<ushort, MessageSchema>> s_messages =
        new(() => All.Where(type => !type.IsRecord).ToDictionary(type => type.Id));

    public static IReadOnlyList<MessageSchema> All => s_types.Value;

    public static MessageSchema? Find(ushort id) => s_messages.Value.GetValueOrDefault(id);

    private static List<MessageSchema> Read()
    {
        var assembly = typeof(MessageCatalog).Assembly;
        var types = new List<MessageSchema>(3200);
        foreach (var schema in assembly.GetManifestResourceNames().Where(name => name.EndsWith(".schema")).Order())
        {
            using var text = new StreamReader(assembly.GetManifestResourceStream(schema)!);
            types.AddRange(MessageSchema.Read(text.ReadToEnd()));
        }
        return types;
    }
}
