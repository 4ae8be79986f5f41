/*
 * Drives the game's Lua script manager in a small test world and checks what .NET code gets back
 * from scripts. A test makes a ScriptWorld, some with Gateway as the main script, writes further
 * Lua files into it, lets frames pass with Game.Step and compares results, Lua globals and the
 * texts in world.Errors. Order matters: before the first Step the manager gives only fallback
 * values. LuaConfigManager, Common.Root and LuaScriptManager are reached through static members,
 * so the tests that start one of the first two also end it.
 */
using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

/// <summary>
/// xUnit runs the classes of one collection one after another, not in parallel, which the static
/// managers need.
/// </summary>
[Collection("game")]
public sealed class ScriptManagerTests
{
    /// <summary>
    /// The main script returns a function that in turn returns a dispatcher and an equality test.
    /// The dispatcher looks up what follows the first dot, so "Answers.two" calls Answers["two"]
    /// and the part before the dot is ignored. The layout is part of the tests: join stands on the
    /// script's sixth line and fail on its seventh, and the expected messages name "main.lua:6" and
    /// "main.lua:7".
    /// </summary>
    private const string Gateway = """
        timer = {
          update = function(dt) ticks = (ticks or 0) + 1 end,
          set_cur_ser_time = function(seconds) server = seconds end,
          seclocal = function(seconds) zone = seconds end,
        }
        Answers = { two = function() return 2.5 end, nothing = function() end, join = function(...) return table.concat({ ... }, "-") end,
          fail = function() error "slip" end, value = 5 }
        return 1, function(manager)
          return 1, function(path, ...) return Answers[path:match("%.(.*)")](...) end, function(a, b) return a == b end
        end
        """;

    [Fact]
    public void The_game_calls_scripts_by_name()
    {
        using var world = new ScriptWorld(Gateway);
        var scripts = world.Manager;
        // No frame has passed yet, so each call gives the fallback of its result type, although
        // the functions exist in Lua.
        Assert.Equal((-1, 0ul, null, "", null),
            (scripts.CallPushBInt("Answers.two"), scripts.CallPushBUInt64("Answers.two"), scripts.CallPushBO("Answers.two"),
                scripts.CallPushOOS("Answers.join", 1, 2), scripts.CallPushWithArrays("Answers.two")));
        world.Game.Step();
        // The 2.5 arrives as 2 where an int is wanted. A function without a result gives 0, not
        // the -1 that stands for a call that could not be made or failed.
        Assert.Equal((2, 0, 2.5, "1-b"),
            (scripts.CallPushBInt("Answers.two"), scripts.CallPushBInt("Answers.nothing"), scripts.CallPushBO("Answers.two"),
                scripts.CallPushOOS("Answers.join", 1, "b")));
        Assert.Equal(["a-b-c"], scripts.CallPushWithArrays("Answers.join", "a", "b", "c"));
        Assert.True(scripts.CallLuaMnagerMethord("Answers.join", out var joined, 1, 2, 3));
        Assert.Equal(["1-2-3"], joined);
        // A missing function is reported by the return value, not by an exception.
        Assert.False(scripts.CallLuaMnagerMethord("Answers.unknown", out _));
        // Both reads reach the one Lua function stored in Answers.two, so they have to count as
        // equal.
        using var one = scripts.Get_G_Table("Answers")!.RawGetFunction("two");
        using var same = scripts.Get_G_Table("Answers")!.RawGetFunction("two");
        Assert.True(scripts.CheckEquals(one, same));
    }

    [Fact]
    public void The_game_has_its_own_answer_if_a_script_has_none()
    {
        using var world = new ScriptWorld(Gateway);
        LuaConfigManager.Create();
        world.Game.Step();
        var scripts = world.Manager;
        scripts.CallPushWithVoid("Answers.fail");
        Assert.Equal((-1, null, "", null), (scripts.CallPushBInt("Answers.fail"), scripts.CallPushBO("Answers.fail"),
            scripts.CallPushOOS("Answers.fail", 1, 2), scripts.CallPushWithArrays("Answers.fail")));
        Assert.Equal(-1, scripts.CallPushBInt("Answers.join"));
        // Ask returns its second-last argument here, 7, whenever the script gives no usable
        // answer: no result, an error, no such function, or a field that is no function. Only
        // "two" answers by itself, with 2.5 cut to 2.
        Assert.Equal((2, 7, 7, 7, 7), (Ask("two"), Ask("nothing"), Ask("fail"), Ask("unknown"), Ask("value")));
        Assert.Equal(7, ScriptTables.Ask("Answers", "join", 7, "many"));
        // With a bool as fallback the answer is Lua's truth value, so 2.5 counts as true.
        Assert.Equal((true, false, true), (ScriptTables.Ask("Answers", "two", false), ScriptTables.Ask("Answers", "nothing", true),
            ScriptTables.Ask("Answers", "fail", true)));
        // The seven are the five CallPush calls of "Answers.fail" and the two Ask calls of "fail",
        // so each failure is logged exactly once.
        Assert.Equal(7, world.Errors.Count(error => error.StartsWith("main.lua:7: slip\n")));
        // These come in call order: join without arguments returns an empty text, value is the
        // number 5, and join with "many" returns that word. Asking for "unknown" adds no entry, so
        // a missing function is not an error.
        Assert.Equal(["The scripts' Answers.join has to return a Int32: The input string '' was not in a correct format.",
            "The scripts' Answers.value can't be called: \"value\" has to be LuaFunction, it is Int64.",
            "main.lua:6: this function has to return a Int32, it returned many."], world.Errors.Where(error => !error.Contains("slip")));
        world.Errors.Clear();
        LuaConfigManager.Destroy();

        static int Ask(string function) => ScriptTables.Ask("Answers", function, 7);
    }

