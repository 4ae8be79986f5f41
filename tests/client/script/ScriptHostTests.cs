/*
 * Runs scripts through the whole script host and checks what crosses the border between Lua and
 * C#: values, errors, object lifetimes and modules. Each test opens a ScriptWorld, which offers
 * Run for a script named test.lua, Write for script files, the Manager and the list of logged
 * Errors. Two kinds of failure are kept apart. An error of a script ends the call with a
 * LuaException, while an exception of the game is logged and the script goes on. Tests that
 * provoke errors check the list and then empty it.
 */
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

/// <summary>
/// xUnit doesn't run the classes of one collection in parallel. That matters here, because
/// LuaScriptManager.Instance is static.
/// </summary>
[Collection("game")]
public sealed class ScriptHostTests
{
    /// <summary>
    /// A script and the values it must return, compared with their types: integers of Lua come back
    /// as long and its floats as double. A nil at the end counts as a value of its own, so 'return'
    /// and 'return nil' differ.
    /// </summary>
    public static TheoryData<string, object?[]> Results => new()
    {
        { "return 3 + 4, 'ä', true, 2.5, nil", [7L, "ä", true, 2.5, null] },
        { "return", [] },
        // Static members of a class: functions, read-only variables, missing names.
        { "return LuaMath.AndOperationValue(6, '3')", [2L] },
        { "LuaMath.Nothing = 5; return LuaMath.Nothing, rawget(LuaMath, 'Nothing')", [null, null] },
        { "local old = Vector2.One; Vector2.One = 5; return Vector2.One == old, Vector2.One == Vector2.Zero", [true, false] },
        // Numbers are truncated and clamped, and converted from and to strings.
        { "local l = LuaStructInit.GetIntList(); for _, n in ipairs{2.9, -2.9, 3e9, '12'} do LuaStructInit.IntAddList(l, n) end "
            + "return l[0], l[1], l[2], l[3], l.Count", [2L, -2L, 2147483647L, 12L, 4L] },
        { "return LuaMath.UInt64toString('18'), LuaMath.UInt64CompareGreater(2, 1)", ["18", true] },
        // Lua reuses the addresses of freed strings.
        { "for i = 1, 50000 do if LuaMath.UInt64toString(tostring(i)) ~= tostring(i) then return i end end", [] },
        // Structs are copied and have operators.
        { "local a, b = Vector3.One, Vector3.One; a.x = 5; return a.x, b.x, (a + b).x, (a * 2).x, (2 * a).x, (-a).x, a == b",
            [5.0, 1.0, 6.0, 10.0, 10.0, -5.0, false] },
        { "return tostring(LuaStructInit.GetVector2(1, 2))", ["(1, 2)"] },
        // Default values depend on the number of arguments.
        { "return LuaStructInit.GetColor(1, 1, 1).a, LuaStructInit.GetColor(1, 1, 1, 0.5).a", [1.0, 0.5] },
        // Members without a generated binding: fields of messages, lists.
        { "local id = LuaStructInit.GetSurrenderID(); id.m_task = 7; return id.m_task", [7.0] },
        { "local l = LuaStructInit.GetFloatList(); LuaStructInit.FloatAddList(l, 1.5); return l[0], l[0.4], l.Length, l.Sort", [1.5, 1.5, 1L, null] },
        // An object keeps its identity.
        { "local o = GameObject.Find('[LuaScriptManager]'); return o == o.Transform.GameObject, rawequal(o, o.Transform.GameObject)", [true, true] },
        { "return GameObject.Find('nowhere')", [null] },
        // Classes and members by their names.
        { "return tostring(import_type('Common.GameTime')), import_type('Nothing'), import_type('string')", ["Common.GameTime", null, null] },
        { "return import_type('Vector2')(1, 2).y, import_type('System.Drawing.Color').FromArgb(7, 8, 9).G", [2.0, 8L] },
        // Classes without a table.
        { "local M = import_type('StateMachine'); M.Create(); return M == import_type('Mirad.StateMachine'), M.Instance.Update ~= nil, M.Nothing",
            [true, true, null] },
        { "local File = import_type('System.IO.Path'); return File.GetFileName('a/b.c'), import_type('System.Int32').MaxValue",
            ["b.c", 2147483647L] },
        { "return make_object('System.Version', 1, 2).Minor, import_type('System.Version')(3, 4).Minor", [2L, 4L] },
        { "return get_constructor_bysig('System.Version', 'System.String')('5.6').Minor, tostring(ctype(GameTime))", [6L, "Common.GameTime"] },
        { "return get_method_bysig('System.Math', 'Max', 'System.Int64', 'System.Int64')(3, 5), get_method_bysig('System.Math', 'Max') == nil",
            [5L, true] },
        { "local id = LuaStructInit.GetIntList(); return get_method_bysig(id, 'IndexOf', 'System.Int32')(id, 3)", [-1L] },
        { "return enum(PlatformId, 'Android') == PlatformId.Android, enum('System.DayOfWeek', 0) == enum('System.DayOfWeek', 'Sunday')",
            [true, true] },
        { "return load_assembly('Mirad.Engine'), load_assembly('Nowhere')", [true, false] },
        { "local id = LuaStructInit.GetSurrenderID(); get_object_setter(id, 'm_task', 3); return get_object_member(id, 'm_task')", [3.0, false] },
    };

