using System.Globalization;
using static Mirad.LuaNative;

namespace Mirad;

/// <summary>
/// A script function. The game either tells it something (<see cref="Tell"/>) or asks it something (<see cref="Ask"/>); an error in the script
/// is logged, and the game goes on. The methods named Call throw <see cref="LuaException"/> instead, for what can't go on without the script.
/// Their names contain arguments and results: V nothing, O any value, F a number.
/// </summary>
public sealed class LuaFunction : LuaBase
{
    internal LuaFunction(int reference, Lua interpreter) : base(reference, interpreter) { }

    /// <summary>False if the script has failed.</summary>
    public bool Tell(params ReadOnlySpan<object?> arguments)
    {
        try
        {
            Run(arguments, 0).End();
            return true;
        }
        catch (LuaException) { return false; }
    }

    /// <summary>The same for a number that is told in every frame.</summary>
    public bool TellNumber(float number)
    {
        try
        {
            CallWithF_V(number);
            return true;
        }
        catch (LuaException) { return false; }
    }

    /// <summary>
    /// The script's first result; the caller's own answer if the script fails, or returns nothing or something else. Who asks for yes or no
    /// takes nothing for a no.
    /// </summary>
    public T Ask<T>(T otherwise, params ReadOnlySpan<object?> arguments)
    {
        try
        {
            return Answer(Run(arguments, 1).TakeLast(), otherwise);
        }
        catch (LuaException) { return otherwise; }
    }

    /// <summary>All results; null if the script fails or returns nothing.</summary>
    public object?[]? AskAll(params ReadOnlySpan<object?> arguments)
    {
        try
        {
            return Call(arguments);
        }
        catch (LuaException) { return null; }
    }

    /// <summary>One of its results as <see cref="Ask"/> takes it.</summary>
    internal T Answer<T>(object? answer, T otherwise)
    {
        if (answer is T fitting) return fitting;
        // Scripts take everything for true but nil and false.
        if (typeof(T) == typeof(bool)) return (T)(object)(answer is not null);
        if (answer is null) return otherwise;
        try
        {
            return (T)Convert.ChangeType(answer, typeof(T), CultureInfo.InvariantCulture);
        }
        catch (Exception e) when (e is InvalidCastException or FormatException or OverflowException)
        {
            Log.Error($"{Place}: this function has to return a {typeof(T).Name}, it returned {answer}.");
            return otherwise;
        }
    }

    /// <summary>The file and line where the function begins.</summary>
    private string Place => (string)Interpreter.PreludeFunction("place").CallWithO_O(this)!;

    /// <summary>Returns all results, or null if there are none.</summary>
    public object?[]? Call(params ReadOnlySpan<object?> args) => Run(args, AllResults).TakeAll();

    public void CallV_V() => Run([], 0).End();

    public void CallWithO_V(object? arg) => Run([arg], 0).End();

    public void CallWithOO_V(object? first, object? second) => Run([first, second], 0).End();

    public void CallWithF_V(float dt)
    {
        var call = new ScriptCall(Interpreter, this);
        lua_pushnumber(call.L, dt);
        call.Run(0);
        call.End();
    }

    /// <summary>Returns the last result.</summary>
    public object? CallWithV_O() => Run([], AllResults).TakeLast();

    public object? CallWithO_O(object? o) => Run([o], 1).TakeLast();

    public object? CallWithOO_O(object? first, object? second) => Run([first, second], 1).TakeLast();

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
    public bool CallVoid_Bool() => Run([], AllResults).TakeBool();

    private ScriptCall Run(ReadOnlySpan<object?> arguments, int results)
    {
        var call = new ScriptCall(Interpreter, this, arguments.Length);
        foreach (var argument in arguments) call.Push(argument);
        call.Run(results);
        return call;
    }
}
