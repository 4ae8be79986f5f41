/*
 * Registers design tables with Lua and answers the calls that scripts make to them. Register gives
 * a row class a number and attaches it to the class's functions; Bind does the same for script
 * columns, with numbers of their own. When a script calls in, the function reads its number back
 * from the Lua closure, finds the table or column in a static list, and pushes the result through
 * the shared translator. The lists only grow, so numbers held by Lua stay valid. Register must
 * come before Bind for a row class.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using static Mirad.LuaNative;

namespace Mirad;

/// <summary>
/// The bindings of all design tables: Load, Get(key), Keys and Count of each class, and the columns of its rows. There are hundreds
/// of tables, of which few are used, so they share their functions, which find the table or column by its number.
/// </summary>
internal static unsafe class RowTables
{
    private static readonly List<RowTable> s_tables = [];
    private static readonly Dictionary<Type, int> s_numbers = [];
    private static readonly List<RowColumn> s_bound = [];

    public static void Register(nint L, Type row, Action<nint> bind)
    {
        // Count is read before the table is added, so the number is its position in s_tables: the
        // first class gets 0, the second 1. Registering a class again keeps its number.
        if (s_numbers.TryAdd(row, s_tables.Count)) s_tables.Add(new RowTable(row));
        var number = s_numbers[row];
        var top = LuaBinder.RegClass(L, row, bind);
        LuaBinder.RegFunction(L, "Load", (nint)(delegate* unmanaged[Cdecl]<nint, int>)&Load, false, row.Name + ".Load", number);
        LuaBinder.RegFunction(L, "Get", (nint)(delegate* unmanaged[Cdecl]<nint, int>)&Get, true, row.Name + ".Get", number);
        LuaBinder.RegFunction(L, "Keys", (nint)(delegate* unmanaged[Cdecl]<nint, int>)&Keys, true, row.Name + ".Keys", number);
        LuaBinder.RegVar(L, "Count", (nint)(delegate* unmanaged[Cdecl]<nint, int>)&Count, 0, number);
        LuaBinder.EndReg(L, row, top);
    }

    /// <summary>Binds the columns that the schema marks for scripts. The others are found by name at the first access.</summary>
    public static void Bind(nint L, Type row)
    {
        // Reading Columns doesn't call Use, so binding a table doesn't look up its static
        // functions yet.
        foreach (var column in s_tables[s_numbers[row]].Columns.Where(column => column.IsForScripts))
        {
            // RowTable keeps its column array, so binding again finds the same instances here and
            // reuses their numbers.
            if (!s_bound.Contains(column)) s_bound.Add(column);
            LuaBinder.BindVar(L, column.Name, (nint)(delegate* unmanaged[Cdecl]<nint, int>)&ReadColumn, 0, s_bound.IndexOf(column));
        }
    }

    /// <summary>Null if the type isn't a row class or has no such column.</summary>
    public static RowColumn? Column(Type type, string name) =>
        s_numbers.TryGetValue(type, out var number) ? s_tables[number].Columns.FirstOrDefault(column => column.Name == name) : null;

    /// <summary>
    /// Upvalue 1 holds the number given at registration: a position in s_tables for the class
    /// functions, but in s_bound for ReadColumn.
    /// </summary>
    private static int OwnNumber(nint L) => (int)host_tointeger(L, lua_upvalueindex(1));

    private static RowTable Table(nint L) => s_tables[OwnNumber(L)];

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Load(nint L)
    {
        var t = ObjectTranslatorPool.Share;
        if (lua_gettop(L) != 0) return ObjectTranslator.WrongCount(L, false);
        // An exception must not leave a function that native code calls, as it would end the
        // process. It is turned into a Lua error instead.
        try
        {
            Table(L).Use().Load();
            return 0;
        }
        catch (Exception e) { return t.luaL_error(L, e); }
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Get(nint L)
    {
        var t = ObjectTranslatorPool.Share;
        if (lua_gettop(L) != 1) return ObjectTranslator.WrongCount(L, true);
        try
        {
            var table = Table(L).Use();
            // Use has set one of the two getters, depending on whether the key is an int. A null
            // result reaches the script as nil.
            t.PushObject(L, table.GetByInt is { } get ? get(ObjectTranslator.GetAsInt(L, 1)) : table.GetByText!(ObjectTranslator.GetAsText(L, 1)));
            return 1;
        }
        catch (Exception e) { return t.Failed(L, e); }
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Keys(nint L)
    {
        var t = ObjectTranslatorPool.Share;
        if (lua_gettop(L) != 0) return ObjectTranslator.WrongCount(L, true);
        try
        {
            t.PushObject(L, Table(L).Use().Keys());
            return 1;
        }
        catch (Exception e) { return t.Failed(L, e); }
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Count(nint L)
    {
        var t = ObjectTranslatorPool.Share;
        try
        {
            t.Push(L, Table(L).Use().Count());
            return 1;
        }
        catch (Exception e) { return t.luaL_error(L, e, "Count", true); }
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int ReadColumn(nint L)
    {
        var t = ObjectTranslatorPool.Share;
        // Read before the try block, so that the handler can name the column in its error.
        var column = s_bound[OwnNumber(L)];
        try
        {
            // If the script passes nil as the row, GetObject returns null, column.Push throws on
            // it, and the script gets an error.
            column.Push(L, t, t.GetObject(L, 1)!);
            return 1;
        }
        catch (Exception e) { return t.luaL_error(L, e, column.Name, false); }
    }
}