    [Theory, MemberData(nameof(Results))]
    public void Scripts_use_the_types_of_the_game(string script, object?[] results)
    {
        using var world = new ScriptWorld();
        // The results are compared in order and in number, so a missing or surplus value fails as
        // well.
        Assert.Equal(results, world.Run(script));
    }

    /// <summary>
    /// Wrong argument counts, bad indexes and writes to unknown members are errors of the script,
    /// not of the game. They carry the place in the script, except for error() without a value,
    /// which has no message to put it in.
    /// </summary>
    [Theory]
    [InlineData("LuaStructInit.GetVector2(1)", "test.lua:1: no overload for method LuaStructInit.GetVector2 takes '1' arguments")]
    [InlineData("GameObject.Find('[LuaScriptManager]').SetActive(true)",
        "test.lua:1: no overload for method GameObject.SetActive takes '1' arguments")]
    [InlineData("MessageFactory.GetMessageId()",
        "test.lua:1: no overload for method Network.Messages.MessageFactory.GetMessageId takes '0' arguments")]
    [InlineData("return LuaStructInit.GetIntList()[3]", "test.lua:1: array index out of bounds: 3 0")]
    [InlineData("LuaStructInit.GetSurrenderID().nothing = 1", "test.lua:1: 'nothing' cannot be written")]
    [InlineData("error()", "Unknown Lua Error")]
    public void A_script_error_ends_the_call_and_names_the_line(string script, string error)
    {
        using var world = new ScriptWorld();
        var failure = Assert.Throws<LuaException>(() => world.Run(script));
        Assert.StartsWith(error, failure.Message);
        // The trace must name the line even where the message doesn't.
        Assert.Contains("test.lua:1", failure.ScriptTrace);
        // One failure is logged once, though it is also thrown to the caller.
        Assert.Contains(error, Assert.Single(world.Errors));
        world.Errors.Clear();
    }

    /// <summary>
    /// In contrast to a wrong number of arguments, a wrong type or an exception inside the function
    /// doesn't end the script.
    /// </summary>
    [Theory]
    [InlineData("LuaStructInit.IntAddList(LuaStructInit.GetIntList(), 1 << 40)", "does not fit in 32 bits")]
    [InlineData("LuaMath.StringToInt('much')", "FormatException")]
    [InlineData("Vector3.Dot(Vector3.One, 5)", "Vector3 expected")]
    [InlineData("LuaStructInit.GetColor('1', 1, 1)", "Exception:invalid arguments to method: LuaStructInit.GetColor")]
    [InlineData("LuaCallCS.SetSiblingIndex(5, 5)", "Exception:invalid arguments to method: LuaCallCS.SetSiblingIndex")]
    [InlineData("GameObject.Find('[LuaScriptManager]'):Add(ctype('Image')):SetNativeSize(1)",
        "Exception:invalid arguments to method: Image.SetNativeSize")]
    [InlineData("GameObject.Destroy(GameObject.Find('[LuaScriptManager]').Transform)", "can't be destroyed without its object")]
    [InlineData("KivoUtils.DestroyObject(GameObject.Find('[LuaScriptManager]').Transform)", "can't be destroyed without its object")]
    [InlineData("(function() GameObject.Find('[LuaScriptManager]'):Add(ctype('Text')).Font = nil end)()", "needs a font")]
    [InlineData("coroutine.wrap(function() LuaMath.StringToInt('much') end)()", "FormatException")]
    public void Exceptions_of_the_game_are_logged_and_the_script_continues(string script, string error)
    {
        using var world = new ScriptWorld();
        // select('#', ...) counts what the failed call returned: 0 values, which isn't the same as
        // one nil. The 1 after it shows that the script went on.
        Assert.Equal([0L, 1L], world.Run($"return select('#', {script}), 1"));
        // Two entries are logged: first the parameters of the call, then the exception with its
        // place in the script.
        Assert.StartsWith("param:ix1:", world.Errors[0]);
        Assert.Contains(error, world.Errors[1]);
        Assert.EndsWith(" (test.lua:1)", world.Errors[1]);
        world.Errors.Clear();
        // Some cases try to break an object, for instance by taking the font from a text. The game
        // must still be able to take a step with it.
        world.Game.Step();
    }

