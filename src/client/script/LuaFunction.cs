using static Mirad.LuaNative;

namespace Mirad;

/// <summary>
/// A script function. The names of the CallWith methods contain their arguments and results (V nothing, O any value, F a number);
/// they are optimised for calls in every frame. All calls throw <see cref="LuaException"/> if the script fails.
/// </summary>
public sealed class LuaFunction : LuaBase
{
    internal LuaFunction(int reference, Lua interpreter) : base(reference, interpreter) { }

    /// <summary>Returns all results, or null if there are none.</summary>
    public object?[]? Call(params ReadOnlySpan<object?> args)
    {
        var call = new ScriptCall(Interpreter, this, args.Length);
        foreach (var arg in args) call.Push(arg);
        call.Run(AllResults);
        return call.TakeAll();
    }

    public void CallV_V()
    {
        var call = new ScriptCall(Interpreter, this);
        call.Run(0);
        call.End();
    }

    public void CallWithO_V(object? arg)
    {
        var call = new ScriptCall(Interpreter, this);
        call.Push(arg);
        call.Run(0);
        call.End();
    }

    public void CallWithOO_V(object? first, object? second)
    {
        var call = new ScriptCall(Interpreter, this);
        call.Push(first);
        call.Push(second);
        call.Run(0);
        call.End();
    }

    public void CallWithF_V(float dt)
    {
        var call = new ScriptCall(Interpreter, this);
        lua_pushnumber(call.L, dt);
        call.Run(0);
        call.End();
    }

    /// <summary>Returns the last result.</summary>
    public object? CallWithV_O()
    {
        var call = new ScriptCall(Interpreter, this);
        call.Run(AllResults);
        return call.TakeLast();
    }

    public object? CallWithO_O(object? o)
    {
        var call = new ScriptCall(Interpreter, this);
        call.Push(o);
        call.Run(1);
        return call.TakeLast();
    }

    public object? CallWithOO_O(object? first, object? second)
    {
        var call = new ScriptCall(Interpreter, this);
        call.Push(first);
        call.Push(second);
        call.Run(1);
        return call.TakeLast();
    }

    public bool CallInt_Bool(int value)
    {
        var call = new ScriptCall(Interpreter, this);
        lua_pushinteger(call.L, value);
        call.Run(1);
        return call.TakeBool();
    }

    /// <summary>Passes a message to the scripts; true if they have handled it.</summary>
    public bool CallInt_BooMsg(int id) => CallInt_Bool(id);

    /// <summary>Returns the last result as a boolean; false if there is none.</summary>
    public bool CallVoid_Bool()
    {
        var call = new ScriptCall(Interpreter, this);
        call.Run(AllResults);
        return call.TakeBool();
    }
}
