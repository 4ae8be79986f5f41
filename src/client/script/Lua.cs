using System.Runtime.InteropServices;
using Mirad.Engine;
using static Mirad.LuaNative;

namespace Mirad;

/// <summary>A Lua state with the bindings of the game.</summary>
public sealed unsafe partial class Lua : IDisposable
{
    /// <summary>The interpreter created last; the game has one.</summary>
    public static Lua? InLua { get; private set; }

    /// <summary>The script folder, with a trailing slash.</summary>
    public static string LusScrptsPathRoot { get; set; } = Common.PathUtils.STREAMINGASSETS_PATH + "/Scripts/";

    private readonly Dictionary<string, int> _prelude = [];
    private readonly Dictionary<string, LuaFunction> _preludeFunctions = [];

    public Lua()
    {
        var L = luaL_newstate();
        if (L == 0) throw new OutOfMemoryException("No memory for the scripts.");
        ShareLuaState = L;
        lua_atpanic(L, &HostFunctions.Panic);
        luaL_openlibs(L);
        InLua = this;

        lua_createtable(L, 0, 0);
        lua_createtable(L, 0, 1);
        PushBytes(L, "__mode"u8);
        PushBytes(L, "v"u8);
        lua_rawset(L, -3);
        lua_setmetatable(L, -2);
        Translator = new ObjectTranslator(this, luaL_ref(L, Registry));
        ObjectTranslatorPool.Share = Translator;

        RunPrelude(L);
        GlobalBinder.BindGloble(L);
    }

    /// <summary>The Lua state; 0 once it is closed.</summary>
    public nint ShareLuaState { get; private set; }

    public ObjectTranslator Translator { get; }

    internal int TraceHandler { get; private set; }

    /// <summary>The number of nested calls into scripts.</summary>
    internal int Depth;

    /// <summary>True while a script runs.</summary>
    public bool executing => Depth > 0;

    /// <summary>The file and line of the script that is calling the game, in brackets, for log messages; empty if there is none.</summary>
    public static string Caller => InLua is { executing: true } lua ? lua.CallerOn(lua.ShareLuaState) : "";

    /// <summary>The same for a call on this state, which may be that of a coroutine.</summary>
    internal string CallerOn(nint L)
    {
        PushPrelude(L, "caller");
        // Fails at the end of an endless recursion. The error that is being reported must still be logged.
        var place = host_pcall(L, 0, 1, 0) == Ok ? ObjectTranslator.GetAsText(L, -1) : null;
        Pop(L, 1);
        return place is null ? "" : $" ({place})";
    }

    /// <summary>Finds the type for a script name: a component or another class of the game.</summary>
    public Type? FindType(string name) => GlobalBinder.FindType(name);

    /// <summary>The stack has to be empty between calls. Clears it, and returns how many values were left on it.</summary>
    internal int DropLeftovers()
    {
        if (executing) return 0;
        var left = lua_gettop(ShareLuaState);
        lua_settop(ShareLuaState, 0);
        return left;
    }

    public static string GetLuaScriptsPath(string name) => LusScrptsPathRoot + name;

    /// <summary>Runs a full garbage collection. Returns the memory in use afterwards, in kilobytes.</summary>
    public int LuaGC()
    {
        lua_gc(ShareLuaState, GcCollect, 0);
        return lua_gc(ShareLuaState, GcCount, 0);
    }

    /// <summary>A new table; the caller disposes it.</summary>
    public LuaTable NewTable()
    {
        lua_createtable(ShareLuaState, 0, 0);
        return new(luaL_ref(ShareLuaState, Registry), this);
    }

    public void Dispose()
    {
        var L = ShareLuaState;
        if (L == 0) return;
        ShareLuaState = 0;
        if (InLua == this) InLua = null;
        // The script that closes the interpreter is still running on this state, so it can't be freed yet.
        if (executing) Log.Error("A script disposed its own interpreter.");
        else lua_close(L);
    }

    internal static Lua Of(nint L) => InLua ?? throw new ObjectDisposedException(nameof(Lua));

    private void RunPrelude(nint L)
    {
        using var source = typeof(Lua).Assembly.GetManifestResourceStream("prelude.lua")!;
        var code = new byte[source.Length];
        source.ReadExactly(code);
        if (LoadChunk(L, code, "=host", precompiled: false) != Ok) throw new InvalidOperationException(PopText(L));
        HostFunctions.Push(L);
        if (host_pcall(L, 1, 1, 0) != Ok) throw new InvalidOperationException(PopText(L));
        foreach (var name in (ReadOnlySpan<string>)["class", "checked", "checked_value", "counted", "object", "proxy", "list", "get", "set", "trace",
            "caller", "place", "find"])
        {
            Translator.Push(L, name);
            lua_rawget(L, -2);
            _prelude[name] = luaL_ref(L, Registry);
        }
        Pop(L, 1);
        TraceHandler = _prelude["trace"];
    }

    internal void PushPrelude(nint L, string name) => lua_rawgeti(L, Registry, _prelude[name]);

    /// <summary>Pushes the result of a function of the prelude without arguments.</summary>
    internal void Prelude(nint L, string name)
    {
        PushPrelude(L, name);
        Protected(L, 0, 1);
    }

    /// <summary>Cached by the interpreter: don't dispose it.</summary>
    internal LuaFunction PreludeFunction(string name)
    {
        if (_preludeFunctions.TryGetValue(name, out var kept)) return kept;
        PushPrelude(ShareLuaState, name);
        return _preludeFunctions[name] = new LuaFunction(luaL_ref(ShareLuaState, Registry), this);
    }

    /// <summary>Calls a function of the prelude that can only fail when out of memory.</summary>
    internal void Protected(nint L, int arguments, int results)
    {
        if (host_pcall(L, arguments, results, 0) != Ok) throw new InvalidOperationException(PopText(L));
    }

    private static void PushBytes(nint L, ReadOnlySpan<byte> text)
    {
        fixed (byte* start = text) lua_pushlstring(L, start, (nuint)text.Length);
    }

    private string PopText(nint L)
    {
        var text = ObjectTranslator.GetAsText(L, -1) ?? "Unknown Lua Error";
        Pop(L, 1);
        return text;
    }
}