    [Theory]
    [InlineData("LuaStructInit.GetSurrenderID().m_tusk", "Network.Messages.SurrenderID.m_tusk")]
    [InlineData("GameObject.Find('[LuaScriptManager]').Nmae", "Mirad.Engine.GameObject.Nmae")]
    public void A_member_that_an_object_lacks_is_nil_and_logged(string member, string name)
    {
        using var world = new ScriptWorld();
        Assert.Equal([null], world.Run($"return {member}"));
        // Reading goes on with nil, so the log is the only trace of a misspelt name. It has the
        // full type name and the line.
        Assert.Equal($"The {name} No Find,Please Check (test.lua:1)", Assert.Single(world.Errors));
        world.Errors.Clear();
    }

    [Fact]
    public void Errors_at_every_depth_restore_the_stack()
    {
        // Script and host call each other recursively; the innermost call fails, in either of them.
        using var world = new ScriptWorld();
        // Each level loads the module again, finds the bell and sends it a message. Bell then
        // calls the Lua function bell, which goes down with left - 1. One level thus passes from
        // Lua to C# and back. At 0 the call fails in the way that kind names, and every third
        // level runs in a coroutine, which has its own stack.
        world.Write("deep.lua", """
            local module = {}
            function module.down(left, kind)
              if left > 0 then
                local deeper = LuaScriptManager.Instance:RunLua("deep.lua").down
                local listener = GameObject.Find("bell").Transform
                bell = function() deeper(left - 1, kind) end
                local before = #tostring(left)
                local function ring() listener:Find("clapper").GameObject:SendMessage("OnBell", bell) end
                -- Scripts may come from a coroutine, too.
                if left % 3 == 0 then coroutine.wrap(ring)() else ring() end
                return before
              end
              if kind == "script" then error("deep in a script") end
              if kind == "count" then LuaStructInit.GetVector2() end
              LuaMath.StringToInt("deep in the host")
            end
            return module
            """);
        var bell = new GameObject("bell");
        var clapper = new GameObject("clapper");
        clapper.Transform.SetParent(bell.Transform);
        // The script looks for this child by its name and sends OnBell to it, so the names and the
        // component belong to the script above.
        clapper.Add<Bell>();
        using var down = world.Manager.RunLua("deep.lua")!.RawGetFunction("down")!;
        var L = world.Manager.ShareState.ShareLuaState;
        for (var depth = 0; depth < 30; depth++)
            foreach (var kind in (string[])["script", "count", "host"])
            {
                // Only at depth 0 does a script error reach this caller. Deeper down, a call of
                // the game lies in between and logs it, and an exception of the host is logged at
                // any depth. The filter lets any other LuaException fail the test.
                try { down.Call(depth, kind); }
                catch (LuaException) when (depth == 0 && kind != "host") { }
                // Call must leave the stack empty after success and after failure, or values would
                // pile up over the 90 calls.
                Assert.Equal(0, LuaNative.lua_gettop(L));
            }
        Assert.Contains(world.Errors, error => error.Contains("deep in a script"));
        Assert.Contains(world.Errors, error => error.Contains("deep in the host"));
        world.Errors.Clear();
        Assert.Equal([1L], world.Run("return 1"));
    }

    [Fact]
    public void An_endless_recursion_through_the_game_ends_with_errors()
    {
        using var world = new ScriptWorld();
        new GameObject("bell").Add<Bell>();
        // ring has no end condition, so Lua and C# call each other until Lua reports an overflow.
        // The two lines after the message then run on each level on the way back, and so raise and
        // log further errors while the stack is still almost full.
        world.Run("""
            local function ring()
              GameObject.Find("bell"):SendMessage("OnBell", ring)
              LuaMath.StringToInt("much")
              local missing = GameObject.Find("bell").Clapper
            end
            ring()
            """);
        Assert.Contains(world.Errors, error => error.Contains("C stack overflow"));
        world.Errors.Clear();
        // The interpreter must still work afterwards.
        Assert.Equal([1L], world.Run("return 1"));
    }

