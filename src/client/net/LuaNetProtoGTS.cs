using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Common;
using Mirad;
using Network;
using Network.Messages;
using static Mirad.LuaNative;

namespace Mirad;

/// <summary>
/// The scripts' own messages: tables instead of classes, described by <see cref="LuaMessageFactory"/>. These functions are in
/// the Lua table "netmsg". Messages from scripts are sent at once, even before the keys have arrived and while the session is restored.
/// </summary>
public static unsafe partial class LuaNetProtoGTS
{
    private static readonly byte[] _buffer = new byte[BaseMessage.BYTE_BUFFER_SIZE];
    private static readonly ByteStream _stream = new(_buffer);
    private static readonly FastBinaryWriter _writer = new(_stream);

    // The message that the scripts are handling.
    private static FastBinaryReader? curReader;

    // Set while a table is written.
    private static FastBinaryWriter? curWriter;
    private static Lua? shareState;

    private static ObjectTranslator Translator => shareState?.Translator ?? ObjectTranslatorPool.Share;

    public static void Initialize()
    {
        shareState = LuaScriptManager.GetInstance().ShareState;
        OpenNetLib_(shareState.ShareLuaState);
        LuaMessageFactory.Create();
    }

    /// <summary>Called when the scripts end. Clears the last message too, since it may contain a login.</summary>
    public static void Uninitialize()
    {
        shareState = null;
        EndRead();
        EndWrite();
        Array.Clear(_buffer);
    }

    public static void BeginRead(FastBinaryReader reader) => curReader = reader;
    public static void EndRead() => curReader = null;
    public static void BeginWrite(FastBinaryWriter writer) => curWriter = writer;
    public static void EndWrite() => curWriter = null;

    /// <summary>Registers the functions in the Lua table "netmsg".</summary>
    public static void OpenNetLib_(nint L)
    {
        var top = lua_gettop(L);
        lua_rawgeti(L, Registry, Globals);
        Translator.Push(L, "netmsg");
        if (lua_rawget(L, -2) != Table)
        {
            lua_settop(L, top);
            throw new InvalidOperationException("The scripts have replaced the table \"netmsg\".");
        }
        Add(L, "Create_", &Create_);
        Add(L, "GetMSGName", &GetMSGName_);
        Add(L, "GetMSGID", &GetMSGID_);
        Add(L, "Deserialize_", &Deserialize_);
        Add(L, "Serialize_", &Serialize_);
        Add(L, "_SendRawMessage_", &_SendRawMessage_);
        lua_settop(L, top);
    }

    private static void Add(nint L, string name, delegate* unmanaged[Cdecl]<nint, int> function)
    {
        Translator.Push(L, name);
        host_pushfunction(L, function);
        lua_rawset(L, -3);
    }

