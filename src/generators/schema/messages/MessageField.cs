using System.Collections.Generic;

namespace Mirad.Schemas;

public sealed class MessageField
{
    private static readonly HashSet<string> Values = ["u8", "i8", "bool", "u16", "i16", "u32", "i32", "u64", "i64", "f32", "f64", "str", "bytes"];

    private MessageField(string name, string type, bool isList)
    {
        Name = name;
        Type = type;
        IsList = isList;
    }

    public string Name { get; }
    /// <summary>The name of a value type or record; for a list, that of its elements.</summary>
    public string Type { get; }
    public bool IsList { get; }

    /// <summary>The encoded size in bytes; 0 if it depends on the value.</summary>
    public int Size => IsList ? 0 : Type switch
    {
        "u8" or "i8" or "bool" => 1,
        "u16" or "i16" => 2,
        "u32" or "i32" or "f32" => 4,
        "u64" or "i64" or "f64" => 8,
        _ => 0,
    };

    public bool IsRecord => !Values.Contains(Type);

    internal static MessageField Read(string word, int line)
    {
        var colon = word.IndexOf(':');
        if (colon < 1 || colon == word.Length - 1)
            throw new SchemaException(line, $"A field is name:type, not \"{word}\".");
        var type = word.Substring(colon + 1);
        var isList = type[0] == '[' && type[type.Length - 1] == ']';
        return new MessageField(word.Substring(0, colon), isList ? type.Substring(1, type.Length - 2) : type, isList);
    }
}
