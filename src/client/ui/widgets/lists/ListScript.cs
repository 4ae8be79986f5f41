namespace Mirad;

/// <summary>Helpers for the tables of functions with which scripts fill lists.</summary>
internal static class ListScript
{
    /// <summary>The rows that a list may have at a time. More fit on no screen, and an endless number would never be created.</summary>
    public const int MostRows = 1000;

    /// <summary>Gets the table from a function. Null, with a logged error, if it returns none.</summary>
    public static LuaTable? From(LuaFunction? factory) => Checked(factory?.AskAll() is [.., LuaTable table] ? table : null);

    public static LuaTable? Checked(LuaTable? table)
    {
        if (table is null) Log.Error("没有循环列表初始化的lua脚本"); // "No Lua script to initialize the list"
        return table;
    }
}
