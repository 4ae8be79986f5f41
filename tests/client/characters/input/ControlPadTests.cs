/*
 * Drives the player with the on-screen stick, by calls to the inputer or by simulated fingers, and
 * checks where the player goes and when steering ends. A test first sets up ground, tables and map
 * kind, calls Arrive, and then steers with Steer or PullRight. Steer lets go again by itself,
 * while PullRight leaves the finger down for the test to move or lift. Pass lets time run, and
 * most ranges follow from the speed: 300 means 3 units per second.
 */
using Mirad.Engine;
using Mirad.Maths;
using Network.Messages;
using VeRazov;
using Xunit;
using ZuzOzidi;
using static Mirad.Tests.MapText;

namespace Mirad.Tests;

/// <summary>The camera looks along z here, and the player stands at (10, 10).</summary>
public sealed class ControlPadTests : MapScreenTest
{
    /// <summary>
    /// Steers for 1.5 s, lets go, and returns the way covered from (10, 10), so it fits a player
    /// who has not moved before. The 0.3 s let the walk run out; the further second proves that
    /// nobody is still walking.
    /// </summary>
    private Vector2 Steer(int degree)
    {
        Me.Speed = 300;
        PlayerController.m_inputer!.JoystickDragBegin(degree);
        Pass(1.5);
        PlayerController.m_inputer.JoystickDragEnd(degree);
        Pass(0.3);
        var place = Me.position2d;
        Pass(1);
        Assert.Equal(place, Me.position2d);
        return place - new Vector2(10, 10);
    }

