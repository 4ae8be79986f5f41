/*
 * Checks that events reaching the battle interface before it is built are kept for the scripts,
 * and dropped when the interface is taken down. The main script appends what it hears to a global,
 * which Heard reads back. Both tests enter a map and then initialize the manager anew, to return
 * to the unfinished state.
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
        }
        return 1, function() return 1 end
        """;

    public MapInterfaceTests()
    {
        // Written before the manager is created, so that its Lua globals come from this script.
        Write("Scripts/main.lua", Script);
        LuaConfigManager.Create();
    }

    private static BattleUIManager Manager => BattleUIManager.Instance;
    private static string Heard => (string)LuaConfigManager.Instance.G_Table!["heard"]!;

    [Fact]
    public void What_comes_too_early_is_told_when_all_is_there()
    {
        Enter(Field, 5, 6);
        Manager.Uninitialize();
        Manager.Initialize();
        Manager.LocalPlayerDead();
        Assert.Equal("", Heard);

        // While creation is paused an update must not finish the interface, and the death stays
        // unreported.
        Manager.m_isPauseCreate = true;
        Manager.UpdateUI(0.1f);
        Assert.Equal("", Heard);

        Manager.m_isPauseCreate = false;
        Manager.UpdateUI(0.1f);
        // The death that was kept is told before the interface reports that it is ready.
        Assert.Equal("dead ready ", Heard);
        Assert.True(Manager.isInitFinished());
    }

    [Fact]
    public void What_came_too_early_for_a_map_is_forgotten_with_it()
    {
        Enter(Field, 5, 6);
        Manager.Uninitialize();
        Manager.Initialize();
        Manager.LocalPlayerDead();
        Manager.Uninitialize();
        Manager.Initialize();
        Manager.UpdateUI(0.1f);
        Assert.Equal("ready ", Heard);
    }
}
