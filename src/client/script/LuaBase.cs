namespace Mirad;

/// <summary>
/// A reference to a script value, which is kept alive until this handle is disposed or collected. Dispose handles
/// that are created in every frame.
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

    /// <summary>The interpreter, if the handle is still valid.</summary>
    private protected Lua Interpreter => _Interpreter is { ShareLuaState: not 0 } living
        ? living
        : throw new ObjectDisposedException(GetType().Name, "This script value has been released, or its interpreter was disposed.");

    /// <summary>True if both handles refer to the same value.</summary>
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
