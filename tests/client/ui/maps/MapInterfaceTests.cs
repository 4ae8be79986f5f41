/*
 * Checks when BattleUIManager passes events of the map on to the Lua scripts and how its panels
 * are spread over the frames. The constructor replaces the functions the manager calls by ones
 * that append words to a global string, which the tests compare as a log. A test enters a map,
 * finishes the first build, and then restarts the interface to watch the second build, so the log
 * already starts with one "ready".
 */
using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

/// <summary>The interface of a map during its initialization. The scripts of the test record their calls.</summary>
public sealed class MapInterfaceTests : SceneTest
{
    private const string Script = """
        calls = ""
        CSInfoToLua = {
            OnLocalPlayerDead = function() calls = calls .. "dead " end,
            OnBattleUIInited = function() calls = calls .. "ready " end,
            OnCharacterHpUpdate = function(who, health, why) cause = why end,
        }
        return {}
        """;

    public MapInterfaceTests()
    {
        Write("Scripts/calls.lua", Script);
        LuaScriptManager.GetInstance().RunIns("calls.lua");
        LuaConfigManager.Instance.Initialize();
    }

    private static BattleUIManager Manager => BattleUIManager.Instance;
    private static string Calls => (string)LuaConfigManager.Instance.G_Table!["calls"]!;

    /// <summary>Restarts the interface of the map, as on entering.</summary>
    private static void BuildAgain()
    {
        Manager.Uninitialize();
        Manager.Initialize();
    }

    /// <summary>
    /// Advances 60 frames, more than the 25 that the slowest permitted build takes at ordinary
    /// frame times.
    /// </summary>
    private static void BuildAll()
    {
        for (var frame = 0; frame < 60; frame++) Manager.UpdateUI(0.01f);
    }

    [Fact]
    public void Scripts_receive_the_reason_of_a_health_change()
    {
        Enter(Field, 5, 6);
        BuildAll();
        BuildAgain();
        BuildAll();
        Scene.localPlayer!.MaxHP = 9;
        Scene.localPlayer.SetBattleHP(7, HPUpdateType.Buff);
        Assert.Equal(HPUpdateType.Buff, LuaConfigManager.Instance.G_Table!["cause"]);
    }

    [Fact]
    public void Events_before_the_interface_is_ready_are_passed_to_the_scripts_later()
    {
        Enter(Field, 5, 6);
        BuildAll();
        BuildAgain();
        Manager.LocalPlayerDead();
        Assert.Equal("ready ", Calls);

        // With the loading panel hidden the build cannot finish, however many frames pass. Once
        // the hidden scene returns, the stored death is delivered before the second "ready".
        UIManager.Instance.HideTopScene(UISceneChain.GameLoadingPanel);
        BuildAll();
        Assert.Equal("ready ", Calls);

        UIManager.Instance.ShowBeHideScene();
        BuildAll();
        Assert.Equal("ready dead ready ", Calls);
        Assert.True(Manager.isInitFinished());
    }

    [Theory]
    [InlineData(0.03f, 15, 25)]
    [InlineData(0.33f, 4, 8)]   // three frames a second
    public void The_panels_of_a_map_open_one_after_another(float frame, int fewest, int most)
    {
        Scene.SettingGameFPS();
        Enter(Field, 5, 6);
        BuildAll();
        BuildAgain();
        var frames = 0;
        // The loop has no limit: a build that never finishes hangs the test. Long frames must need
        // fewer steps, or a slow device would wait several seconds for its panels.
        for (; !Manager.isInitFinished(); frames++) Manager.UpdateUI(frame);
        Assert.InRange(frames, fewest, most);
    }

    [Fact]
    public void Queued_events_are_dropped_with_their_map()
    {
        Enter(Field, 5, 6);
        BuildAll();
        BuildAgain();
        Manager.LocalPlayerDead();
        // The second restart discards the death stored after the first, so the log holds only the
        // "ready" of the two finished builds.
        BuildAgain();
        BuildAll();
        Assert.Equal("ready ready ", Calls);
    }
}
