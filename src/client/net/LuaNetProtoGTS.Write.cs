/*
 * Encodes a Lua table field by field into the shared _stream, in the order of the descriptions.
 * Send sets the position behind the header and calls _WriteTable, which puts each value on top of
 * the Lua stack, has _WriteValue write it and removes it again. As the buffer, stream and current
 * writer are static, one message must be finished before the next begins. Exceptions reach
 * _SendRawMessage_, which clears the buffer and returns false to the script.
 */
using System.Buffers.Binary;
using System.Text;
using Common;
using Network;
using static Mirad.LuaNative;

namespace Mirad;

/// <summary>Writes Lua tables as messages. An invalid value throws, and nothing is sent.</summary>
public static unsafe partial class LuaNetProtoGTS
{
    private static FastBinaryWriter Writer => curWriter ?? throw new InvalidOperationException("No message is being written.");

    /// <summary>
    /// The index must be absolute, because each pushed key would shift a relative one: 1 for the
    /// message, the stack top for a nested record.
    /// </summary>
    private static void _WriteTable(nint L, int table, LuaMessageInfo info)
    {
        EnsureStack(L);
        foreach (var field in info.props)
        {
            Translator.Push(L, field.Key);
            lua_rawget(L, table);
            _WriteValue(L, field);
            Pop(L, 1);
        }
    }

    // The value is on top of the stack.
    private static void _WriteValue(nint L, LuaMessagePropInfo field)
    {
        switch (field.itype)
        {
            case FieldKind.Value: _WriteBase(L, field); break;
            case FieldKind.Record: WriteNested(L, field, RecordOf(field)); break;
            case FieldKind.Values or FieldKind.Records: WriteList(L, field); break;
        }
    }

    private static void WriteNested(nint L, LuaMessagePropInfo field, LuaMessageInfo record)
    {
        // Nil is refused too: a record has no mark for absence, so the reader would take the next
        // field's bytes for its own.
        if (lua_type(L, -1) != Table)
            throw new InvalidDataException($"The field {field.iname} must be a table of {record.name}.");
        _WriteTable(L, lua_gettop(L), record);
    }

    // All pairs of the table are written, whatever their keys.
    private static void WriteList(nint L, LuaMessagePropInfo field)
    {
        // The count is known only after the loop, so its place is remembered and filled in at the
        // end. For nil the zero stays.
        var start = (int)_stream.Position;
        Writer.Write((ushort)0);
        if (lua_type(L, -1) == Nil) return;
        if (lua_type(L, -1) != Table) throw new InvalidDataException($"The field {field.iname} must be a list.");
        var record = field.itype == FieldKind.Records ? RecordOf(field) : null;
        var list = lua_gettop(L);
        var count = 0;
        lua_pushnil(L);
        while (lua_next(L, list) != 0)
        {
            if (record != null) WriteNested(L, field, record);
            else _WriteBase(L, field);
            // Removes the value but leaves the key, from which lua_next goes on.
            Pop(L, 1);
            count++;
        }
        // Written straight into the buffer, so the stream stays at the end of the list. More than
        // 65535 elements throw.
        BinaryPrimitives.WriteUInt16LittleEndian(_buffer.AsSpan(start), checked((ushort)count));
    }

    private static void _WriteBase(nint L, LuaMessagePropInfo field)
    {
        switch (field.vtype)
        {
            case ValueKind.Bool: Writer.Write(lua_toboolean(L, -1) != 0); break;
            case ValueKind.SByte or ValueKind.Byte: Writer.Write((byte)ToInteger(L, field)); break;
            case ValueKind.Short or ValueKind.UShort: Writer.Write((short)ToInteger(L, field)); break;
            case ValueKind.Int or ValueKind.UInt: Writer.Write((int)ToInteger(L, field)); break;
            // Not by way of host_tonumber, since a double holds every integer only up to 2^53.
            case ValueKind.Long: Writer.Write(ObjectTranslator.GetAsLong(L, -1)); break;
            case ValueKind.ULong: Writer.Write(ObjectTranslator.GetAsULong(L, -1)); break;
            case ValueKind.Float: Writer.Write((float)host_tonumber(L, -1)); break;
            case ValueKind.Double: Writer.Write(host_tonumber(L, -1)); break;
            case ValueKind.String: WriteText(L, field); break;
        }
    }

    // Scripts may pass fractions and numbers out of range: they are truncated and clamped.
    private static long ToInteger(nint L, LuaMessagePropInfo field)
    {
        // A UInt of -5 becomes 0, an Int of 3000000000 becomes 2147483647, and 2.7 becomes 2.
        var number = host_tonumber(L, -1);
        return field.vtype is ValueKind.Byte or ValueKind.UShort or ValueKind.UInt ? uint.CreateSaturating(number) : int.CreateSaturating(number);
    }

    private static void WriteText(nint L, LuaMessagePropInfo field)
    {
        var text = ObjectTranslator.GetAsText(L, -1) ?? throw new InvalidDataException($"The field {field.iname} must be a string.");
        var bytes = Encoding.UTF8.GetBytes(text);
        // The length counts bytes, not characters, and above 32767 the cast throws.
        Writer.Write(checked((short)bytes.Length));
        Writer.Write(bytes);
    }
}
