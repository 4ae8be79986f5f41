using System.Text;

namespace Network;

/// <summary>The description of a message or record that scripts read and write.</summary>
/// <param name="props">The fields in the order of their encoding.</param>
public sealed record LuaMessageInfo(string name, int msgid, LuaMessagePropInfo[] props)
{
    public static LuaMessageInfo Deserialize(BinaryReader reader)
    {
        reader.ReadInt32(); // The size of the record, for tools that skip it.
        var name = ReadStringL(reader);
        var id = reader.ReadInt32();
        var count = reader.ReadInt32();
        // Each field takes at least four bytes, which limits a corrupt count.
        if (count < 0 || count > (reader.BaseStream.Length - reader.BaseStream.Position) / 4)
            throw new InvalidDataException($"{name} cannot have {count} fields.");
        var props = new LuaMessagePropInfo[count];
        for (var i = 0; i < count; i++)
            props[i] = new((FieldKind)reader.ReadByte(), (ValueKind)reader.ReadByte(), ReadStringL(reader), ReadStringL(reader));
        return new(name, id, props);
    }

    private static string ReadStringL(BinaryReader reader)
    {
        int length = reader.ReadByte();
        var bytes = reader.ReadBytes(length);
        return bytes.Length == length ? Encoding.UTF8.GetString(bytes) : throw new EndOfStreamException($"A name of {length} bytes is cut off.");
    }

    public override string ToString() =>
        $"name:{name},msgid:{msgid}props:{props.Length}):" + string.Concat(props.Select(p => $"{p.iname}:{(int)p.vtype},"));
}
