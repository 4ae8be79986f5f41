/*
 * Yields pairs of actions that time calls between Lua scripts and the game. All starts a game on a
 * temporary folder, writes the script Main there and registers two native functions under Bench;
 * Main's loop function then wraps whatever is to be called. All is an iterator and takes the game,
 * the shared state and the folder down after the last pair, so the actions must run during the
 * enumeration.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Mirad.Engine;
using static Mirad.LuaNative;

namespace Mirad.Benchmarks;

/// <summary>Calls between scripts and the game; the peer is a direct call of the Lua library. A thousand calls each.</summary>
internal static unsafe class ScriptSpeed
{
    /// <summary>
    /// Must equal the count in Main's loop, since the pairs are named after 1000 calls.
    /// </summary>
    private const int Calls = 1000;

    /// <summary>
    /// Functions that return functions keep the setup out of the measured time: reader fetches its
    /// record once, and the returned function only reads the field.
    /// </summary>
    private const string Main = """
        -- Both loops make the same calls; only the function differs.
        function loop(f)
          return function() for i = 1, 1000 do f(i) end end
        end
        function reader()
          local record = LuaStructInit.GetSurrenderID()
          return function() local x = record.m_task end
        end
        function nothing() end
        return 0
        """;

    public static IEnumerable<(string Name, Action Ours, Action Peer)> All()
    {
        var folder = Directory.CreateTempSubdirectory("script-benchmarks").FullName;
        using var game = new Game(new GameOptions { DataFolder = folder });
        Log.Message += (text, stack, _) => Console.Error.WriteLine(text + stack);
        // The path and the script must be in place before the state is requested, because the code
        // below reads the script's globals and nothing else here loads it.
        Lua.LusScrptsPathRoot = folder + "/Scripts/";
        Directory.CreateDirectory(Lua.LusScrptsPathRoot);
        File.WriteAllText(Lua.LusScrptsPathRoot + "main.lua", Main);
        var lua = LuaScriptManager.GetInstance().ShareState;
        AddFunctions(lua.ShareLuaState);
        // Serves as the peer of three pairs: the same loop around Lua's own function.
        var bare = Loop(lua, lua["math.tointeger"]);

        yield return ("1000 calls from a script into the game", Loop(lua, lua["Bench.plain"]), bare);
        yield return ("the same with the arguments counted", Loop(lua, lua["Bench.counted"]), bare);
        yield return ("1000 reads of a field by name", Loop(lua, ((LuaFunction)lua["reader"]!).Call()![0]), bare);
        yield return ("1000 calls from the game into a script", CallNothing(lua), CallNothingBare(lua.ShareLuaState));
        yield return ("a new state with all classes", () => new Lua().Dispose(), Comparison.None);
        // The state goes before its folder, and before the game, which is disposed when the
        // iterator finishes.
        LuaScriptManager.Destory();
        Directory.Delete(folder, true);
    }

    /// <summary>
    /// Calls the script's loop once and takes its first result, so one run of the action makes 1000
    /// calls.
    /// </summary>
    private static Action Loop(Lua lua, object? function) => ((LuaFunction)((LuaFunction)lua["loop"]!).Call(function)![0]!).CallV_V;

    private static Action CallNothing(Lua lua)
    {
        var function = (LuaFunction)lua["nothing"]!;
        return () =>
        {
            for (var i = 0; i < Calls; i++) function.CallWithF_V(i);
        };
    }

    private static Action CallNothingBare(nint L)
    {
        ((LuaFunction)Lua.InLua!["nothing"]!).Push(L);
        // Takes the function off the stack and keeps it in the registry, which also protects it
        // from Lua's garbage collector.
        var reference = luaL_ref(L, Registry);
        return () =>
        {
            for (var i = 0; i < Calls; i++)
            {
                // The function must be pushed before its argument. The call removes both and asks
                // for no results, so the stack is level again for the next round.
                lua_rawgeti(L, Registry, reference);
                lua_pushnumber(L, i);
                lua_pcallk(L, 1, 0, 0, 0, 0);
            }
        };
    }

    private static void AddFunctions(nint L)
    {
        var top = LuaBinder.OpenTable(L, "Bench");
        LuaBinder.RegFunction(L, "plain", (nint)(delegate* unmanaged[Cdecl]<nint, int>)&Whole);
        LuaBinder.RegFunction(L, "counted", (nint)(delegate* unmanaged[Cdecl]<nint, int>)&CountedWhole, true, "Bench.counted");
        // Drops what registering has left above the earlier height.
        lua_settop(L, top);
    }

    /// <summary>Same structure as a bound function with overloads, with the work of Lua's own math.tointeger.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Whole(nint L)
    {
        // An exception must not leave a method that native code calls, so it becomes a Lua error.
        try
        {
            lua_pushinteger(L, ObjectTranslator.GetAsInt(L, 1));
            return 1;
        }
        catch (Exception e) { return ObjectTranslatorPool.Share.luaL_error(L, e); }
    }

    /// <summary>Same structure as a bound function that checks its number of arguments.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int CountedWhole(nint L)
    {
        // On entry the stack holds just the arguments, so its height is their number.
        var n = lua_gettop(L);
        if (n != 1) return ObjectTranslator.WrongCount(L, true);
        try
        {
            lua_pushinteger(L, ObjectTranslator.GetAsInt(L, 1));
            return 1;
        }
        catch (Exception e) { return ObjectTranslatorPool.Share.Failed(L, e); }
    }
}
