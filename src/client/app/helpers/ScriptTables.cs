namespace Mirad;

/// <summary>Calls functions that the feature scripts may define in their global tables.</summary>
public static class ScriptTables
{
    /// <summary>Calls the function; does nothing if the scripts don't define it.</summary>
    /// <returns>The function's result; null if it isn't defined.</returns>
    public static object?[]? Call(string table, string function, params object?[] arguments)
    {
        using var found = Find(table, function);
        return found?.Call(arguments);
    }

    /// <summary>The function, for callers that keep it. They have to dispose it.</summary>
    public static LuaFunction? Find(string table, string function)
    {
        using var view = LuaConfigManager.Instance.GetCfg(table);
        return view?.Get<LuaFunction>(function);
    }

    /// <summary>Calls a function of an open panel's script; does nothing if the panel is closed or doesn't define it.</summary>
    public static void CallPanel(string panel, string function, params object?[] arguments) =>
        CallPanel(UIManager.Instance.FindUISceneByNameInLua(panel), function, arguments);

    public static void CallPanel(LuaUIBaseExecutor? panel, string function, params object?[] arguments)
    {
        using var found = panel?.GetLuaTable()?.RawGet(function) as LuaFunction;
        found?.Call(arguments);
    }
}