    /// <summary>(name) returns a table with the default values of all fields.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Create_(nint L)
    {
        if (lua_type(L, 1) != LuaNative.String) return Unchanged(L);
        return Run(L, static L =>
        {
            if (Find(ObjectTranslator.GetAsText(L, 1)!) is not { } info) return 0;
            _CreateTable(L, info);
            return 1;
        });
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int GetMSGName_(nint L)
    {
        if (!IsInteger(L)) return Unchanged(L);
        return Run(L, static L =>
        {
            if (Find(ObjectTranslator.GetAsInt(L, 1)) is not { } info) return 0;
            Translator.Push(L, info.name);
            return 1;
        });
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int GetMSGID_(nint L)
    {
        if (lua_type(L, 1) is not (LuaNative.String or Number)) return Unchanged(L);
        return Run(L, static L =>
        {
            if (Find(ObjectTranslator.GetAsText(L, 1)!) is not { } info) return 0;
            lua_pushinteger(L, info.msgid);
            return 1;
        });
    }

    /// <summary>(id) returns the message that the scripts are handling, as a table.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Deserialize_(nint L)
    {
        if (!IsInteger(L)) return Unchanged(L);
        return Run(L, static L =>
        {
            if (curReader is not { } reader || Find(ObjectTranslator.GetAsInt(L, 1)) is not { } info)
            {
                Log.Error("这里有空数据"); // "There is no data here"
                lua_createtable(L, 0, 0);
                return 1;
            }
            _ReadTable(L, info, reader);
            SetId(L, info);
            return 1;
        });
    }

    /// <summary>True if the value may be a message.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Serialize_(nint L)
    {
        lua_pushboolean(L, lua_type(L, 1) == Table ? 1 : 0);
        return 1;
    }

    /// <summary>(table) sends it; false on failure.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int _SendRawMessage_(nint L)
    {
        var sent = false;
        try
        {
            BeginWrite(_writer);
            sent = lua_type(L, 1) == Table && Send(L);
        }
        catch (Exception e)
        {
            Array.Clear(_buffer);
            Log.Exception(e);
        }
        EndWrite();
        lua_settop(L, 1);
        lua_pushboolean(L, sent ? 1 : 0);
        return 1;
    }

    private static bool Send(nint L)
    {
        Translator.Push(L, "id");
        lua_rawget(L, 1);
        var id = checked((ushort)ObjectTranslator.GetAsLong(L, -1));
        var info = LuaMessageFactory.Instance.Get(id) ?? throw new InvalidDataException($"No message has the id {id}.");
        _stream.Position = MessageData.HeaderBufferSize;
        _WriteTable(L, 1, info);
        var length = (int)_stream.Position;
        Networker.Instance.WriteHeader(_buffer, id, length);
        // Also without a connection: it is sent again once the player has logged in again.
        return !NetSender.Instance.CacheEnterMapMsg(id, _buffer, length) || Networker.Instance.SendBytes(_buffer, length);
    }

    private static bool IsInteger(nint L) => lua_type(L, 1) == Number && lua_isinteger(L, 1) != 0;

    private static int Unchanged(nint L)
    {
        lua_settop(L, 1);
        return 1;
    }

    // Exceptions must not cross the native Lua library, so a failed function returns no values.
    private static int Run(nint L, Func<nint, int> body)
    {
        try
        {
            return body(L);
        }
        catch (Exception e)
        {
            Log.Exception(e);
            lua_settop(L, 1);
            return 0;
        }
    }

    private static LuaMessageInfo? Find(string name) => LuaMessageFactory.Instance.Get(name) ?? Missing(name);
    private static LuaMessageInfo? Find(int id) => LuaMessageFactory.Instance.Get(id) ?? Missing(id);

    private static LuaMessageInfo? Missing(object key)
    {
        Log.Error("没有查询到消息:" + key); // "Message not found"
        return null;
    }

    private static void SetId(nint L, LuaMessageInfo info)
    {
        Translator.Push(L, "id"u8);
        lua_pushinteger(L, info.msgid);
        lua_rawset(L, -3);
    }

    // Nested records are processed recursively, a table may contain itself, and the Lua stack has only 20 free slots at first.
    private static void EnsureStack(nint L)
    {
        if (!RuntimeHelpers.TryEnsureSufficientExecutionStack() || lua_checkstack(L, 8) == 0)
            throw new InvalidDataException("The records are nested too deeply.");
    }

    private static LuaMessageInfo RecordOf(LuaMessagePropInfo field) =>
        LuaMessageFactory.Instance.Get(field.typename)
        ?? throw new InvalidDataException($"The record {field.typename} of the field {field.iname} is unknown.");

    private static void _CreateTable(nint L, LuaMessageInfo info)
    {
        EnsureStack(L);
        lua_createtable(L, 0, info.props.Length + 1);
        SetId(L, info);
        foreach (var field in info.props)
        {
            Translator.Push(L, field.Key);
            if (field.itype == FieldKind.Record) _CreateTable(L, RecordOf(field));
            else if (field.itype != FieldKind.Value) lua_createtable(L, 0, 0);
            else PushDefault(L, field.vtype);
            lua_rawset(L, -3);
        }
    }

    private static void PushDefault(nint L, ValueKind kind)
    {
        switch (kind)
        {
            case ValueKind.Bool: lua_pushboolean(L, 0); break;
            case ValueKind.Long or ValueKind.ULong: lua_pushinteger(L, 0); break;
            case ValueKind.String: Translator.Push(L, ""u8); break;
            case >= ValueKind.SByte and <= ValueKind.Double: lua_pushnumber(L, 0); break;
            default: lua_pushnil(L); break;
        }
    }
}