    /// <summary>
    /// Closes the loop from script to game to script: SendMessage finds OnBell by its name and
    /// passes the Lua function on.
    /// </summary>
    private sealed class Bell : Behaviour
    {
        public void OnBell(LuaFunction ring) => ring.CallV_V();
    }

    [Fact]
    public void A_million_objects_are_passed_and_none_leaks()
    {
        using var world = new ScriptWorld();
        var state = world.Manager.ShareState;
        // Removes earlier garbage first, so that the count before holds only objects that are
        // still in use.
        state.LuaGC();
        var before = state.Translator.ObjectsCount;
        world.Run("for i = 1, 1000000 do local list = LuaStructInit.GetIntList() end");
        state.LuaGC();
        // Each list gets an entry in the translator, which has to go when Lua collects its
        // userdata. A single entry left over fails the comparison.
        Assert.Equal(before, state.Translator.ObjectsCount);
    }

    [Fact]
    public void Unreferenced_tables_are_released_by_the_tick()
    {
        using var world = new ScriptWorld();
        // Each table lowers the global counter when Lua finalizes it, so 2000 released tables make
        // -2000.
        world.Run("tables = 0; function counted() return setmetatable({}, { __gc = function() tables = tables - 1 end }) end");
        DropTables(world);
        // The order matters. The garbage collector of .NET must finalize the C# references first;
        // the step then gives them up in Lua, and only after that can Lua collect the tables.
        GC.Collect();
        GC.WaitForPendingFinalizers();
        world.Game.Step();
        world.Manager.collect();
        world.Manager.collect();
        Assert.Equal([-2000L], world.Run("return tables"));
    }

    /// <summary>
    /// Returned tables are dropped at once. The loop has a method of its own so that no local
    /// variable of the test keeps one of them alive.
    /// </summary>
    private static void DropTables(ScriptWorld world)
    {
        for (var i = 0; i < 2000; i++) world.Run("return counted()");
    }

    [Fact]
    public void An_error_in_a_finalizer_does_not_reach_the_game()
    {
        using var world = new ScriptWorld();
        // Lua marks an object for finalization only if __gc is already in the metatable when
        // setmetatable is called, so a harmless function stands there first. The failing one
        // replaces it and is what the collector finds. The length is 100000 * 2, since 10 + i % 90
        // always has two digits.
        Assert.Equal([true, 200000L], world.Run("""
            local ran = false
            for i = 1, 1000 do
              local metatable = {}
              metatable.__gc = function() end
              local object = setmetatable({}, metatable)
              metatable.__gc = function() ran = true; error("in a finalizer") end
            end
            -- The host allocates while the collector comes to them.
            local length = 0
            for i = 1, 100000 do length = length + #LuaMath.UInt64toString(10 + i % 90) end
            collectgarbage()
            return ran, length
            """));
    }

    [Fact]
    public void A_script_may_dispose_its_own_interpreter()
    {
        using var world = new ScriptWorld();
        // Destory is called from inside the running chunk, so the interpreter goes away while the
        // stack is in use. The caller must get a LuaException.
        Assert.Throws<LuaException>(() => world.Run("LuaScriptManager.Destory() error('still here')"));
        Assert.Null(LuaScriptManager.Instance);
        // The event is logged as well, since the script itself can't notice it.
        Assert.Contains("A script disposed its own interpreter.", world.Errors);
        world.Errors.Clear();
    }

    [Fact]
    public void Credentials_are_not_logged()
    {
        using var world = new ScriptWorld();
        // 1 << 40 doesn't fit in 32 bits, so the call fails and its parameters would be logged.
        // The first check makes sure that something was logged, because the second would pass on
        // an empty list.
        world.Run("StoredSettings.SetInt('LoginToken', 1 << 40)");
        Assert.NotEmpty(world.Errors);
        Assert.DoesNotContain(world.Errors, error => error.Contains("LoginToken"));
        world.Errors.Clear();
    }

    [Theory]
    [InlineData("return io.open, dofile, loadfile, os.remove, debug.getregistry, package.loadlib, package.searchpath, utf8.char", 8)]
    [InlineData("local f = io.tmpfile(); f:write('kept'); f:seek('set'); "
        + "return f:read('a') == 'kept', load(string.dump(function() return true end))()", 2)]
    public void The_whole_standard_library_is_there(string script, int count)
    {
        using var world = new ScriptWorld();
        var results = world.Run(script);
        // The number is checked too, since a script that returned too little would pass the check
        // for nil and false below.
        Assert.Equal(count, results.Length);
        Assert.DoesNotContain(results, result => result is null or false);
    }

