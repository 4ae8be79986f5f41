/*
 * Checks what the scripts hear from BattleUIManager while the panels of a map are built, torn down
 * and built again. The constructor runs a Lua script whose callbacks append words to a global
 * string; the tests advance the building frame by frame and read that string back. Its content
 * therefore shows the order of the callbacks as well as their number.
 */
using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

/// <summary>The interface of a map while it is being built. The scripts of the test write down what they hear.</summary>
public sealed class MapInterfaceTests : SceneTest
{
    private const string Script = """
        heard = ""
        CSInfoToLua = {
            OnLocalPlayerDead = function() heard = heard .. "dead " end,
            OnBattleUIInited = function() heard = heard .. "ready " end,
            OnCharacterHpUpdate = function(who, health, why) cause = why end,
        }
        return {}
        """;

    public MapInterfaceTests()
    {
        Write("Scripts/heard.lua", Script);
        LuaScriptManager.GetInstance().RunIns("heard.lua");
        LuaConfigManager.Instance.Initialize();
    }

    private static BattleUIManager Manager => BattleUIManager.Instance;
    private static string Heard => (string)LuaConfigManager.Instance.G_Table!["heard"]!;

    /// <summary>The interface of the map begins again, as it does when the player enters.</summary>
    private static void BuildAgain()
    {
        Manager.Uninitialize();
        Manager.Initialize();
    }

    private static void BuildAll()
    {
        for (var frame = 0; frame < 60; frame++) Manager.UpdateUI(0.01f);
    }

    [Fact]
    public void Scripts_hear_why_somebody_s_health_changes()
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
    public void What_comes_too_early_is_told_when_all_is_there()
    {
        Enter(Field, 5, 6);
        BuildAll();
        BuildAgain();
        Manager.LocalPlayerDead();
        Assert.Equal("ready ", Heard);

        // While creation is paused, sixty more frames do not finish the interface, so the death
        // reported above stays pending.
        Manager.m_isPauseCreate = true;
        BuildAll();
        Assert.Equal("ready ", Heard);

        Manager.m_isPauseCreate = false;
        BuildAll();
        // The second build delivers the pending death before it reports that it is ready, which
        // puts "dead ready " behind the "ready " of the first build.
        Assert.Equal("ready dead ready ", Heard);
        Assert.True(Manager.isInitFinished());
    }

    [Fact]
    public void What_came_too_early_for_a_map_is_forgotten_with_it()
    {
        Enter(Field, 5, 6);
        BuildAll();
        BuildAgain();
        Manager.LocalPlayerDead();
        // Starting over drops the pending death. Only the first and the last build are completed,
        // hence two words.
        BuildAgain();
        BuildAll();
        Assert.Equal("ready ready ", Heard);
    }
}
