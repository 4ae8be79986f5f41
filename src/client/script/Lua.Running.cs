using System.Diagnostics.CodeAnalysis;
using static Mirad.LuaNative;

namespace Mirad;

/// <summary>Runs script files and logs their errors.</summary>
public sealed partial class Lua
{
    private const int MaxAttempts = 3;
    private const int RetryDelay = 100;

    /// <summary>
    /// Runs a script file and returns its results; null if it returned nothing, is missing or keeps failing.
    /// Failures are retried, because the file may just be being updated.
    /// </summary>
    public object?[]? LoadAndDo(string name)
    {
        for (var left = MaxAttempts - 1; left >= 0; left--)
        {
            if (!ScriptExists(name)) return null;
            try
            {
                return RunFile(name);
            }
            catch (Exception e) when (e is LuaException or IOException)
            {
                Log.Error(e.Message);
                Log.Error($"{(e as LuaException)?.ScriptTrace ?? e.StackTrace},tryTimes:{left}");
                System.Threading.Thread.Sleep(RetryDelay);
            }
        }
        return null;
    }

    internal static bool ScriptExists(string name) => IsScript(name) && Common.FileUtilsExtend.FileExist(GetLuaScriptsPath(name));

    // Paths may come from downloaded panels. They must not lead out of the script folder, nor to a signature file there, which isn't verified.
    private static bool IsScript(string name)
    {
        if (!name.EndsWith(".lua", StringComparison.Ordinal)) return false;
        var root = Path.GetFullPath(LusScrptsPathRoot);
        return Path.GetFullPath(Path.Combine(root, name)).StartsWith(root, StringComparison.Ordinal);
    }

    private object?[]? RunFile(string name)
    {
        var L = ShareLuaState;
        var top = lua_gettop(L);
        if (host_loadfile(L, GetLuaScriptsPath(name), name) != Ok) Raise(L, top);
        using var chunk = new LuaFunction(luaL_ref(L, Registry), this);
        return chunk.Call();
    }

    /// <summary>Logs the error on top of the stack, resets the stack to the given height and throws.</summary>
    [DoesNotReturn]
    internal void Raise(nint L, int top)
    {
        var text = lua_type(L, -1) is LuaNative.String or Number ? ObjectTranslator.GetAsText(L, -1)! : "Unknown Lua Error";
        lua_settop(L, top);
        const string traceStart = "\nstack traceback:";
        var split = text.IndexOf(traceStart, StringComparison.Ordinal);
        var error = split < 0 ? new LuaException(text) : new LuaException(text[..split], text[(split + 1)..]);
        Common.ULogFile.sharedInstance.LogExceptionEx("Exception", text);
        LuaConfigManager.PrintCallE();
        throw error;
    }

    /// <summary>The value at a global path, such as "timer" or "ui.settings".</summary>
    public object? this[string path] => PreludeFunction("find").Call(path)?[0];

    public LuaTable? GetTable(string path) => this[path] as LuaTable;

    /// <summary>Releases a reference: immediately, or in the next tick if the garbage collector found its handle.</summary>
    internal void Release(int reference, bool collected)
    {
        if (collected) LuaScriptManager.refGCList.Enqueue(new LuaRef(this, reference));
        else if (ShareLuaState != 0) luaL_unref(ShareLuaState, Registry, reference);
    }
}
