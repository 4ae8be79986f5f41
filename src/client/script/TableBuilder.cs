/*
 * Builds Lua tables from numbers, strings and C# lists on the stack of the given state. New pushes
 * a table, the PushKV overloads set one entry and leave the stack height as it was, and the list
 * functions combine both. These return how many values they pushed, which a function run by
 * RawFunctions can return directly.
 */
using static Mirad.LuaNative;

namespace Mirad;

/// <summary>Fills the Lua table on top of the stack. Only uses raw sets, so no script can run.</summary>
internal static class TableBuilder
{
    public static void New(nint L, int items = 0, int fields = 0) => lua_createtable(L, items, fields);

    public static void PushKV(nint L, int key, int value)
    {
        lua_pushinteger(L, value);
        // The value is on top, so the table is at -2. With a string key, the key also lies above
        // the table, which is then at -3.
        lua_rawseti(L, -2, key);
    }

    public static void PushKV(nint L, int key, float value)
    {
        lua_pushnumber(L, value);
        lua_rawseti(L, -2, key);
    }

    public static void PushKV(nint L, string key, int value)
    {
        ObjectTranslatorPool.Share.Push(L, key);
        lua_pushinteger(L, value);
        lua_rawset(L, -3);
    }

    public static void PushKV(nint L, string key, float value)
    {
        ObjectTranslatorPool.Share.Push(L, key);
        lua_pushnumber(L, value);
        lua_rawset(L, -3);
    }

    public static void PushKV(nint L, string key, bool value)
    {
        ObjectTranslatorPool.Share.Push(L, key);
        lua_pushboolean(L, value ? 1 : 0);
        lua_rawset(L, -3);
    }

    public static void PushKV(nint L, string key, string? value)
    {
        ObjectTranslatorPool.Share.Push(L, key);
        ObjectTranslatorPool.Share.Push(L, value);
        // A null string is pushed as nil, which leaves the key absent from the table.
        lua_rawset(L, -3);
    }

    public static void PushKV(nint L, int key, string? value)
    {
        ObjectTranslatorPool.Share.Push(L, value);
        lua_rawseti(L, -2, key);
    }

    /// <summary>
    /// The parameters are in the opposite order to PushKV: the value first, then the position,
    /// which starts at 1 in Lua.
    /// </summary>
    public static void InsertArray(nint L, int value, int i) => PushKV(L, i, value);

    /// <summary>Pushes an array; 0 and nothing for a null or empty list, else 1.</summary>
    public static int PushList(nint L, IReadOnlyList<int>? list)
    {
        if (list is null || list.Count == 0) return 0;
        New(L, list.Count);
        for (var i = 0; i < list.Count; i++) InsertArray(L, list[i], i + 1);
        return 1;
    }

    public static int PushListList(nint L, List<List<int>>? lists)
    {
        if (lists is null || lists.Count == 0) return 0;
        New(L, lists.Count);
        for (var i = 0; i < lists.Count; i++)
        {
            // PushList pushes nothing for a null or empty list. The empty table takes its place,
            // so that the next line has a value to store and later lists keep their positions.
            if (PushList(L, lists[i]) == 0) New(L);
            lua_rawseti(L, -2, i + 1);
        }
        return 1;
    }

    /// <summary>Pushes a table with t[list[key]] = list[value] for all lists.</summary>
    public static int PushListKV(nint L, List<List<int>>? lists, int key = 0, int value = 1)
    {
        if (lists is null || lists.Count == 0) return 0;
        New(L, 0, lists.Count);
        // The lists {5, 70} and {6, 80} give t[5] = 70 and t[6] = 80 by default. If a key repeats,
        // the last list wins; a list too short for either position throws.
        foreach (var list in lists) PushKV(L, list[key], list[value]);
        return 1;
    }

    /// <summary>Pushes a table with t[list[0]] = list for all lists.</summary>
    public static int PushKeyedLists<T>(nint L, List<List<T>>? lists) where T : struct, IConvertible
    {
        if (lists is null || lists.Count == 0) return 0;
        New(L, 0, lists.Count);
        foreach (var list in lists)
        {
            New(L, list.Count);
            // ToInt32 rounds fractions to the nearest integer, and halves to the even one: 2.5
            // becomes 2.
            for (var i = 0; i < list.Count; i++) InsertArray(L, list[i].ToInt32(null), i + 1);
            // The key item also stays in the array as its first element. An empty list throws
            // here, as it has no key.
            lua_rawseti(L, -2, list[0].ToInt32(null));
        }
        return 1;
    }

    /// <summary>Pushes an array of {Type, Key, Value}.</summary>
    public static int PushPropsList(nint L, List<List<int>>? lists)
    {
        if (lists is null || lists.Count == 0) return 0;
        New(L, lists.Count);
        for (var i = 0; i < lists.Count; i++)
        {
            New(L, 0, 3);
            // Items after the third are ignored, and a list with fewer than three throws.
            PushKV(L, "Type", lists[i][0]);
            PushKV(L, "Key", lists[i][1]);
            PushKV(L, "Value", lists[i][2]);
            lua_rawseti(L, -2, i + 1);
        }
        return 1;
    }
}
