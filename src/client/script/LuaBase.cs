namespace Mirad;

/// <summary>
/// A script value that the game holds. It keeps the value alive until it is disposed or collected; both are fine,
/// dispose those that a frame makes anew each time.
/// </summary>
[Callback]
public abstract class LuaBase : IDisposable
{
    protected int _Reference;
    protected Lua? _Interpreter;
    protected bool _Disposed;

    private protected LuaBase(int reference, Lua interpreter)
    {
        _Reference = reference;
        _Interpreter = interpreter;
    }

    ~LuaBase() => Release(collected: true);

    public void Dispose()
    {
        Release(collected: false);
        GC.SuppressFinalize(this);
    }

    private void Release(bool collected)
    {
        if (_Disposed) return;
        _Disposed = true;
        var interpreter = _Interpreter;
        var reference = _Reference;
        _Interpreter = null;
        _Reference = 0;
        if (interpreter is null || reference == 0 || LuaScriptManager.destroied) return;
        interpreter.Release(reference, collected);
    }

    /// <summary>The interpreter of a handle that may still be used.</summary>
    private protected Lua Interpreter => _Interpreter is { ShareLuaState: not 0 } living
        ? living
        : throw new ObjectDisposedException(GetType().Name, "This script value has been released, or its scripts have ended.");

    /// <summary>Whether both handles hold the very same value.</summary>
    public bool IsSame(LuaBase other)
    {
        var L = Interpreter.ShareLuaState;
        Push(L);
        other.Push(L);
        var same = LuaNative.lua_rawequal(L, -1, -2) != 0;
        LuaNative.Pop(L, 2);
        return same;
    }

    internal void Push(nint L)
    {
        if (_Disposed) LuaNative.lua_pushnil(L);
        else LuaNative.lua_rawgeti(L, LuaNative.Registry, _Reference);
    }
}
