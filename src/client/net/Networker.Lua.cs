using Mirad;

namespace Network;

/// <summary>The scripts take most messages themselves: their function "hook" is asked about each one that has no handler here.</summary>
public sealed partial class Networker
{
    private LuaFunction? _hook;
    private LuaFunction? _sendcachemsg;
    private LuaFunction? _clearcache;

    public void RegisterLuaHooks()
    {
        ReleaseLuaHooks();
        _hook = ScriptTables.Find("message", "hook");
        _sendcachemsg = ScriptTables.Find("message", "sendcachemsg");
        _clearcache = ScriptTables.Find("message", "clearcache");
    }

    /// <summary>From now on no message goes to the scripts.</summary>
    public void UnregisterLuaHooks()
    {
        _hook?.Dispose();
        _hook = null;
    }

    private void ReleaseLuaHooks()
    {
        UnregisterLuaHooks();
        _sendcachemsg?.Dispose();
        _clearcache?.Dispose();
        _sendcachemsg = _clearcache = null;
    }

    private bool HandleByLua(MessageData data)
    {
        if (_hook == null) return false;
        _body.Reset(m_recvQueue.Bytes, data.start, data.dataSize);
        LuaNetProtoGTS.BeginRead(_bodyReader);
        try
        {
            return _hook.CallInt_BooMsg(data.id);
        }
        catch (Exception e)
        {
            ReportLost(data, e);
            return false;
        }
        finally
        {
            LuaNetProtoGTS.EndRead();
        }
    }
}
