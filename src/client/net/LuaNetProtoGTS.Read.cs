/*
 * Turns the bytes of a received message into nested Lua tables, guided by its field descriptions.
 * Deserialize_ calls _ReadTable, which has _ReadValue read one field after the other; records lead
 * back to _ReadTable, lists to ReadList. The encoding has no field markers, so the reader's
 * position and the order of the descriptions decide what a byte means. Results travel on the Lua
 * stack: the caller stores the pushed value, then stops if it was incomplete.
 */
using System.Text;
using System.Text.Unicode;
using Common;
using Network;
using static Mirad.LuaNative;

namespace Mirad;

/// <summary>Reads messages into Lua tables. A truncated message keeps the fields read so far.</summary>
public static unsafe partial class LuaNetProtoGTS
{
    // These functions push one value each and return false at the end of the message.

    private static bool _ReadTable(nint L, LuaMessageInfo info, FastBinaryReader reader)
    {
        EnsureStack(L);
        // The extra slot is for the id, which Deserialize_ sets in the outer table after reading.
        lua_createtable(L, 0, info.props.Length + 1);
        foreach (var field in info.props)
        {
            Translator.Push(L, field.Key);
            var isComplete = _ReadValue(L, field, reader);
            // Stored before the check, so that a partly read record or list is kept and the table
            // is on top of the stack again. A nil leaves the key absent.
            lua_rawset(L, -3);
            if (!isComplete) return false;
        }
        return true;
    }

    private static bool _ReadValue(nint L, LuaMessagePropInfo field, FastBinaryReader reader)
    {
        try
        {
            switch (field.itype)
            {
                case FieldKind.Value:
                    _ReadBase(L, field.vtype, reader);
                    return true;
                case FieldKind.Record:
                    return _ReadTable(L, RecordOf(field), reader);
                case FieldKind.Values or FieldKind.Records:
                    return ReadList(L, field, reader);
                default:
                    lua_pushnil(L);
                    return true;
            }
        }
        catch (Exception e) when (e is IOException or InvalidDataException)
        {
            Log.Error($"The field {field.iname} cannot be read: {e.Message}");
            lua_pushnil(L);
            return false;
        }
    }

    private static bool ReadList(nint L, LuaMessagePropInfo field, FastBinaryReader reader)
    {
        int count = reader.ReadUInt16();
        // Checked before the table is allocated: a count of 60000 with 20 bytes left makes the
        // field nil and ends the reading.
        if (count > reader.Remaining)
            throw new InvalidDataException($"{count} elements do not fit into the {reader.Remaining} bytes that are left.");
        var record = field.itype == FieldKind.Records ? RecordOf(field) : null;
        lua_createtable(L, count, 0);
        for (var i = 1; i <= count; i++)
        {
            var isComplete = record != null ? _ReadTable(L, record, reader) : TryReadValue(L, field, reader);
            lua_rawseti(L, -2, i);
            if (!isComplete) return false;
        }
        return true;
    }

    /// <summary>
    /// Catches the end of the message here and not in _ReadValue, because the list is already on
    /// the stack and would stay there beneath the nil.
    /// </summary>
    private static bool TryReadValue(nint L, LuaMessagePropInfo field, FastBinaryReader reader)
    {
        try
        {
            _ReadBase(L, field.vtype, reader);
            return true;
        }
        catch (EndOfStreamException e)
        {
            Log.Error($"The list {field.iname} is cut off: {e.Message}");
            lua_pushnil(L);
            return false;
        }
    }

    private static void _ReadBase(nint L, ValueKind kind, FastBinaryReader reader)
    {
        switch (kind)
        {
            case ValueKind.Bool: lua_pushboolean(L, reader.ReadBoolean() ? 1 : 0); break;
            case ValueKind.SByte: lua_pushinteger(L, reader.ReadSByte()); break;
            case ValueKind.Byte: lua_pushinteger(L, reader.ReadByte()); break;
            case ValueKind.Short: lua_pushinteger(L, reader.ReadInt16()); break;
            case ValueKind.UShort: lua_pushinteger(L, reader.ReadUInt16()); break;
            case ValueKind.Int: lua_pushinteger(L, reader.ReadInt32()); break;
            case ValueKind.UInt: lua_pushinteger(L, reader.ReadUInt32()); break;
            case ValueKind.Long: lua_pushinteger(L, reader.ReadInt64()); break;
            // Lua integers are signed, so larger values become 9223372036854775807 instead of
            // negative.
            case ValueKind.ULong: lua_pushinteger(L, (long)Math.Min(reader.ReadUInt64(), long.MaxValue)); break;
            case ValueKind.Float: lua_pushnumber(L, reader.ReadSingle()); break;
            case ValueKind.Double: lua_pushnumber(L, reader.ReadDouble()); break;
            case ValueKind.String: ReadText(L, reader); break;
            default: lua_pushnil(L); break;
        }
    }

    private static void ReadText(nint L, FastBinaryReader reader)
    {
        var length = reader.ReadInt16();
        var text = length > 0 ? reader.TakeSpan(length) : default;
        // The text ends at its first zero byte, though all bytes of its length are taken: 41 42 00
        // 43 gives "AB".
        var end = text.IndexOf((byte)0);
        if (end >= 0) text = text[..end];
        // Decoding replaces invalid sequences by U+FFFD, so that scripts get valid UTF-8 either
        // way.
        if (Utf8.IsValid(text)) Translator.Push(L, text);
        else Translator.Push(L, Encoding.UTF8.GetString(text));
    }
}
