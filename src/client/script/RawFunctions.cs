using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using static Mirad.LuaNative;

namespace Mirad;

/// <summary>
/// Global tables with functions that use the Lua stack directly, so that scripts get Lua tables instead of C#
/// lists. Each function returns the number of values that it pushed.
/// </summary>
internal static unsafe class RawFunctions
{
    /// <param name="Count">The required number of arguments; -1 accepts any.</param>
    public readonly record struct Entry(string Name, int Count, Func<nint, int> Function);

    private static readonly List<Func<nint, int>> Functions = [];

    public static void Register(nint L, string table, ReadOnlySpan<Entry> entries)
    {
        var top = LuaBinder.OpenTable(L, table);
        foreach (var (name, count, function) in entries)
        {
            var number = Functions.IndexOf(function);
            if (number < 0)
            {
                number = Functions.Count;
                Functions.Add(function);
            }
            var run = (nint)(delegate* unmanaged[Cdecl]<nint, int>)&Run;
            if (count < 0) LuaBinder.RegFunction(L, name, run, number);
            else LuaBinder.RegCounted(L, name, run, count, $"{table}.{name}", number);
        }
        lua_settop(L, top);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Run(nint L)
    {
        var top = lua_gettop(L);
        try
        {
            return Functions[(int)host_tointeger(L, lua_upvalueindex(1))](L);
        }
        catch (Exception e)
        {
            lua_settop(L, top);
            return ObjectTranslatorPool.Share.luaL_error(L, e);
        }
    }
}
