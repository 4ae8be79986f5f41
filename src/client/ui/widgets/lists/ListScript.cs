namespace Mirad;

/// <summary>Helpers for the tables of functions with which scripts fill lists.</summary>
internal static class ListScript
{
    /// <summary>Gets the table from a function. Null, with a logged error, if it returns none.</summary>
    public static LuaTable? From(LuaFunction? factory) => Checked(factory?.AskAll() is [.., LuaTable table] ? table : null);

    /// <summary>Runs the calls that a row needs. An error is logged, so that the list can continue with the other rows.</summary>
    /// <returns>False if one has failed.</returns>
    public static bool Try(Action fill)
    {
        try
        {
            fill();
            return true;
        }
        catch (LuaException)
        {
            return false;
        }
    }

    public static LuaTable? Checked(LuaTable? table)
    {
        if (table is null) Log.Error("没有循环列表初始化的lua脚本"); // "No Lua script to initialize the list"
        return table;
    }
}
