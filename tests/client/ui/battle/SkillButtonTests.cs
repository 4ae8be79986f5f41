/*
 * Checks the buttons of the skills: countdowns, charges, the wheel that turns by dragging, the
 * held base attack, transformations, the roll button and the switch for automatic fighting. Most
 * tests call Skilled, which arrives on the map, teaches the skills and fills the buttons, and then
 * send touches and let time pass. What a button did is read from the skill requests sent to the
 * server and from the texts and images on it. A transformed player uses a second set of buttons,
 * and InitSkill switches between the sets after TransformID has changed.
 */
using Mirad.Engine;
using Mirad.Maths;
using Network.Messages;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

public sealed class SkillButtonTests : MapScreenTest
{
    private const string Normal = "UseSkillPanel/Panel/Panel/Normal/", Ring = Normal + "Panel/ButtonGroup/Button_Skill";
    private const string Shape = "UseSkillPanel/Panel/Panel/Transform/", Auto = "UseSkillPanel/Panel/Panel/AutoAttack";
    private const uint Whirl = 1002, Darts = 1003, Storm = 1004, Claw = 1005, Breath = 1006;

    /// <summary>
    /// In CDPara the second number is the cooldown in milliseconds and the fourth the number of
    /// charges: 1002 waits 5 seconds after one use, while 1003 has two charges and regains one in 8
    /// seconds.
    /// </summary>
    public SkillButtonTests() => Table("SkillBase", """
        ID,Icon,SkillAction,SkillType,Target,CDPara,SkillDistance,SkillEffect,DamageArray,CanBreak
        1001,slash,1001,0 0 1,2 0 0 3,1 500 0 1 0,0 3,1 10000 0,10000,1
        1002,whirl,1001,0 0 2,2 0 0 3,2 5000 0 1 0,0 3,1 10000 0,10000,1
        1003,leap,1001,0 0 2,2 0 0 3,3 8000 0 2 0,0 3,1 10000 0,10000,1
        1004,blessing,1001,0 0 2,2 0 0 3,4 5000 0 1 0,0 3,1 10000 0,10000,1
        1005,slash,1001,0 0 1,2 0 0 3,5 500 0 1 0,0 3,1 10000 0,10000,1
        1006,leap,1001,0 0 2,2 0 0 3,6 5000 0 1 0,0 3,1 10000 0,10000,1
        1007,leap,1001,0 0 2,2 0 0 3,7 5000 0 1 0,0 3,1 10000 0,10000,1
        1008,leap,1001,0 0 2,2 0 0 3,8 5000 0 1 0,0 3,1 10000 0,10000,1
        1009,leap,1001,0 0 6,2 0 0 3,9 5000 0 1 0,0 3,1 10000 0,10000,1
        """);

    /// <summary>
    /// Reading takes the requests away, so a second look lists only what was sent since the first.
    /// The tests rely on this when they expect nothing after an earlier use.
    /// </summary>
    private List<uint> Used => [.. Requests<U2GS_UseSkill>().Select(request => request.m_skillid)];

    private void Skilled(int level = 5)
    {
        Learn(Arrive(level), Slash, Whirl, Darts, 1007, 1008, Storm);
        Manager.InitSkill();
        Pass(0.1);
    }

    [Fact]
    public void A_used_skill_counts_down_and_cannot_be_used_meanwhile()
    {
        Skilled();
        Tap(Ring + 1, 1.5);
        Assert.Equal([Whirl], Used);
        // Of the 5 seconds 1.5 have passed. The remaining 3.5 are rounded up to 4 in the text, and
        // the mask covers 3.5 / 5 = 0.7 of the button.
        Assert.Equal("4", Line(Ring + 1));
        Assert.InRange(Fill(Ring + "1/Image_Mask"), 0.65f, 0.8f);

        // This tap comes during the cooldown and must send nothing. The 4 seconds after it bring
        // the total to 5.5, so the countdown is over when the button is read.
        Tap(Ring + 1, 4);
        Assert.Empty(Used);
        Assert.Equal(("", 0), (Line(Ring + 1), Fill(Ring + "1/Image_Mask")));
        Tap(Ring + 1);
        Assert.Equal([Whirl], Used);
    }

