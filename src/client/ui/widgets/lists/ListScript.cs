namespace Mirad;

/// <summary>The table of functions through which a script fills a list.</summary>
internal static class ListScript
{
    /// <summary>Asks a function for the table. Null, and an error in the log, when it gives none.</summary>
    public static LuaTable? From(LuaFunction? factory) => Checked((LuaTable?)factory?.CallWithV_O());

    /// <summary>Calls a function for one row. When it fails, the list goes on with the other rows.</summary>
    /// <returns>Whether it ran to its end. If not, the failure has been logged.</returns>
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

    /// <summary>The same for other calls of a list, and for a row that several of them fill.</summary>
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
