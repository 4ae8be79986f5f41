namespace Mirad;

/// <summary>
/// Functions that the feature scripts may define in their global tables. What the game tells them or asks them costs nothing if they
/// don't define it, or fail.
/// </summary>
public static class ScriptTables
{
    public static void Tell(string table, string function, params ReadOnlySpan<object?> arguments)
    {
        using var found = Find(table, function);
        found?.Tell(arguments);
    }

    /// <summary>The script's answer, or else the caller's own; see <see cref="LuaFunction.Ask"/>.</summary>
    public static T Ask<T>(string table, string function, T otherwise, params ReadOnlySpan<object?> arguments)
    {
        using var found = Find(table, function);
        return found is null ? otherwise : found.Ask(otherwise, arguments);
    }

    /// <summary>All results of the script; null without an answer.</summary>
    public static object?[]? AskAll(string table, string function, params ReadOnlySpan<object?> arguments)
    {
        using var found = Find(table, function);
        return found?.AskAll(arguments);
    }

    /// <summary>The function, for callers that keep it. They have to dispose it.</summary>
    public static LuaFunction? Find(string table, string function)
    {
        try
        {
            using var view = LuaConfigManager.Instance.GetCfg(table);
            return view?.Get<LuaFunction>(function);
        }
        catch (Exception e) when (e is LuaException or InvalidCastException)
        {
            Log.Error($"The scripts' {table}.{function} can't be called: {e.Message}");
            return null;
        }
    }

    /// <summary>Tells the script of an open panel.</summary>
    public static void TellPanel(string panel, string function, params ReadOnlySpan<object?> arguments) =>
        TellPanel(UIManager.Instance.FindUISceneByNameInLua(panel), function, arguments);

    public static void TellPanel(LuaUIBaseExecutor? panel, string function, params ReadOnlySpan<object?> arguments)
    {
        using var found = panel?.GetLuaTable()?.RawGet(function) as LuaFunction;
        found?.Tell(arguments);
    }
}