    [Theory, InlineData(true), InlineData(false)]   // or because the mount has no model
    public void The_roll_button_is_shown_again_after_dismounting(bool byChoice)
    {
        // The mount wants model 14, but the table below lists only model 11, so the mount cannot
        // be shown.
        Table("MountBaseNew", "ID,Model,Idle,Run\n6,14,idle,run");
        // Dismounting needs a playing clip.
        Table("Model", "ID,Model,ModelLow,Height,Semidiameter\n11,Hero,Hero,2,0.4");
        Write("resources/Prefabs/Hero.tree.xml", "<Node/>");
        PackagedResources.Refresh();
        Learn(Arrive(), Slash, 1009);
        Me.SetBaseProp(CharacterBaseAttribute.EquipmentBody, 11f);
        Pass(1);
        Me.animation!.AddAnimationClip(new Clip { Name = "idle" });
        Me.PlayAnimation("idle", WrapMode.Loop);
        Me.MountId = 6;
        Me.SyncMountState(1);
        Assert.False(Shows(Normal + "Button_SkillRoll"));
        // No time passes before the dismount by choice; a few steps would already end the ride for
        // lack of a model, which is the other case.
        if (byChoice) Me.SyncMountState(0);
        else Pass(0.2);
        Assert.Equal(0, Me.MountState);
        Assert.True(Shows(Normal + "Button_SkillRoll"));
    }

    [Fact]
    public void A_skill_with_several_charges_shows_a_jewel_for_each()
    {
        Skilled();
        int Jewels() => Seen<Image>(Ring + "2/Point").Count(image => image.Name == "Image");
        // A use is counted when the server has confirmed it.
        void Use()
        {
            Tap(Ring + 2);
            Me.skillComponent!.UseSkillSuccess(Assert.Single(Used));
            Pass(1.2);
        }

        Assert.Equal(2, Jewels());
        Use();
        // With one charge left the skill is still usable, so no countdown is shown. It appears
        // only when both are spent.
        Assert.Equal((1, ""), (Jewels(), Line(Ring + 2)));
        Use();
        Assert.Equal(0, Jewels());
        Assert.NotEqual("", Line(Ring + 2));
        // Almost 9 seconds have now passed since the first use was confirmed. That brings back one
        // charge after 8 seconds, while the second is still missing.
        Pass(6);
        Assert.Equal((1, ""), (Jewels(), Line(Ring + 2)));
    }

    [Fact]
    public void The_base_attack_repeats_while_its_button_is_held()
    {
        Skilled();
        var button = OnScreen(At(Normal + "Button_SkillBase"));
        Finger(InputEventKind.FingerDown, button, 1.8);
        // The first call falls into the time the button is held, the second comes after the finger
        // was lifted. The exact list of two attacks leaves no room for one from the second call.
        Manager.PressBaseSkill();
        Finger(InputEventKind.FingerUp, button, 1.8);
        Manager.PressBaseSkill();
        Pass(0.2);
        Assert.Equal([Slash, Slash], Used);
    }

    [Fact]
    public void A_held_attack_goes_on_with_the_other_buttons_until_the_finger_is_lifted()
    {
        Table("TransformModel", "ID,Model,ModelScal,HasSkills,ActiveSkills,MoveSpeed\n7,1,1,1,1005 1006,500");
        Skilled();
        Me.TransformID = 7;
        Me.skillComponent!.InitializeTransform([(int)Claw, (int)Breath], 0);
        Manager.InitSkill();
        Pass(1);
        var button = OnScreen(At(Shape + "Button_SkillBase"));
        Finger(InputEventKind.FingerDown, button, 1);
        Assert.Equal([Claw], Used);

        // The transformation ends while the button is still held.
        Me.TransformID = 0;
        // The buttons change under the resting finger. The hold has to pass to the normal base
        // attack, and lifting the finger at the old place has to end it.
        Manager.InitSkill();
        Pass(2);
        // How many attacks fit into the two seconds does not matter here. Reading them also clears
        // the list for the check after the finger is lifted.
        Assert.Contains(Slash, Used);
        Finger(InputEventKind.FingerUp, button, 1);
        Manager.PressBaseSkill();
        Pass(0.2);
        Assert.Empty(Used);
    }

    [Theory]
    [InlineData(5, Whirl)]      // the other half is still empty
    [InlineData(30, Storm)]
    public void A_drag_rotates_the_other_half_of_the_wheel_to_the_front(int level, uint expected)
    {
        Skilled(level);
        // The base class sets Skillposition4 to 20, so slot 4 names that level at level 5 and is
        // open at level 30.
        Assert.Equal(level < 20 ? Say("skillUnLock", 20) : "", Line(Ring + 4));
        Vector2 first = OnScreen(At(Ring + 1)), last = OnScreen(At(Ring + 3));
        Finger(InputEventKind.FingerDown, first);
        // The finger moves in quarters of the way with 0.1 seconds between them. It starts on one
        // skill and ends on another, yet neither may be used, because a drag is not a tap.
        for (var step = 1; step <= 4; step++) Finger(InputEventKind.FingerMove, Vector2.Lerp(first, last, step / 4f));
        Finger(InputEventKind.FingerUp, last, 2);
        Assert.Empty(Used);

        // The point was taken before the wheel turned, so the tap shows which skill stands there
        // now.
        Tap(first);
        Assert.Equal([expected], Used);
    }