    [Fact]
    public void Scripts_follow_the_server_s_clock()
    {
        using var world = new ScriptWorld(Gateway);
        world.Manager.SetLuaServerTime(5);
        // A time set before the first frame is not taken over.
        Assert.Equal(0, world.Manager.serverTime);
        world.Game.Step();
        // One Step calls the timer's update once and has told Lua the manager's own zone offset.
        Assert.Equal([1L, (double)world.Manager.Seclocal], world.Run("return ticks, zone"));

        const int thursday = 4, sunday = 0, day = 86400;
        // Server time plus Seclocal is local time, so this is the moment when local clocks showed
        // midnight of 1 January 1970, a Thursday. With an offset of 3600 it is -3600. Counting
        // from here makes the test independent of the machine's time zone.
        var localMidnight = -world.Manager.Seclocal;
        // Ten days after a Thursday is a Sunday: (4 + 10) % 7 = 0.
        world.Manager.SetLuaServerTime(localMidnight + 10 * day);
        Assert.Equal((sunday, 0), (world.Manager.DayOfWeek(), world.Manager.SecOfDay()));
        world.Manager.SetLuaServerTime(localMidnight + 7 * day + 65);
        Assert.Equal((thursday, 65), (world.Manager.DayOfWeek(), world.Manager.SecOfDay()));
    }

    [Fact]
    public void The_memory_report_of_the_scripts_is_written_to_a_folder()
    {
        using var world = new ScriptWorld(Gateway);
        // The module that writes the report does not exist yet, so the result is empty and one
        // error is logged. The later call succeeds, so this failure must not be remembered.
        Assert.Equal([""], world.Run("return LuaScriptManager.Instance:LuaMemoryReferenceInfo('nowhere')"));
        Assert.Equal("MemoryReferenceInfo 初始化失败！", Assert.Single(world.Errors));
        world.Errors.Clear();
        world.Write("core/MemoryReferenceInfo.lua",
            "return { m_cMethods = { DumpMemorySnapshot = function(...) return table.concat({ ... }, ' ') end } }");
        var folder = Directory.CreateTempSubdirectory("memory").FullName;
        // Only the unique name is wanted. The report has to create the folder itself, or the
        // Delete at the end would throw.
        Directory.Delete(folder);
        Assert.Equal([$"{folder}/ AllMemoryRef -1"], world.Run($"return LuaScriptManager.Instance:LuaMemoryReferenceInfo('{folder}')"));
        Directory.Delete(folder);
    }

    [Fact]
    public void A_module_runs_once_and_its_instances_are_new()
    {
        using var world = new ScriptWorld();
        world.Write("plain.lua", "runs = (runs or 0) + 1 return { number = runs }");
        world.Write("factory.lua", "made = 0 return { get__ = function() made = made + 1 return { number = made }, \"more\" end }");
        // The same object twice means that the file ran once, which leaves runs at 1.
        Assert.Same(world.Manager.RunLua("plain.lua"), world.Manager.RunLua("plain.lua"));
        // Without get__ a clone comes from running the file again, so runs goes on to 2 and 3.
        Assert.Equal([2L, 3L], Instances("plain.lua"));
        // With get__ the file runs once and the function makes each instance. Running it again
        // would reset made to 0 and give 1 twice. The extra result "more" is ignored.
        Assert.Equal([1L, 2L], Instances("factory.lua"));
        Assert.Equal([3L], world.Run("return runs"));

        // A byte order mark before the code must not keep the script from loading.
        world.Write("marked.lua", "\uFEFFreturn { get__ = function() return { number = 7 } end }");
        Assert.Equal(7L, world.Manager.GetLuaInstance("marked.lua")!.RawGet("number"));

        object?[] Instances(string path) => [world.Manager.GetLuaClone(path)!.RawGet("number"), world.Manager.GetLuaClone(path)!.RawGet("number")];
    }

    [Fact]
    public void A_broken_file_is_loaded_three_times_and_a_missing_one_once()
    {
        using var world = new ScriptWorld();
        world.Write("broken.lua", "return = 5");
        Assert.Null(world.Manager.RunIns("missing.lua"));
        Assert.Empty(world.Errors);
        Assert.Null(world.Manager.RunIns("broken.lua"));
        // The text after the last comma is the number of tries left, which counts down to 0 over
        // three attempts.
        Assert.Equal(["tryTimes:2", "tryTimes:1", "tryTimes:0"], world.Errors.Where(error => error.Contains("tryTimes"))
            .Select(error => error.Split(',')[^1]));
        world.Errors.Clear();
    }

