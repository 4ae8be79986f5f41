/*
 * Holds the script functions found in the "message" table and offers incoming messages to its
 * hook. Dispatch calls HandleByLua only for ids without a C# handler; a false result sends the
 * message on to the C# path.
 */
using Common;
using Mirad;

namespace Network;

/// <summary>Messages without a handler in C# are passed to the scripts' function "hook".</summary>
public sealed partial class Networker
{
    private LuaFunction? m_luaHandler;
    private LuaFunction? m_luaSendCache;
    private LuaFunction? m_luaClearCache;
    private ushort lastMsgId;

    public void RegisterLuaHooks()
    {
        // Frees the earlier handles first, so that registering again doesn't leave them
        // undisposed.
        ReleaseLuaHooks();
        m_luaHandler = ScriptTables.Find("message", "hook");
        m_luaSendCache = ScriptTables.Find("message", "sendcachemsg");
        m_luaClearCache = ScriptTables.Find("message", "clearcache");
    }

    /// <summary>Stops passing messages to the scripts.</summary>
    public void UnregisterLuaHooks()
    {
        m_luaHandler?.Dispose();
        // Null makes HandleByLua return false at once instead of calling a disposed function.
        m_luaHandler = null;
    }

    private void ReleaseLuaHooks()
    {
        UnregisterLuaHooks();
        m_luaSendCache?.Dispose();
        m_luaClearCache?.Dispose();
        m_luaSendCache = m_luaClearCache = null;
    }

    private bool HandleByLua(MessageData data)
    {
        if (m_luaHandler == null) return false;
        if (Lua.InLua?.DropLeftovers() is > 0 and var top)
            Log.Error($"HandleByLua lua state top:{top},current msg id is {data.id},last msg id is {lastMsgId}");
        // Set after the check, so the error can name the message handled before this one.
        lastMsgId = data.id;
        // Create resets this same shared stream, so the C# path can read the body from its start
        // again.
        _body.Reset(m_recvQueue.Bytes, data.start, data.dataSize);
        LuaNetProtoGTS.BeginRead(_bodyReader);
        try
        {
            return m_luaHandler.CallInt_BooMsg(data.id);
        }
        catch (Exception e)
        {
            Log.Exception(e);
            return false;
        }
        finally
        {
            LuaNetProtoGTS.EndRead();
        }
    }
}
