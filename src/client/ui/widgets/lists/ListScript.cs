namespace Mirad;

/// <summary>Helpers for the tables of functions with which scripts fill lists.</summary>
internal static class ListScript
{
    /// <summary>Gets the table from a function. Null, with a logged error, if it returns none.</summary>
    public static LuaTable? From(LuaFunction? factory) => Checked((LuaTable?)factory?.CallWithV_O());

    /// <summary>Calls a function for one row. An error is logged, so that the list can continue with the other rows.</summary>
    /// <returns>False if it has failed.</returns>
    public static bool Run(LuaFunction? function, object? first, object? second)
    {
        try
        {
            function?.CallWithOO_V(first, second);
            return true;
        }
        catch (LuaException)
        {
            return false;
        }
    }

    /// <inheritdoc cref="Run(LuaFunction, object, object)"/>
    public static bool Run(LuaFunction? function, object? argument)
    {
        try
        {
            function?.CallWithO_V(argument);
            return true;
        }
        catch (LuaException)
        {
            return false;
        }
    }

    /// <summary>The same for other calls of a list, and for rows that need several calls.</summary>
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
