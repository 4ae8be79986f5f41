using System.Globalization;

namespace Mirad;

/// <summary>
/// Calls by name. The scripts' dispatcher gets "Module.Function" and the arguments. Before the scripts are ready,
/// all calls return a default value.
/// </summary>
public sealed partial class LuaScriptManager
{
    public void CallPushWithVoid(string path) => pushCallFunction?.CallWithO_V(path);
    public void CallPushWithVoid(string path, object? obj1) => pushCallFunction?.CallWithOO_V(path, obj1);
    public void CallPushWithVoid(string path, object? obj1, object? obj2) => pushCallFunction?.Call(path, obj1, obj2);
    public void CallPushWithVoid(string path, object? obj1, object? obj2, object? obj3) => pushCallFunction?.Call(path, obj1, obj2, obj3);

    public object?[]? CallPushWithArrays(string path) => pushCallFunction?.Call(path);
    public object?[]? CallPushWithArrays(string path, object? obj1) => pushCallFunction?.Call(path, obj1);
    public object?[]? CallPushWithArrays(string path, object? obj1, object? obj2) => pushCallFunction?.Call(path, obj1, obj2);
    public object?[]? CallPushWithArrays(string path, object? obj1, object? obj2, object? obj3) =>
        pushCallFunction?.Call(path, obj1, obj2, obj3);
    public object?[]? CallPushWithArrays(string path, object? obj1, object? obj2, object? obj3, object? obj4) =>
        pushCallFunction?.Call(path, obj1, obj2, obj3, obj4);
    public object?[]? CallPushWithArrays(string path, object? obj1, object? obj2, object? obj3, object? obj4, object? obj5) =>
        pushCallFunction?.Call(path, obj1, obj2, obj3, obj4, obj5);

    /// <summary>-1 before the scripts are ready; fractions are rounded, halves to the even number.</summary>
    public int CallPushBInt(string path) =>
        pushCallFunction is null ? -1 : Convert.ToInt32(pushCallFunction.CallWithO_O(path), CultureInfo.InvariantCulture);

    public ulong CallPushBUInt64(string path) =>
        pushCallFunction is null ? 0 : Convert.ToUInt64(pushCallFunction.CallWithO_O(path), CultureInfo.InvariantCulture);

    public object? CallPushBO(string path) => pushCallFunction?.CallWithO_O(path);

    public string CallPushOOS(string path, object? param1, object? param2) =>
        Convert.ToString(pushCallFunction?.Call(path, param1, param2)?[0], CultureInfo.InvariantCulture) ?? "";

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
        result = function.Call(ojb);
        return true;
    }
}
