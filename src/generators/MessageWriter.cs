/*
 * Turns the parsed types of a schema into C# text. Write emits a class per type, then this
 * schema's parts of three partial classes: the ids, the serialiser functions and the factory.
 * WriteRegistry emits the factory's Initialize, which calls the Add_ method of each schema.
 * WriteBody lays out both directions of a class and calls WriteField or ReadField per field, so
 * written and read bytes keep the same order and offsets.
 */
using System.Collections.Generic;
using System.Linq;
using System.Text;
using Mirad.Schemas;

namespace Mirad.Generators;

/// <summary>
/// Generates the message and record classes. Adjacent fields of fixed size are read and written together, with one bounds
/// check for all of them.
/// </summary>
internal static class MessageWriter
{
    private const string Head = """
        #pragma warning disable
        #nullable enable annotations
        using System.Collections.Generic;
        using Common;
        using static Network.Messages.Packed;
        namespace Network.Messages;

        """;

    public static string Write(string schema, List<MessageSchema> types)
    {
        var text = new StringBuilder(Head);
        foreach (var type in types) WriteType(text, type);

        text.Append("public static partial class MessageType\n{\n");
        foreach (var type in types.Where(type => !type.IsRecord))
            text.Append($"public const ushort MSG_{type.Name} = {type.Id};\n");
        text.Append("}\npublic partial class MessageSerializer\n{\n");
        foreach (var type in types)
        {
            // Messages get the functions for the directions they travel in. Records get both,
            // since a message of either direction can contain them.
            if (type.IsRecord || type.IsReceived) WriteReadEntries(text, type);
            if (type.IsRecord || type.IsSent) WriteWriteEntries(text, type.Name);
        }
        // WriteRegistry calls this method by name, so both must be given the same schema name.
        text.Append($"}}\npublic static partial class MessageFactory\n{{\nprivate static void Add_{schema}()\n{{\n");
        foreach (var type in types.Where(type => type.IsReceived))
            text.Append($"Add({type.Id}, {type.Name}.Create);\n");
        return text.Append("}\n}\n").ToString();
    }

    public static string WriteRegistry(IEnumerable<string> schemas)
    {
        var calls = string.Join("\n", schemas.Select(schema => $"        Add_{schema}();"));
        return $$"""
            namespace Network.Messages;

            public static partial class MessageFactory
            {
                /// <summary>Registers every message that a client receives. A second run changes nothing.</summary>
                public static void Initialize()
                {
            {{calls}}
                }
            }
            """;
    }

    private static void WriteType(StringBuilder text, MessageSchema type)
    {
        text.Append($"public sealed class {type.Name} : {(type.IsRecord ? "SerializeAble" : "BaseMessage")}\n{{\n");
        foreach (var field in type.Fields) text.Append($"public {Declaration(field)};\n");
        if (!type.IsRecord)
            text.Append($"public const ushort ID = {type.Id};\npublic override ushort GetId() => ID;\n");
        // Create calls Read_ plus the type's name, which Write also emits for received types.
        if (type.IsReceived)
            text.Append($"public static new BaseMessage Create(FastBinaryReader r) => MessageSerializer.Read_{type.Name}(r);\n");
        WriteBody(text, type, "protected internal override void Write(FastBinaryWriter w)", "ref w.Room", WriteField);
        WriteBody(text, type, "protected internal override void Read(FastBinaryReader r)", "ref r.Take", ReadField);
        text.Append("}\n");
    }

    /// <summary>
    /// The offset "at" counts bytes from the start of the run. It is 0 for fields of variable size,
    /// which don't use it.
    /// </summary>
    private delegate void FieldWriter(StringBuilder text, MessageField field, int at);

    private static void WriteBody(StringBuilder text, MessageSchema type, string signature, string accessor, FieldWriter write)
    {
        text.Append(signature).Append("\n{\n");
        // The accessor tells the direction: the generated writer must call Advance after it has
        // filled a run, while the reader gets no such call.
        var writes = accessor.StartsWith("ref w");
        var declared = false;
        // The loop has no increment, because the body moves i by one field or by a whole run.
        for (var i = 0; i < type.Fields.Count;)
        {
            if (type.Fields[i].Size == 0)
            {
                write(text, type.Fields[i++], 0);
                continue;
            }
            // Fields with the sizes 2, 4, 0 and 1 give a run of 6 bytes with the offsets 0 and 2,
            // then a single field, then a run of 1 byte that starts again at offset 0.
            var run = type.Fields.Skip(i).TakeWhile(field => field.Size > 0).ToList();
            var size = run.Sum(field => field.Size);
            // The generated method can declare p just once, so later runs assign it again with "p
            // = ref" semantics taken from the accessor.
            text.Append(declared ? "p = " : "ref byte p = ").Append($"{accessor}({size});\n");
            declared = true;
            var at = 0;
            foreach (var field in run)
            {
                write(text, field, at);
                at += field.Size;
            }
            if (writes) text.Append($"w.Advance({size});\n");
            i += run.Count;
        }
        text.Append("}\n");
    }