    [Fact]
    public void A_level_up_opens_the_slots_that_it_unlocks_and_leaves_the_wheel_where_it_is()
    {
        Skilled(5);
        // The returned position is not used. The place of button 5 is read after this call and
        // must be the same once the level has risen.
        Manager.GetUseSkillNormalSkillPos(5);
        var place = OnScreen(At(Ring + 5));
        Me.Level = 20;
        Pass(0.1);
        Assert.Equal(("", place), (Line(Ring + 4), OnScreen(At(Ring + 5))));
    }

    [Fact]
    public void A_transformed_player_keeps_its_buttons_when_the_scripts_tell_of_its_own_skills()
    {
        Table("TransformModel", "ID,Model,ModelScal,HasSkills,Type,SkillMain\n7,1,1,1,1,1005 1006");
        // The buff changes the player into shape 7, whose SkillMain begins with 1005. The script
        // then reports skill 1001 as the player's own, and the base button must still use 1005.
        Table("BuffBase", $"ID,TimePara,EffectType\n1,6000 6000 1 1,{(int)EBuffEffectType.ChangeShape} 7");
        Skilled();
        Receive(new GS2U_AddBuff { m_id = 77, m_actor_id = Me.code, m_caster_id = Me.code, m_buff_data_id = 1, m_allValidTime = 90 });
        Script("GameSceneManager.Instance:InitSkill({ { m_index = 1, m_skill_id = 1001, m_skill_level = 1 } }, {}, {})");
        Pass(1);
        Tap(Shape + "Button_SkillBase");
        Assert.Equal([Claw], Used);
    }

    [Fact]
    public void The_auto_battle_switch_cycles_through_the_allowed_modes()
    {
        Skilled();
        // The map allows the modes 1, 2 and 3. Starting from 1, three taps lead to 2, 3 and back
        // to 1.
        foreach (var (level, key) in ((int, string)[])[(2, "BranchAuto1459"), (3, "BranchAuto1460"), (1, "BranchAuto1458")])
        {
            Tap(Auto);
            Assert.Equal((level, Say(key)), (Me.AI!.Level, Line(Auto)));
        }
    }

    [Fact]
    public void A_transformed_player_has_other_buttons()
    {
        Table("TransformModel", """
            ID,Model,ModelScal,HasSkills,IsXP,ActiveSkills,MoveSpeed
            7,1,1,1,1,1005 1006,500
            """);
        Skilled();
        Me.TransformID = 7;
        // The first skill goes to the base button and the second to slot 1. Slot 2 gets none, so
        // it shows a text and answers a tap with a message.
        Me.skillComponent!.InitializeTransform([(int)Claw, (int)Breath], 0);
        Manager.InitSkill();
        Pass(1);
        Assert.Equal((false, true), (Shows(Normal + "Panel"), Shows(Shape + "Panel")));
        Assert.Equal(Say("Jineng_longshenjiesuo02"), Line(Shape + "Panel/Button_Skill2"));
        Tap(Shape + "Panel/Button_Skill2");
        Assert.Equal(Say("Jineng_longshenjiesuo03"), Floating);
        Tap(Shape + "Panel/Button_Skill1", 1.5);
        Tap(Shape + "Button_SkillBase");
        Assert.Equal([Breath, Claw], Used);

        Me.TransformID = 0;
        Manager.InitSkill();
        Pass(1);
        Assert.Equal((true, false), (Shows(Normal + "Panel"), Shows(Shape + "Panel")));
    }

    [Fact]
    public void The_rage_button_shows_why_it_is_unavailable()
    {
        // This replaces the row with the level 1 that the base class wrote; at level 5 the player
        // is now below the limit.
        Settings("globalSetup", "SkillXPMinLv,9");
        Skilled();
        Tap(Normal + "Button_SkillXP");
        Assert.Equal(Say("Jineng_longshenjiesuo01", 9), Floating);
    }

    [Fact]
    public void Scripts_slide_the_buttons_out_and_in()
    {
        Skilled();
        var place = OnScreen(At(Ring + 1));
        Script("BattleUIManager.Instance:SetUseSkillPanelShow(false)");
        Pass(1);
        // The buttons have left this point, so the tap finds no skill. With the second argument
        // set to true, 0.2 seconds are enough to have them back here.
        Tap(place);
        Assert.Empty(Used);

        Script("BattleUIManager.Instance:SetUseSkillPanelShow(true, true)");
        Pass(0.2);
        Tap(place);
        Assert.Equal([Whirl], Used);
    }
}
