using System.Globalization;

namespace Mirad;

/// <summary>
/// Calls by name. The scripts' dispatcher gets "Module.Function" and the arguments. <see cref="CallPushWithVoid(string)"/> tells the script
/// something; the others ask it, and return a default value before the scripts are ready, or if they fail.
/// </summary>
public sealed partial class LuaScriptManager
{
    public void CallPushWithVoid(string path) => pushCallFunction?.Tell(path);
    public void CallPushWithVoid(string path, object? obj1) => pushCallFunction?.Tell(path, obj1);
    public void CallPushWithVoid(string path, object? obj1, object? obj2) => pushCallFunction?.Tell(path, obj1, obj2);
    public void CallPushWithVoid(string path, object? obj1, object? obj2, object? obj3) => pushCallFunction?.Tell(path, obj1, obj2, obj3);

    public object?[]? CallPushWithArrays(string path) => pushCallFunction?.AskAll(path);
    public object?[]? CallPushWithArrays(string path, object? obj1) => pushCallFunction?.AskAll(path, obj1);
    public object?[]? CallPushWithArrays(string path, object? obj1, object? obj2) => pushCallFunction?.AskAll(path, obj1, obj2);
    public object?[]? CallPushWithArrays(string path, object? obj1, object? obj2, object? obj3) =>
        pushCallFunction?.AskAll(path, obj1, obj2, obj3);
    public object?[]? CallPushWithArrays(string path, object? obj1, object? obj2, object? obj3, object? obj4) =>
        pushCallFunction?.AskAll(path, obj1, obj2, obj3, obj4);
    public object?[]? CallPushWithArrays(string path, object? obj1, object? obj2, object? obj3, object? obj4, object? obj5) =>
        pushCallFunction?.AskAll(path, obj1, obj2, obj3, obj4, obj5);

    /// <summary>-1 without an answer, 0 for nil; fractions are rounded, halves to the even number.</summary>
    public int CallPushBInt(string path) => AskNumber(path, -1, Convert.ToInt32);

    public ulong CallPushBUInt64(string path) => AskNumber(path, 0ul, Convert.ToUInt64);

    public object? CallPushBO(string path) => pushCallFunction?.Ask<object?>(null, path);

    public string CallPushOOS(string path, object? param1, object? param2) => pushCallFunction?.Ask("", path, param1, param2) ?? "";

    private T AskNumber<T>(string path, T otherwise, Func<object?, IFormatProvider, T> read)
    {
        if (pushCallFunction is null) return otherwise;
        try
        {
            return read(pushCallFunction.CallWithO_O(path), CultureInfo.InvariantCulture);
        }
        catch (Exception e) when (e is LuaException or InvalidCastException or FormatException or OverflowException)
        {
            if (e is not LuaException) Log.Error($"The scripts' {path} has to return a {typeof(T).Name}: {e.Message}");
            return otherwise;
        }
    }

    /// <summary>Calls a function of a global table, named "Table.Function". False if it doesn't exist.</summary>
    public bool CallLuaMnagerMethord(string classFunc, out object?[]? result, params object?[] ojb)
    {
        result = null;
        var dot = classFunc.IndexOf('.');
        if (dot < 0)
            throw new ArgumentException($"\"{classFunc}\" has to name a table and a function.", nameof(classFunc));
        using var table = Get_G_Table(classFunc[..dot]);
        using var function = table?.RawGetFunction(classFunc[(dot + 1)..]);
        if (function is null) return false;
        result = function.AskAll(ojb);
        return true;
    }
}
