/*
 * Checks how guide steps get on with other things on the map: death, a cinematic, the tower map
 * and a finger on the control pad. The constructor writes the steps, their target widgets and a
 * consenting script, then registers the guide's callbacks. Most tests bring up a step with Show,
 * cause the interruption through a server message, a call or a touch, let time pass and compare
 * ShownGuideId or OnGuide with what should be left.
 */
using Mirad.Engine;
using Mirad.Maths;
using Mirad.Sample;
using Network.Messages;
using Xunit;

namespace Mirad.Tests;

/// <summary>Steps that something on the map interrupts. Step 1 waits for a button, 2 and 3 explain it.</summary>
public sealed class GuideOnMapTests : MapScreenTest
{
    private const string Revive = "DeadPanel/Panel/Panel/bgBox/PanelSite/btnGroup/normalBtn";

    public GuideOnMapTests()
    {
        UniCinematic.CinematicManager.Create();
        CinematicTest.Cinematic("Tale", "clip Tale\ncamera\n0 place 0 5 0\n60 place 10 5 0");
        Table("Revive", "ID,ReviveType,ReviveTime,RevivePointType\n2,3,0,1");
        // Steps 2 and 3 share the last_ID 3 and so form a chain, with 1500 milliseconds for each;
        // 1, 4 and 5 are their own last step and stand alone.
        Table("Guide", "ID,last_ID,guidetype,finish_type,time\n1,1,1,1,\n2,3,1,6,1500\n3,3,1,6,1500\n4,4,1,1,\n5,5,1,1,");
        Write("PrefabsInfo/GuideItem.bin", GuideTargetFile.FromCsv("targets.csv", """
            step,panel,widget,to
            1,BattleBasePanel,Panel/BaseButton/Exit
            2,BattleBasePanel,Panel/BaseButton/Exit
            3,BattleBasePanel,Panel/BaseButton/Exit
            4,GhostMapPanel,Panel/Panel/Close
            5,GhostBuildPanel,Build
            """));
        Kind(EMapAI.WildMap, "ReviveID", "2");
        // Consents to whatever is shown or finished, and keeps the number of the finished step in
        // a global that stays nil until then.
        Script("GuideTask = { OnShowGuide = function() return true end, OnFinishGuide = function(step) finished = step return true end }");
        Guide.RigistCallBack();
    }

    private static CSGuideManager Guide => CSGuideManager.Instance;

    private void Show(int step)
    {
        // Tests that prepare the map first have arrived already and are not sent there again.
        if (Scene.localPlayer == null) Arrive();
        Guide.ShowGuide(step);
        Pass(0.5);
        Assert.Equal(step, Guide.ShownGuideId);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]   // where a step pauses the fight
    public void The_dead_can_revive_during_a_step_which_then_goes_on(bool isTutorial)
    {
        if (isTutorial) Scene.mapId = GameSceneManager.GuideMapId;
        Show(1);
        Receive(new GS2U_Dead { m_deadActorCode = Me.code });
        Pass(0.5);
        // The step has to leave the screen to the death panel, or the tap on its button would not
        // get through.
        Assert.True(Scene.IsScreenFree);
        Tap(Revive);
        Assert.Single(Requests<U2GS_PlayerReborn>());
        Receive(new GS2U_PlayerRebornResult { m_playerID = Me.code });
        Pass(0.5);
        Assert.Equal((1, false), (Guide.ShownGuideId, Guide.panel!.IsHidden));
    }

    [Theory]
    [InlineData(1, 1)]
    [InlineData(2, 3)]
    public void The_back_key_skips_a_cinematic_during_a_step_which_then_goes_on(int step, int later)
    {
        Show(step);
        LuaCallCS.PlayCinematicLoadCheck("Tale", "Tale", null);
        Pass(1.2);
        Assert.Equal((step, true), (Guide.ShownGuideId, UIManager.Instance.OnEscKeyDown()));
        Pass(0.1);
        Assert.True(UniCinematic.CinematicManager.Instance.IsCinematicEnd());
        // The cinematic stops the clock of step 2: 0.5 seconds before it and 1.2 after the back
        // key make 1.7, more than its 1.5, so step 3 is up. Step 1 has no time and stays.
        Pass(1.1);
        Assert.Equal(later, Guide.ShownGuideId);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]   // the player touches the control pad, which on the tutorial map answers the present step
    public void Only_a_script_finishes_a_step_that_waits_for_the_end_of_a_cinematic(bool isFinished)
    {
        Arrive();
        Scene.mapId = GameSceneManager.GuideMapId;
        LuaCallCS.PlayCinematicLoadCheck("Tale", "Tale", null);
        Pass(0.5);
        Assert.True(Guide.ShowGuide(1));
        if (isFinished) Guide.FinishCur();
        else Tap(OnScreen(At("InputControlPanel/DirectionPoint")) + new Vector2(20, 10));
        Pass(3);
        // FinishCur reaches the script, which stores 1. After the touch the global is still null
        // and the step still pending, though the cinematic is over.
        Assert.Equal((true, !isFinished, isFinished ? 1L : null),
            (UniCinematic.CinematicManager.Instance.IsCinematicEnd(), Guide.OnGuide, Global("finished")));
    }

    [Theory]
    [InlineData(1, false)]
    [InlineData(4, true)]
    [InlineData(5, true)]   // beside the map
    public void A_step_closes_the_map_of_the_tower_unless_it_explains_that(int step, bool stays)
    {
        Write("Scripts/ui/DemonicHuntingPanel/GhostBuildPanel.lua", "return {}");
        Write("resources/GhostBuildPanel.ui.xml", "<Node><Button name=\"Build\" wh=\"100 40\"/></Node>");
        PackagedResources.Refresh();
        Kind(EMapAI.Tower);
        Arrive();
        Manager.OpenWorldMap(true);
        Pass(1);
        Show(step);
        Pass(1.5);
        Assert.Equal((step, stays), (Guide.ShownGuideId, Shows("GhostMapPanel/Panel")));
    }

    [Fact]
    public void A_finger_that_steers_on_has_not_answered_the_step_that_began_meanwhile()
    {
        Arrive();
        Scene.mapId = GameSceneManager.GuideMapId;
        // The finger is not lifted in this test, so its drag is older than the step and must not
        // count as an answer.
        Finger(InputEventKind.FingerDown, OnScreen(At("InputControlPanel/DirectionPoint")) + new Vector2(20, 10));
        SinglePanelManger.Instance.EnableCommonPanels(false);
        Show(1);
        SinglePanelManger.Instance.EnableCommonPanels(true);
        Pass(0.5);
        Assert.Equal((true, 1), (SinglePanelManger.Instance.inputControlPanel!.isJoystickDragging, Guide.ShownGuideId));
    }

    [Fact]
    public void A_chain_that_explains_can_be_called_off()
    {
        Show(2);
        Guide.Hide();
        // Longer than the 1.5 seconds of step 2, after which a living chain would have moved on to
        // step 3.
        Pass(2);
        Assert.False(Guide.OnGuide);
    }
}