    private static void WriteField(StringBuilder text, MessageField field, int at)
    {
        if (field.Size > 0) text.Append($"Put(ref p, {at}, {field.Name});\n");
        else text.Append($"MessageSerializer.Write{Entry(field)}(w, {field.Name});\n");
    }

    private static void ReadField(StringBuilder text, MessageField field, int at)
    {
        // A bool is read as a byte and compared with 0, so that any other value becomes a proper
        // true.
        if (field.Size == 0) text.Append($"{field.Name} = MessageSerializer.Read{Entry(field)}(r);\n");
        else if (field.Type == "bool") text.Append($"{field.Name} = Get<byte>(ref p, {at}) != 0;\n");
        else text.Append($"{field.Name} = Get<{Keyword(field.Type)}>(ref p, {at});\n");
    }

    /// <summary>The suffix of the serialiser's Read or Write function for a field.</summary>
    private static string Entry(MessageField field) => $"{(field.IsList ? "List" : "")}_{(field.IsRecord ? field.Type : Operation(field.Type))}";

    private static void WriteReadEntries(StringBuilder text, MessageSchema type)
    {
        var name = type.Name;
        // The fewest bytes that one element can take: fixed fields count in full, text, bytes and
        // lists count 2, and a nested record counts 0. A u32 of 4 bytes, a str and a record give 4
        // + 2 + 0 = 6.
        var minSize = type.Fields.Sum(field => field.Size > 0 ? field.Size : field.IsRecord && !field.IsList ? 0 : sizeof(short));
        text.Append($"public static {name} Read_{name}(FastBinaryReader r) {{ var m = new {name}(); m.Read(r); return m; }}\n");
        text.Append($"public static List<{name}>? ReadList_{name}(FastBinaryReader r)");
        if (!type.IsRecord)
        {
            text.Append($" => ReadEach<{name}>(r, {minSize});\n");
            return;
        }
        // A count of 0 is read as null and not as an empty list, which is why Declaration makes
        // lists nullable.
        text.Append($"\n{{\nvar n = ReadCount(r, {minSize});\nif (n == 0) return null;\nvar list = new List<{name}>(n);\n");
        text.Append($"while (n-- > 0) list.Add(Read_{name}(r));\nreturn list;\n}}\n");
    }

    private static void WriteWriteEntries(StringBuilder text, string name)
    {
        text.Append($"public static void Write_{name}(FastBinaryWriter w, {name} value) => value.Write(w);\n");
        text.Append($"public static void WriteList_{name}(FastBinaryWriter w, List<{name}>? list) => WriteEach<{name}>(w, list);\n");
    }

    private static string Declaration(MessageField field)
    {
        var type = field.IsRecord ? field.Type : Keyword(field.Type);
        if (field.IsList) return $"List<{type}>? {field.Name}";
        // Text and byte arrays start empty, so a new message can be written before they are set.
        return $"{type} {field.Name}{field.Type switch { "str" => " = \"\"", "bytes" => " = []", _ => "" }}";
    }

    /// <summary>
    /// What isn't listed passes through unchanged, such as "bool", which is already a C# keyword.
    /// </summary>
    private static string Keyword(string type) => type switch
    {
        "u8" => "byte",
        "i8" => "sbyte",
        "u16" => "ushort",
        "i16" => "short",
        "u32" => "uint",
        "i32" => "int",
        "u64" => "ulong",
        "i64" => "long",
        "f32" => "float",
        "f64" => "double",
        "str" => "string",
        "bytes" => "byte[]",
        _ => type,
    };

    /// <summary>
    /// These names complete the serialiser's functions: a list of i32 is read by ReadList_Int32, a
    /// single str by Read_String. Entry handles records before it comes here, so the last case
    /// serves bool.
    /// </summary>
    private static string Operation(string type) => type switch
    {
        "u8" => "Byte",
        "i8" => "SByte",
        "u16" => "UInt16",
        "i16" => "Int16",
        "u32" => "UInt32",
        "i32" => "Int32",
        "u64" => "UInt64",
        "i64" => "Int64",
        "f32" => "Single",
        "f64" => "Double",
        "str" => "String",
        "bytes" => "Bytes",
        _ => "Boolean",
    };
}
