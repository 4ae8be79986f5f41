/*
 * Runs a Lua function on the shared state and restores the stack height found at the start. The
 * constructor pushes the trace handler and the function; then come Push for the arguments, Run,
 * and one of the Take methods or End.
 */
using static Mirad.LuaNative;

namespace Mirad;

/// <summary>A call from C# into a script: push the arguments, call, read the results.</summary>
internal ref struct ScriptCall
{
    // A C function has 20 free stack slots; the handler, the function and the usual arguments fit in them.
    private const int SafeHeight = 10;

    public readonly nint L;
    private readonly Lua _lua;
    private readonly int _top;

    public ScriptCall(Lua lua, LuaBase function, int arguments = 2)
    {
        _lua = lua;
        L = lua.ShareLuaState;
        if (L == 0) throw new ObjectDisposedException(nameof(Lua), "The interpreter was disposed.");
        _top = lua_gettop(L);
        if (_top + arguments > SafeHeight && lua_checkstack(L, arguments + 6) == 0)
        {
            Log.Error("Lua stack overflow");
            throw new LuaException("Lua stack overflow");
        }
        lua_rawgeti(L, Registry, lua.TraceHandler);
        function.Push(L);
    }

    public void Push(object? value)
    {
        try
        {
            _lua.Translator.Push(L, value);
        }
        catch
        {
            End();
            throw;
        }
    }

    public readonly void Run(int results)
    {
        // The handler and the function lie below the arguments: with _top 3 and two arguments the
        // height is 7, and 7 - 3 - 2 = 2.
        var arguments = lua_gettop(L) - _top - 2;
        _lua.Depth++;
        var status = host_pcall(L, arguments, results, _top + 1);
        _lua.Depth--;
        if (status != Ok) _lua.Raise(L, _top);
    }

    public readonly void End() => lua_settop(L, _top);

    /// <summary>
    /// The call replaces the function and arguments with its results, so only the handler is
    /// subtracted.
    /// </summary>
    private readonly int Results => lua_gettop(L) - _top - 1;

    public readonly object?[]? TakeAll()
    {
        var count = Results;
        if (count <= 0)
        {
            End();
            return null;
        }
        var all = new object?[count];
        // Converted before End, which drops the values from the stack.
        for (var i = 0; i < count; i++) all[i] = _lua.Translator.GetObject(L, _top + 2 + i);
        End();
        return all;
    }

    public readonly object? TakeLast()
    {
        // Without results the handler is on top, and would be read instead.
        var value = Results > 0 ? _lua.Translator.GetObject(L, -1) : null;
        End();
        return value;
    }

    public readonly bool TakeBool()
    {
        var value = Results > 0 && lua_toboolean(L, -1) != 0;
        End();
        return value;
    }
}
