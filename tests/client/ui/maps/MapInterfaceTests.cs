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
    public void Events_before_the_interface_is_ready_reach_the_scripts_afterwards()
    {
        Enter(Field, 5, 6);
        BuildAll();
        BuildAgain();
        Manager.LocalPlayerDead();
        Assert.Equal("ready ", Heard);

        UIManager.Instance.HideTopScene(UISceneChain.GameLoadingPanel);
        BuildAll();
        Assert.Equal("ready ", Heard);

        UIManager.Instance.ShowBeHideScene();
        BuildAll();
        Assert.Equal("ready dead ready ", Heard);
        Assert.True(Manager.isInitFinished());
    }

    [Fact]
    public void Events_that_still_wait_are_dropped_with_their_map()
    {
        Enter(Field, 5, 6);
        BuildAll();
        BuildAgain();
        Manager.LocalPlayerDead();
        BuildAgain();
        BuildAll();
        Assert.Equal("ready ready ", Heard);
    }
}