    [Theory, InlineData(0, 1, 0), InlineData(90, 0, 1), InlineData(180, -1, 0)]
    public void The_stick_leads_as_the_camera_sees_it_until_it_is_let_go(int degree, float x, float z)
    {
        Arrive();
        var way = Steer(degree);
        // Degrees count from the x axis towards z, and 1.5 s at 3 units per second make 4.5.
        Assert.InRange(Vector2.Distance(way, new Vector2(x, z) * 4.5f), 0, 0.7f);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void Led_into_a_wall_the_player_slides_along_it(bool enemyBehind)
    {
        // Rows count down from the largest z, so the wall lies just above the player's place, up
        // to 0.5 away.
        Ground("field", [.. Enumerable.Range(0, 40).Select(row => new string(row < 19 ? '#' : '.', 40))]);
        Arrive();
        if (enemyBehind) Wolf(1, 9.8f, 9.8f);
        var way = Steer(45);
        // A diagonal walk would cover 4.5 * 0.71, about 3.2, in x. The lower bound of 3.5 shows
        // that sliding uses the full speed along the wall.
        Assert.InRange(way.x, 3.5f, 5);
        Assert.InRange(way.y, 0, 0.5f);
    }

    [Fact]
    public void Along_a_slanting_wall_the_player_keeps_one_direction()
    {
        // The player starts on x + z = 20, so the wall begins a short way off and runs at 45
        // degrees.
        Walls((x, z) => x + z > 21);
        Arrive();
        Me.Speed = 300;
        PlayerController.m_inputer!.JoystickDragBegin(345);
        Pass(0.6);
        for (var i = 0; i < 12; i++)
        {
            var from = Me.position2d;
            Pass(0.1);
            // A step of 0.1 s covers 0.3 units, which along this wall is 0.21 in x and -0.21 in z.
            // Twelve samples in a row would reveal a player who trembles between two directions.
            Assert.InRange(Vector2.Distance(Me.position2d - from, new Vector2(0.21f, -0.21f)), 0, 0.05f);
        }
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_slow_frame_leads_nobody_through_a_wall(bool inCorner)
    {
        // The wall is just half a unit thick. At 7 units per second a frame of 0.33 s covers 2.3,
        // so from 10.5 an unchecked step would land at 12.8, beyond the wall.
        Walls((x, z) => x is > 12 and < 12.5f || inCorner && z is > 8.5f and < 9);
        Arrive();
        Me.Speed = 700;
        PlayerController.m_inputer!.JoystickDragBegin(0);
        Pass(0.2);
        Assert.InRange(Me.position.x, 10.5f, 10.9f);
        Step(1, 0.33f);
        // The state machine gets the same long step by hand.
        StateMachine.Instance.Update(0.33f);
        Assert.InRange(Me.position.x, 10.5f, 12);
    }

    [Fact]
    public void A_frozen_player_does_not_follow_the_control_pad()
    {
        Arrive();
        Scene.FreezeLocalPlayer(Holder.Carrier, true);
        Assert.Equal(Vector2.Zero, Steer(0));
    }

    [Theory, InlineData(true, EActionCmdId.Move), InlineData(false, EActionCmdId.UnDefine)]
    public void A_command_that_nobody_holds_is_cleared(bool held, EActionCmdId left)
    {
        Arrive();
        var controller = Me.actionCmdController!;
        ActionCmdEx.SetId(controller.GetCmd(), EActionCmdId.Move);
        controller.HoldCmdData(held);
        controller.ClearCtrlCmd();
        // Clearing respects the hold: a held command keeps its id, and one that is not held falls
        // back to UnDefine.
        Assert.Equal(left, ActionCmdEx.GetId(controller.GetCmd()));
    }

    /// <summary>Puts a finger on the control pad, and pulls it to the right.</summary>
    private Vector2 PullRight(double seconds)
    {
        Me.Speed = 300;
        var middle = OnScreen(At("InputControlPanel/DirectionPoint"));
        Finger(InputEventKind.FingerDown, middle);
        Finger(InputEventKind.FingerMove, middle + new Vector2(80, 0), seconds);
        // Returns where the finger now is, so that the caller can lift or move it from there.
        return middle + new Vector2(80, 0);
    }

    [Fact]
    public void A_finger_steers_until_it_is_lifted_and_the_knob_goes_back()
    {
        Arrive();
        var rest = OnScreen(At("InputControlPanel/DirectionPoint"));
        // PullRight runs first as an argument, so the finger is lifted after one second of
        // steering, at about x = 13.
        Finger(InputEventKind.FingerUp, PullRight(1), 0.3);
        var place = Me.position2d;
        Pass(1);
        Assert.InRange(place.x, 12.5f, 13.6f);
        Assert.Equal((place, rest), (Me.position2d, OnScreen(At("InputControlPanel/DirectionPoint"))));
    }

    [Fact]
    public void A_finger_that_comes_right_after_a_button_was_pressed_steers_too()
    {
        Arrive();
        Assert.True(UIManager.Instance.CheckCanClick());
        PullRight(0.3);
        // After the click check the pad does not steer yet, although the finger is down.
        // UpdateESComponentState lets the wait run out, and the same touch then leads the player
        // without a new one.
        Assert.Equal(10, Me.position.x);
        UIManager.Instance.UpdateESComponentState(0.1f);
        Pass(1);
        Assert.InRange(Me.position.x, 11.5f, 14);
    }

    [Fact]
    public void The_stick_can_be_turned_while_another_finger_holds_a_skill()
    {
        Arrive();
        var finger = PullRight(0.5);
        Finger(InputEventKind.FingerDown, OnScreen(At("UseSkillPanel/Panel/Panel/Normal/Panel/ButtonGroup/Button_Skill1")), 0.1, finger: 1);
        var pad = SinglePanelManger.Instance.inputControlPanel!;
        Assert.Equal((true, "Button_Skill1"), (pad.isHitUI, pad.hitUIObject?.Name));
        var x = Me.position.x;
        // The finger was 80 to the right of the middle, so this puts it straight above: the player
        // turns from x to z. The 0.7 allows for the way covered until the turn.
        Finger(InputEventKind.FingerMove, finger + new Vector2(-80, 80), 1);
        Assert.InRange(Me.position.x, x, x + 0.7f);
        Assert.InRange(Me.position.z, 11.5f, 14);
        Finger(InputEventKind.FingerUp, finger, finger: 1);
        Assert.Equal((false, null), (pad.isHitUI, pad.hitUIObject));
    }

    [Theory, InlineData(true), InlineData(false)]
    public void A_finger_lifted_during_a_dialogue_does_not_end_the_walk_that_follows(bool hidesPad)
    {
        Arrive();
        var finger = PullRight(0.5);
        if (hidesPad) At("InputControlPanel").GameObject.SetActive(false);
        Scene.StopLoaclCharacterAction(Holder.Dialogue, false);
        // The finger goes up while the dialogue holds the player, in one case with the pad
        // inactive. That release must be dealt with by then, or it would stop the walk ordered
        // below once the pad is back.
        Finger(InputEventKind.FingerUp, finger, 0.3);
        Me.HoldStill(Holder.Dialogue, false);
        SinglePanelManger.Instance.inputControlPanel!.GameObject.SetActive(true);
        Me.SetMoveTarget(new Vector2(10, 15), null);
        Pass(3);
        Assert.Equal(new Vector2(10, 15), Me.position2d);
    }

    [Theory]
    [InlineData(false, 1.5f, 3)]
    [InlineData(true, 0, 0)]   // it is on something else by then
    public void A_finger_steers_on_when_the_pad_comes_back(bool isPutElsewhere, float least, float most)
    {
        Arrive();
        var finger = PullRight(0.5);
        SinglePanelManger.Instance.EnableCommonPanels(false);
        Pass(1);
        var x = Me.position.x;
        if (isPutElsewhere)
        {
            Finger(InputEventKind.FingerUp, finger);
            // A new touch away from the pad, so the finger on the screen is no longer the one that
            // steered.
            Finger(InputEventKind.FingerDown, new Vector2(640, 600));
        }
        SinglePanelManger.Instance.EnableCommonPanels(true);
        Pass(1);
        // One second at 3 units per second gives at most 3. The finger that stayed down steers
        // again without touching anew.
        Assert.InRange(Me.position.x - x, least, most);
    }

    [Fact]
    public void A_boss_in_the_way_is_walked_around()
    {
        Table("MonsterBase", "ID,MonsterType,Model,ModelScal,AttrBase\n31,4,1,1,1 1000");
        Kind(EMapAI.NormalMain);
        Arrive();
        // Slightly above the straight way along z = 10, so the shorter way round leads below the
        // boss.
        var boss = Wolf(1, 12, 10.1f);
        Steer(0);
        Assert.True(Me.position.x > boss.position.x && Me.position.z < 9.8f, $"{Me.position}");
    }

    [Fact]
    public void Who_is_pushed_by_a_boss_while_the_pad_is_hidden_is_led_on_by_the_same_finger()
    {
        Table("MonsterBase", "ID,MonsterType,Model,ModelScal,AttrBase\n31,4,1,1,1 1000");
        Action((int)Bite, "8 Hit\narea Circle 4\nknockback 1 0.2");
        Kind(EMapAI.NormalMain);
        Arrive();
        var boss = Wolf(1, 8, 10);
        PullRight(0.5);
        Me.IsBattleState = true;
        SinglePanelManger.Instance.EnableCommonPanels(false);
        // The push goes along z, so the way in x measured below comes from steering alone. The pad
        // returns 0.1 s later with the finger still down.
        Me.OnBeAttackedResponse(boss.code, new AttackData { skillid = Bite, dir = Vector2.Up }, 0);
        Pass(0.1);
        SinglePanelManger.Instance.EnableCommonPanels(true);
        var x = Me.position.x;
        Pass(1);
        Assert.InRange(Me.position.x - x, 2, 4);
    }

    [Theory, InlineData(true), InlineData(false), InlineData(true, true)]
    public void Who_leaves_the_boss_of_a_guide_map_is_led_back_and_gets_the_control_pad_again(bool hasWayBack, bool goesElsewhere = false)
    {
        Kind(EMapAI.NormalMain, variant: (int)EMapAI1.TheOmenGuide);
        if (hasWayBack) Table("MapAutoMove", $"ID,MapAutoMove\n{Field},\"{{1,1305004,9,10,1,1}}\"");
        // The area is 6 wide around (10, 10). Pulling right for 1.7 s covers about 5 units and so
        // leaves it, which sends the message that ends the boss area.
        Map("field", Element("SpecTrigger", "Lair", 10, 10, Word("m_inMessageId", "ActiveBossArea") + Texts("m_inArgs", "1")
            + Word("m_outMessageId", "DeActiveBossArea") + Texts("m_outArgs", "1"), "6,4,6"));
        Arrive();
        var finger = PullRight(1.7);
        // The pad disappears just where MapAutoMove gives a way back; it leads to (9, 10), which
        // is checked at the end.
        Assert.Equal(!hasWayBack, Shows("InputControlPanel"));
        if (goesElsewhere)
        {
            Finger(InputEventKind.FingerUp, finger, 0.1);
            // As by a tap on something that lies there.
            Assert.True(Me.SetMoveTarget(new(8, 8), null));
            Pass(1);
            Assert.True(Shows("InputControlPanel"));
            return;
        }
        Finger(InputEventKind.FingerUp, finger, 4);
        Assert.Equal((true, hasWayBack), (Shows("InputControlPanel"), Me.GetDistance2d(new Vector3(9, 0, 10)) < 0.5f));
    }

    [Fact]
    public void On_the_guide_map_of_the_battlefield_the_control_pad_does_not_lead_into_a_blow_that_is_announced()
    {
        var boss = MeetAnnouncingBoss();
        var finger = PullRight(0.3);
        Assert.False(Shows("InputControlPanel"));
        Finger(InputEventKind.FingerUp, finger, 2);
        Assert.True(Shows("InputControlPanel"));
        // The player starts 2 units from the boss and is led out to at least 3.5, although the
        // finger pulled towards it.
        Assert.InRange(boss.GetDistance2d(Me.position), 3.5f, 5);
    }

    [Fact]
    public void The_automatic_battle_leads_nobody_out_of_a_blow_who_is_dead()
    {
        var boss = MeetAnnouncingBoss();
        Me.SetAILevel((int)EAutoBattle.Auto);
        Me.SetAIControl(true);
        Pass(0.1);
        // The victim is the first argument and the killer the second. The player dies while the
        // blow is still announced and the automatic battle is on, and no floating text may follow.
        CombatUtils.TriggerDead(Me, boss);
        Pass(0.5);
        Assert.Equal("", Floating);
    }

    /// <summary>
    /// Puts a boss 2 units to the right of the player and has the server announce its Bite, with a
    /// warning time of 2000. The tables and the map kind come before Arrive, and the boss before
    /// the message, which needs its code.
    /// </summary>
    private Monster MeetAnnouncingBoss()
    {
        Table("MonsterBase", $"ID,MonsterType,Model,ModelScal,ActiveSkills,AttrBase\n31,4,1,1,{Bite},1 1000");
        Table("SkillBase", $"ID,SkillAction,SkillType,Target,CDPara,SkillEffect,WaringTime\n{Bite},{Bite},0 0 1,2 0 0 1,0 2000 0 1 0,1 10000 0,2000");
        Kind(EMapAI.NormalMain, variant: (int)EMapAI1.BattleFieldGuide);
        Arrive();
        var boss = Wolf(1, 12, 10);
        Receive(new GS2U_UseSkill { m_attackerid = boss.code, m_skillid = Bite, m_targetList = [Me.code] });
        return boss;
    }
}
