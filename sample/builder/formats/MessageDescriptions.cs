using Mirad.Schemas;
using Network.Messages;

namespace Mirad.Sample;

/// <summary>The message descriptions for scripts: each message and record with its fields in serialized order.</summary>
public static class MessageDescriptions
{
    private const byte Value = 1, Values = 2, Record = 3, Records = 4;

    /// <summary>The messages between the two servers and the login server's, those of the game server, and an empty third file.</summary>
    public static IEnumerable<(string File, byte[] Bytes)> All()
    {
        var servers = MessageCatalog.All.Where(type => type.Kind == '=').ToList();
        yield return ("GenerateMsg/MSG_LS2GS.bin", Write(servers));
        yield return ("GenerateMsg/MSG_LS2User.bin", Write([.. MessageCatalog.All.Except(servers)]));
        yield return ("GenerateMsg/MSG_qn.bin", Write([]));
    }

    public static byte[] Write(IReadOnlyCollection<MessageSchema> types)
    {
        var body = new DataWriter();
        foreach (var type in types)
        {
            body.Write(0);
            body.ShortText(type.Name);
            body.Write((int)type.Id);
            body.Write(type.Fields.Count);
            foreach (var field in type.Fields)
            {
                // Scripts see a byte array as a list of numbers, which is encoded the same.
                var isList = field.IsList || field.Type == "bytes";
                body.Write(field.IsRecord ? isList ? Records : Record : isList ? Values : Value);
                body.Write(CodeOf(field.Type));
                body.ShortText(field.Name);
                body.ShortText(field.IsRecord ? field.Type : "");
            }
        }
        var file = new DataWriter();
        var bytes = body.ToArray();
        file.Write(bytes.Length);
        file.Write(types.Count);
        file.Write(bytes);
        return file.ToArray();
    }

    private static byte CodeOf(string type) => type switch
    {
        "bool" => 1,
        "i8" => 2,
        "u8" or "bytes" => 3,
        "i16" => 4,
        "u16" => 5,
        "i32" => 6,
        "u32" => 7,
        "i64" => 8,
        "u64" => 9,
        "f32" => 10,
        "f64" => 11,
        "str" => 12,
        _ => 0,
    };
}