    /// <summary>
    /// The text of kit/tool.lua, the script that requires it and the expected results. A module
    /// gets its name and its path as arguments. Its result, or what it put in package.loaded
    /// itself, is kept for the next require; without either, require gives true.
    /// </summary>
    public static TheoryData<string, string, object?[]> Modules => new()
    {
        { "return ...", "return require 'kit.tool', package.loaded['kit.tool']", ["kit.tool", "kit.tool"] },
        { "return select(2, ...)", "return require 'kit.tool'", ["kit/tool.lua"] },
        { "package.loaded[...] = 5", "return require 'kit.tool', require 'kit.tool'", [5L, 5L] },
        { "runs = (runs or 0) + 1", "return require 'kit.tool', require 'kit.tool', runs", [true, true, 1L] },
        { "", "package.preload['kit.tool'] = function() return 'made' end return require 'kit.tool'", ["made"] },
        { "", "return require 'kit'", ["the kit"] },
        { "error('broken')", "local _, problem = pcall(require, 'kit.tool') return problem", ["kit/tool.lua:1: broken"] },
        { "return +", "local _, problem = pcall(require, 'kit.tool') return problem:match(':\\n\\t(.*)')",
            ["kit/tool.lua:1: unexpected symbol near '+'"] },
        { "", "local _, problem = pcall(require, 'kit.toll') return problem:match('no script .-\\n')", ["no script 'kit/toll.lua'\n"] },
        // Two modules that require each other.
        { "runs = (runs or 0) + 1 return require 'other'", "local _, problem = pcall(require, 'kit.tool') return problem, runs",
            ["other.lua:1: module 'kit.tool' requires itself through this one", 1L] },
    };

    [Theory, MemberData(nameof(Modules))]
    public void Modules_load_as_in_standard_Lua(string module, string script, object?[] results)
    {
        using var world = new ScriptWorld();
        world.Write("kit/tool.lua", module);
        world.Write("kit/init.lua", "return 'the kit'");
        // Matters for the last case, where kit/tool.lua requires this file in turn. The loop must
        // end in an error after one run of the module instead of an endless recursion.
        world.Write("other.lua", "return require 'kit.tool'");
        Assert.Equal(results, world.Run(script));
    }

    [Fact]
    public void An_error_in_a_nested_module_is_logged_once_with_its_traceback()
    {
        using var world = new ScriptWorld();
        // Builds a chain in which a requires b, b requires c and c requires d, where the error
        // occurs.
        foreach (var (name, next) in (ReadOnlySpan<(string, string)>)[("a", "b"), ("b", "c"), ("c", "d")])
            world.Write(name + ".lua", $"return require '{next}'");
        world.Write("d.lua", "runs = (runs or 0) + 1 error('deep')");
        Assert.Throws<LuaException>(() => world.Run("require 'a'"));
        // The error passes through four chunks and the script itself, but must not be logged at
        // each of them.
        var error = Assert.Single(world.Errors);
        Assert.StartsWith("d.lua:1: deep\nstack traceback:", error);
        // Takes the string letter by letter: every file of the chain must be in the traceback.
        foreach (var name in "abcd") Assert.Contains($"\n\t{name}.lua:1: in main chunk", error);
        world.Errors.Clear();
        // The failing module ran once; no level of the chain tried it again.
        Assert.Equal([1L], world.Run("return runs"));
    }

    [Fact]
    public void A_module_outside_the_script_folder_does_not_run()
    {
        using var world = new ScriptWorld();
        // The root ends with a separator, so the first GetDirectoryName only strips that and the
        // second goes up to the parent folder. The file really exists there, so null below can't
        // come from a missing file.
        File.WriteAllText(Path.Combine(Path.GetDirectoryName(Path.GetDirectoryName(Lua.LusScrptsPathRoot))!, "outside.lua"), "return {}");
        Assert.Null(world.Manager.RunIns("../outside.lua"));
        // The condition turns null into an object, so this passes when RunIns gives null: a path
        // with '..' is refused even if it ends inside the folder.
        Assert.NotNull(world.Manager.RunIns("test/../main.lua") is null ? new object() : null);
    }

    [Fact]
    public void A_signature_file_does_not_run()
    {
        using var world = new ScriptWorld();
        // The content is a valid script, so it is the name that keeps it from running.
        File.WriteAllText(Lua.LusScrptsPathRoot + "any.lua.sig", "return {}");
        Assert.Null(world.Manager.RunIns("any.lua.sig"));
    }
}
