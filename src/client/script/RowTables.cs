using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using static Mirad.LuaNative;

namespace Mirad;

/// <summary>
/// The class tables of the design tables: Load, Get(key), Keys and Count. There are hundreds, and a player meets few of
/// them, so they share their functions and each finds its row class at its first use. The columns of a row are found by name.
/// </summary>
internal static unsafe class RowTables
{
    private static RowTable[] s_tables = [];

    /// <param name="names">The names of the row classes with blanks between them.</param>
    public static void Register(nint L, string names)
    {
        if (s_tables.Length == 0) s_tables = [.. names.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(name => new RowTable(name))];
        for (var i = 0; i < s_tables.Length; i++)
        {
            var name = s_tables[i].Name;
            var top = LuaBinder.OpenTable(L, name);
            LuaBinder.RegFunction(L, "Load", (nint)(delegate* unmanaged[Cdecl]<nint, int>)&Load, false, name + ".Load", i);
            LuaBinder.RegFunction(L, "Get", (nint)(delegate* unmanaged[Cdecl]<nint, int>)&Get, true, name + ".Get", i);
            LuaBinder.RegFunction(L, "Keys", (nint)(delegate* unmanaged[Cdecl]<nint, int>)&Keys, true, name + ".Keys", i);
            LuaBinder.RegVar(L, "Count", (nint)(delegate* unmanaged[Cdecl]<nint, int>)&Count, 0, i);
            LuaBinder.EndReg(L, typeof(ConfigCache), top);
        }
    }

    private static RowTable Table(nint L) => s_tables[host_tointeger(L, lua_upvalueindex(1))];

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Load(nint L)
    {
        var t = ObjectTranslatorPool.Share;
        if (lua_gettop(L) != 0) return ObjectTranslator.WrongCount(L, false);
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
            t.PushObject(L, table.GetByInt is { } get ? get(ObjectTranslator.GetAsInt(L, 1)) : table.GetByText!(ObjectTranslator.GetAsText(L, 1) ?? ""));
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

    private sealed class RowTable(string name)
    {
        public readonly string Name = name;
        public Action Load = null!;
        public Func<object?> Keys = null!;
        public Func<int> Count = null!;
        public Func<int, object?>? GetByInt;
        public Func<string, object?>? GetByText;

        public RowTable Use()
        {
            if (Load is not null) return this;
            // The functions are those of the base class, which knows the kind of the keys.
            var table = typeof(ConfigCache).Assembly.GetType("Mirad." + Name, throwOnError: true)!.BaseType!;
            var get = table.GetMethod("Get")!;
            if (get.GetParameters()[0].ParameterType == typeof(int)) GetByInt = get.CreateDelegate<Func<int, object?>>();
            else GetByText = get.CreateDelegate<Func<string, object?>>();
            Keys = table.GetMethod("Keys")!.CreateDelegate<Func<object?>>();
            Count = table.GetProperty("Count")!.GetMethod!.CreateDelegate<Func<int>>();
            Load = table.GetMethod("Load")!.CreateDelegate<Action>();
            return this;
        }
    }
}
