using System.Collections.Generic;

namespace Mirad.Schemas;

/// <summary>A message or record of the protocol.</summary>
public sealed class MessageSchema
{
    /// <summary>&gt; client to server, &lt; server to client, = both ways, . a record within other types.</summary>
    public char Kind { get; private set; }
    public string Name { get; private set; } = "";
    /// <summary>0 for a record.</summary>
    public ushort Id { get; private set; }
    /// <summary>The line in its schema, from 1.</summary>
    public int Line { get; private set; }
    public List<MessageField> Fields { get; } = new();

    public bool IsRecord => Kind == '.';

    /// <summary>True if the client deserialises it. A few responses are only read by scripts.</summary>
    public bool IsReceived => Kind is '<' or '=';

    public bool IsSent => Kind is '>' or '=';

    public static List<MessageSchema> Read(string text)
    {
        var types = new List<MessageSchema>();
        foreach (var line in SchemaLines.Read(text))
        {
            var words = line.Words;
            if (words.Count < 2 || words[0].Length != 1 || "><=.".IndexOf(words[0][0]) < 0)
                throw new SchemaException(line.Number, $"A type begins with > < = or . and its name, not with \"{string.Join(" ", words)}\".");
            var type = new MessageSchema { Kind = words[0][0], Name = words[1], Line = line.Number };
            var first = 2;
            if (!type.IsRecord)
            {
                if (words.Count < 3 || !ushort.TryParse(words[first++], out var id))
                    throw new SchemaException(line.Number, $"{type.Name} has no id.");
                type.Id = id;
            }
            for (var i = first; i < words.Count; i++) type.Fields.Add(MessageField.Read(words[i], line.Number));
            types.Add(type);
        }
        return types;
    }
}
