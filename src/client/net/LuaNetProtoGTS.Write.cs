using System.Buffers.Binary;
using System.Text;
using Network;
using static Mirad.LuaNative;

namespace Mirad;

/// <summary>From script tables onto the wire. What cannot be written throws, and nothing is sent.</summary>
public static unsafe partial class LuaNetProtoGTS
{
    private static void WriteRecord(nint L, int table, LuaMessageInfo info)
    {
        MakeRoom(L);
        foreach (var field in info.props)
        {
            Translator.Push(L, field.Key);
            lua_rawget(L, table);
            WriteField(L, field);
            Pop(L, 1);
        }
    }

    // The value is on top of the stack.
    private static void WriteField(nint L, LuaMessagePropInfo field)
    {
        switch (field.itype)
        {
            case FieldKind.Value: WriteValue(L, field); break;
            case FieldKind.Record: WriteNested(L, field, RecordOf(field)); break;
            case FieldKind.Values or FieldKind.Records: WriteList(L, field); break;
        }
    }

    private static void WriteNested(nint L, LuaMessagePropInfo field, LuaMessageInfo record)
    {
        if (lua_type(L, -1) != Table) throw new InvalidDataException($"The field {field.iname} wants a table of {record.name}.");
        WriteRecord(L, lua_gettop(L), record);
    }

    // Every pair of the table counts, whatever its key.
    private static void WriteList(nint L, LuaMessagePropInfo field)
    {
        var start = (int)_stream.Position;
        _writer.Write((ushort)0);
        if (lua_type(L, -1) == Nil) return;
        if (lua_type(L, -1) != Table) throw new InvalidDataException($"The field {field.iname} wants a list.");
        var record = field.itype == FieldKind.Records ? RecordOf(field) : null;
        var list = lua_gettop(L);
        var count = 0;
        lua_pushnil(L);
        while (lua_next(L, list) != 0)
        {
            if (record != null) WriteNested(L, field, record);
            else WriteValue(L, field);
            Pop(L, 1);
            count++;
        }
        BinaryPrimitives.WriteUInt16LittleEndian(_buffer.AsSpan(start), checked((ushort)count));
    }

    private static void WriteValue(nint L, LuaMessagePropInfo field)
    {
        switch (field.vtype)
        {
            case ValueKind.Bool: _writer.Write(lua_toboolean(L, -1) != 0); break;
            case ValueKind.SByte or ValueKind.Byte: _writer.Write((byte)Whole(L, field)); break;
            case ValueKind.Short or ValueKind.UShort: _writer.Write((short)Whole(L, field)); break;
            case ValueKind.Int or ValueKind.UInt: _writer.Write((int)Whole(L, field)); break;
            case ValueKind.Long: _writer.Write(lua_tointegerx(L, -1, null)); break;
            case ValueKind.ULong: _writer.Write(checked((ulong)lua_tointegerx(L, -1, null))); break;
            case ValueKind.Float: _writer.Write((float)lua_tonumberx(L, -1, null)); break;
            case ValueKind.Double: _writer.Write(lua_tonumberx(L, -1, null)); break;
            case ValueKind.String: WriteText(L, field); break;
        }
    }

    // Scripts count with fractions and beyond the range of a field: the fraction is cut off, the range is kept.
    private static long Whole(nint L, LuaMessagePropInfo field)
    {
        var number = lua_tonumberx(L, -1, null);
        return field.vtype is ValueKind.Byte or ValueKind.UShort or ValueKind.UInt ? (uint)Math.Clamp(number, 0, uint.MaxValue) : (int)Math.Clamp(number, int.MinValue, int.MaxValue);
    }

    private static void WriteText(nint L, LuaMessagePropInfo field)
    {
        var text = ObjectTranslator.GetAsText(L, -1) ?? throw new InvalidDataException($"The field {field.iname} wants a text.");
        var bytes = Encoding.UTF8.GetBytes(text);
        _writer.Write(checked((short)bytes.Length));
        _writer.Write(bytes);
    }
}