    [Fact]
    public void The_game_reads_the_scripts_tables()
    {
        using var world = new ScriptWorld("Settings = setmetatable({ deep = { 7 }, number = 5 }, { __index = { inherited = true } }) return 0");
        LuaConfigManager.Create();
        try
        {
            Assert.Null(LuaConfigManager.Instance.GetCfg("Unknown"));
            // print is a global too, but a function and not a table.
            Assert.Throws<InvalidCastException>(() => LuaConfigManager.Instance.GetCfg("print"));
            using var settings = LuaConfigManager.Instance.GetCfg("Settings")!;
            // Get follows the metatable, so "inherited" is found through __index. A missing field
            // gives null.
            Assert.Equal((5L, true, null), (settings.Get<long>("number"), settings.Get<bool>("inherited"), settings.Get<LuaFunction>("none")));
            Assert.Equal(7L, settings.GetConfigTable("deep")![1]);
        }
        finally
        {
            LuaConfigManager.Destroy();
        }
    }

    /// <summary>
    /// The second value is what the steps have written when the call returns, the third what they
    /// have written six frames later. A solo coroutine runs its step once. In a soul coroutine a
    /// nil or an error ends the sequence, so later steps do not run. CreateAllCoroutine repeats its
    /// step until it returns 0 or something that is no number, then calls release; a 1.0 counts
    /// like a 1. Without a release nothing runs at all.
    /// </summary>
    [Theory]
    [InlineData("LuaCoroutine.Instance:CreateSoloCoroutine(step)", "1", "1")]
    [InlineData("LuaCoroutine.Instance:CreateSoulCoroutine(step, step, nil, step, step)", "1", "12")]
    [InlineData("LuaCoroutine.Instance:CreateSoulCoroutine(step, function() error 'on purpose' end, step, step, step)", "1", "1")]
    [InlineData("LuaCoroutine.Instance:CreateAllCoroutine(step, release)", "1", "123r")]
    [InlineData("LuaCoroutine.Instance:CreateAllCoroutine(function() return step() ~= 0 end, release)", "1", "1r")]
    [InlineData("LuaCoroutine.Instance:CreateAllCoroutine(function() return step() / 1 end, release)", "1", "123r")]
    [InlineData("LuaCoroutine.Instance:CreateAllCoroutine(step, nil)", "", "")]
    public void Coroutines_spread_work_over_frames(string script, string atOnce, string afterAll)
    {
        using var world = new ScriptWorld();
        Common.Root.Initialize();
        try
        {
            // step writes its call number and returns 1 for the first two calls and 0 for the
            // third, so a full repetition leaves "123".
            world.Run("""
                done = ""
                local count = 0
                function step() count = count + 1 done = done .. count return count < 3 and 1 or 0 end
                function release() done = done .. "r" end
                """);
            world.Run(script);
            Assert.Equal([atOnce], world.Run("return done"));
            for (var i = 0; i < 6; i++) world.Game.Step();
            Assert.Equal([afterAll], world.Run("return done"));
            world.Errors.RemoveAll(error => error.Contains("on purpose"));
        }
        finally
        {
            Common.Root.UnInitialize();
        }
    }

    [Fact]
    public void A_state_follows_its_script()
    {
        using var world = new ScriptWorld();
        world.Write("State.lua", """
            local State = {}
            calls = ""
            for _, name in ipairs { "init_lua", "start", "update", "pause", "resume", "release" } do
              State[name] = function() calls = calls .. name .. " " end
            end
            function State.init() calls = calls .. "init " return -1 end
            return State
            """);
        var state = new LuaExecState();
        state.InitLua("State.lua");
        Assert.Equal(-1, state.Init());
        state.Resume();
        state.Pause();
        // init_lua comes before init, and the hooks start and update are not called by these
        // methods.
        Assert.Equal(["init_lua init resume pause "], world.Run("return calls"));
        // A state without a script answers 0.
        Assert.Equal(0, new LuaExecState().Init());
    }

    [Fact]
    public void Values_of_a_disposed_interpreter_cannot_be_read()
    {
        using var world = new ScriptWorld("manager = LuaScriptManager.GetInstance() return 1, function() return 1 end");
        var results = world.Run("return manager, {}, {}, function(value) return value == nil end");
        // The manager passes through Lua and comes back as the same .NET object.
        Assert.Same(world.Manager, results[0]);
        ((LuaTable)results[1]!).Dispose();
        // A disposed table reaches Lua as nil.
        Assert.Equal(true, ((LuaFunction)results[3]!).CallWithO_O(results[1]));

        LuaScriptManager.Destory();
        // This table was not disposed itself, so the exception comes from the end of its
        // interpreter.
        Assert.Throws<ObjectDisposedException>(() => ((LuaTable)results[2]!).RawGet("any"));
    }
}
