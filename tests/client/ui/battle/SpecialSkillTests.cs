/*
 * Plays the player's special skills through taps, server messages and passing time, and checks
 * what the buttons show and which requests go out. The constructor writes the tables shared by the
 * tests; a test that needs other tables or settings writes them before it enters the map. Skilled
 * then enters, learns the skills and builds the buttons. Results are read from the sent requests,
 * the fill of images and the number of effect nodes below a button.
 */
using Curves3D;
using Mirad.Engine;
using Mirad.Sample;
using Network.Messages;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

/// <summary>Rage skills, charged skills and the skills of a car.</summary>
public sealed class SpecialSkillTests : MapScreenTest
{
    /// <summary>
    /// Sets is the parent of the button sets Normal, Transform and Convoy, and the tests check
    /// which of them is visible. XP is the rage button inside Normal.
    /// </summary>
    private const string Sets = "UseSkillPanel/Panel/Panel/", XP = Sets + "Normal/Button_SkillXP";
    private const uint Charged = 1002, Dragon = 1003, Shield = 1004, Rush = 1005;

    public SpecialSkillTests()
    {
        // Only 1003 has a Cost, whose 100 is the full rage the tests give, and only 1002 has an
        // AccuPara, whose 2 and 1000 return in the StartReady calls. Shorter rows leave the last
        // columns empty.
        Table("SkillBase", """
            ID,Icon,SkillAction,SkillType,Target,CDPara,SkillDistance,SkillEffect,DamageArray,CanBreak,Cost,AccuPara
            1001,slash,1001,0 0 1,2 0 0 3,1 500 0 1 0,0 3,1 10000 0,10000,1
            1002,whirl,1001,0 0 2,2 0 0 3,2 5000 0 1 0,0 3,1 10000 0,10000,1,,2 1000
            1003,leap,1001,0 0 5,2 0 0 3,3 500 0 1 0,0 3,1 10000 0,10000,1,1 100
            1004,blessing,1001,0 0 2,2 0 0 3,4 5000 0 1 0,0 3,1 10000 0,10000,1
            1005,leap,1001,0 0 2,2 0 0 3,5 5000 0 1 0,0 3,1 10000 0,10000,1
            """);
        // The script names dragon 1, whose row leads to transformation 7, and that row names the
        // effect of the ready button. The three must agree, or the tests find no glow to count.
        Table("DragonBaseNew", "ID,TfmId\n1,7");
        Table("TransformModel", "ID,Model,IsXP,UIEffect\n7,1,1,UI/Fx_UI_longshen_Ready");
        HaveEffects("Social/soulball");
        Script("DragonGodPanelManager = { getBattleGodID = function() return 1 end }");
    }

    /// <summary>
    /// The skill ids of the use requests in the order of sending; an empty list means that a tap
    /// was stopped on the client.
    /// </summary>
    private List<uint> Used => [.. Requests<U2GS_UseSkill>().Select(request => request.m_skillid)];

    /// <summary>
    /// Counts nodes at any depth by their name, so an effect whose children also have Fx_ in their
    /// names would count more than once.
    /// </summary>
    private static int Glows(string path) => At(path).GetAllInChildren<Transform>().Count(node => node.GameObject.Name.Contains("Fx_"));

    /// <summary>
    /// The dragon skill has to be learned and bound to the rage slot before InitSkill, which sets
    /// up the buttons from the skills known at that moment.
    /// </summary>
    private void Skilled()
    {
        Learn(Arrive(), Slash, Charged, Dragon);
        Me.skillComponent!.InitSkillIndex(Dragon, SkillIndex.XP);
        Manager.InitSkill();
        Pass(1.1);
    }

    /// <summary>
    /// The skill costs 100 rage. With 50 the tap sends nothing and shows a text instead. The
    /// foreground is a cover, not a gauge: its fill is 1 while rage is short, even at half, and 0
    /// once it suffices.
    /// </summary>
    [Fact]
    public void Full_rage_glows_and_is_spent_on_the_skill()
    {
        Skilled();
        Me.MaxRage = 100;
        Me.CurrentRage = 50;
        Tap(XP);
        Assert.Empty(Used);
        Assert.Equal((Say("NotEnoughCost"), 1), (Floating, Fill(XP + "/Image_Foreground")));

        Me.CurrentRage = 100;
        Pass(0.2);
        Assert.Equal((0, 1), (Fill(XP + "/Image_Foreground"), Glows(XP)));
        Tap(XP);
        Assert.Equal([Dragon], Used);
        Assert.Equal(0, Glows(XP));
    }

    /// <summary>
    /// The empty case is the counterpart in which nothing prevents the transformation, so the
    /// buttons of the new shape appear instead of the normal ones.
    /// </summary>
    [Theory, InlineData("refused"), InlineData("stunned"), InlineData("")]
    public void A_prevented_transformation_restores_the_buttons(string by)
    {
        Table("SkillBase", """
            ID,Icon,SkillAction,SkillType,Target,CDPara,SkillDistance,SkillEffect,DamageArray,CanBreak,Cost,ActivateEffect
            1001,slash,1001,0 0 1,2 0 0 3,1 500 0 1 0,0 3,1 10000 0,10000,1,,
            1003,leap,1001,0 0 5,0 0 0 1,3 500 0 1 0,0 0,0 0 0,0,1,1 100,0 10000 4 2 1
            """);
        // Buff 1 changes the shape to transformation 7, and the next table gives that shape skills
        // of its own. Without HasSkills there would be no reason to switch to the Transform set.
        Table("BuffBase", $"ID,BuffType,groupID,TimePara,EffectType\n1,0 0 0,1,90000 90000 1 1,{(int)EBuffEffectType.ChangeShape} 7");
        Table("TransformModel", "ID,Model,HasSkills\n7,1,1");
        Action(1001, "20 Hit\narea Circle 4 ahead 0");
        Learn(Arrive(), Slash, Dragon);
        Me.skillComponent!.InitSkillIndex(Dragon, SkillIndex.XP);
        Manager.InitSkill();
        (Me.MaxRage, Me.CurrentRage) = (100, 100);
        Pass(1.1);
        Tap(XP, 0.3);
        // Shortly after the tap both sets are hidden, because the outcome is still open. This is
        // the state from which a refusal or a stun has to bring Normal back.
        Assert.False(Shows(Sets + "Normal") || Shows(Sets + "Transform"));
        if (by == "refused") Receive(new GS2U_UseSkillFail { m_attackerid = Me.code, m_skillid = Dragon });
        if (by == "stunned") Me.SetHardControl(EHardControlType.Dizzy, true);
        Pass(2);
        Assert.Equal((by != "", by == ""), (Shows(Sets + "Normal"), Shows(Sets + "Transform")));
    }

    [Theory]
    [InlineData("XP")]
    [InlineData("Other")]       // without its curve the skill is added at once
    public void The_guide_map_pauses_combat_until_the_skill_has_reached_its_button(string curve)
    {
        Settings("globalSetupText", """
            yindaoguanka_syj_dialogue,1900 1
            UI_shengyuanjing_nuqi_A,,Prefabs/VFX/UI/Fx_UI_SkillReady
            UI_shengyuanjing_nuqi_B,,Prefabs/VFX/UI/Fx_UI_SkillReady
            """);
        // The name decides the case: a search for XP finds the curve only in the first one. The
        // file is written before the curve player is created.
        Write("AnimCurves/CurvesBin.bin", CurveStoreFile.FromText("curves.txt", $"curve {curve} Bezier\nnode 0 0 0\nnode 1 2 0\nnode 2 2 0"));
        CurvesPlayer.Create();
        Skilled();
        Manager.UpdateGuideSkill(Dragon);
        Pass(0.8);
        Assert.Equal((true, 0u), (Scene.IsCombatWait, Me.CurrentRage));
        Pass(0.6);
        // After 1.4 seconds in all, the flight along the curve still holds up combat, while
        // without a curve it has already resumed. After 2.6 seconds both cases are done and rage
        // has gone from 0 to 100, enough for the tap that follows.
        Assert.Equal(curve == "XP", Scene.IsCombatWait);
        Pass(1.2);
        Assert.Equal((false, 100u), (Scene.IsCombatWait, Me.CurrentRage));
        Tap(XP);
        Assert.Equal([Dragon], Used);
    }

    /// <summary>
    /// The first stage takes 2 seconds and the next two 1 second each, yet each fills a third of
    /// the bar. After 1 second the fill is half of the first third, 0.17; after 2.5 it is 0.5;
    /// after 3.5 it is 0.83; after 4.5 it is full and the glows are gone.
    /// </summary>
    [Fact]
    public void The_bar_of_a_charge_gives_each_stage_the_same_width()
    {
        const string Bar = "ReadySkillPanel/Panel/Panel/FillImage";
        Skilled();
        var skills = Me.skillComponent!;
        skills.StartReady(Charged, 2, 2, 1000);
        var charge = skills.GetSkillData(Charged)!.m_ready!;
        foreach (var (seconds, fill, lit) in ((float, float, int)[])[(1, 0.17f, 0), (1.5f, 0.5f, 1), (1, 0.83f, 2), (1, 1, 0)])
            Assert.Equal((true, fill, lit), Charge(seconds));

        // A second charge must reuse the marks of the first: two jewels, one for each border
        // between the three thirds, and not four.
        skills.EndReady(Charged);
        skills.StartReady(Charged, 2, 2, 1000);
        Pass(1);
        Assert.Equal((true, 2), (Shows(Bar), Seen<Image>(Bar).Count(image => image.Name == "Jewel")));
        charge = skills.GetSkillData(Charged)!.m_ready!;
        // Stop freezes the bar before it is full, so one more second must change neither fill nor
        // glow. Only EndReady takes the bar away.
        var released = Charge(2);
        charge.Stop();
        Assert.Equal(released, Charge(1));
        skills.EndReady(Charged);
        Pass(1);
        Assert.False(Shows(Bar));

        (bool, float, int) Charge(float seconds)
        {
            // The function captures the variable, not its value, so after the restart it advances
            // the new charge. UpdateUI with 0 redraws the bar without adding time.
            charge.Update(seconds);
            ((BattleUIScene)UIManager.Instance.FindUISceneByName("ReadySkillPanel")!).UpdateUI(0);
            return (Shows(Bar), Fill(Bar), Glows(Bar));
        }
    }

    [Fact]
    public void The_charge_bar_disappears_with_the_charge_even_after_a_transformation()
    {
        Skilled();
        var skills = Me.skillComponent!;
        skills.StartReady(Charged, 2, 2, 1000);
        Pass(1);
        // The new set holds the dragon skill only, so the charge that ends next belongs to a skill
        // outside it, and its bar must close all the same.
        skills.InitializeTransform([(int)Dragon], 0);
        skills.EndReady(Charged);
        Pass(1);
        Assert.False(Shows("ReadySkillPanel/Panel/Panel/FillImage"));
    }

    /// <summary>
    /// Rage is full the whole time, so the glow depends on the silence alone and has to return when
    /// the silence is lifted, without a change of rage.
    /// </summary>
    [Fact]
    public void Silence_covers_the_rage_button_and_stops_its_glow()
    {
        Skilled();
        (Me.MaxRage, Me.CurrentRage) = (100, 100);
        Me.skillComponent!.AddSilentSkill((int)SkillShowType.XPSkill);
        Pass(0.2);
        Assert.Equal((true, 0), (Shows(XP + "/Limit_Mask"), Glows(XP)));
        Me.skillComponent.RemoveSilentSkill((int)SkillShowType.XPSkill);
        Pass(0.2);
        Assert.Equal((false, 1), (Shows(XP + "/Limit_Mask"), Glows(XP)));
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_dragon_that_is_put_away_leaves_nothing_on_its_button(bool isSilenced)
    {
        Skilled();
        (Me.MaxRage, Me.CurrentRage) = (100, 100);
        if (isSilenced) Me.skillComponent!.AddSilentSkill((int)SkillShowType.XPSkill);
        Pass(0.2);
        // Makes sure that there is something to remove: a full circle and either the glow or the
        // mask. The second InitSkill, without the dragon among the learned skills, has to clear
        // all three.
        Assert.Equal((1, isSilenced ? 0 : 1, isSilenced), (Fill(XP + "/Circle/Circle"), Glows(XP), Shows(XP + "/Limit_Mask")));
        Learn(Me, Slash, Charged);
        Manager.InitSkill();
        Pass(0.2);
        Assert.Equal((0, 0, false), (Fill(XP + "/Circle/Circle"), Glows(XP), Shows(XP + "/Limit_Mask")));
        Tap(XP);
        Assert.Empty(Used);
    }

    [Fact]
    public void The_rage_button_fills_up()
    {
        Settings("globalSetupText", "SkillXPEffectNuqiqiubg1004,,Fx_UI_AutoAttack\nSkillXPEffectNuqiqiu1004,,Fx_UI_longshen_Ready_guangdian");
        Skilled();
        var panel = (UseSkillPanel)UIManager.Instance.FindUISceneByName("UseSkillPanel")!;
        // Called twice on purpose: the second call must not stack effects, so the two configured
        // ones stay two. Full rage later replaces both with the single ready effect.
        panel.PlayNotFullVFX(0.5f);
        panel.PlayNotFullVFX(0.75f);
        panel.UpdateLine(0.75f);
        Assert.Equal(2, Glows(XP));
        var surface = At(XP).GetAllInChildren<Transform>().Single(node => node.Name.Contains("guangdian"));
        // The height is measured from the middle of the button: at 0.75 the surface lies (0.75 -
        // 0.5) of the width above it, a quarter.
        Assert.Equal(((RectTransform)At(XP)).Rect.Width / 4, surface.LocalPosition.y, 0.1);

        (Me.MaxRage, Me.CurrentRage) = (100, 100);
        Pass(0.2);
        Assert.Equal(1, Glows(XP));
    }

    [Theory]
    [InlineData(0.5f, true)]    // before the first stage
    [InlineData(2.5f, false)]
    public void A_second_tap_releases_a_charge_that_has_reached_a_stage(float charged, bool goesOn)
    {
        const string Button = Sets + "Normal/Panel/ButtonGroup/Button_Skill1";
        Skilled();
        Tap(Button, 0.4);
        var (skills, cast) = (Me.skillComponent!, Me.CurrentSkill);
        Assert.NotNull(cast);
        // The charge is started and advanced by hand to place the second tap exactly: 0.5 seconds
        // is inside the first stage of 2 seconds, 2.5 is past it. Neither tap may send a second
        // use request.
        skills.StartReady(Charged, 2, 2, 1000);
        skills.GetSkillData(Charged)!.m_ready!.Update(charged);
        Tap(Button, 0.4);
        Assert.Equal([Charged], Used);
        Assert.Equal(goesOn, skills.GetSkillData(Charged)!.m_ready != null && Me.CurrentSkill == cast);
    }

    [Fact]
    public void In_a_car_the_buttons_show_the_skills_of_the_car()
    {
        Settings("globalSetupText", $"Convoy_waypoint1,{Field} 0 1\nCar_soulball,10,Prefabs/VFX/Social/soulball");
        // The Skill column supplies the two buttons of the Convoy set, in this order.
        Table("CarBase", $"ID,Type,ModelBase,Scale,AboardRange,Attribute,Skill\n1,1,1,100,3 20,86 50,{Shield} {Rush}");
        var ways = $"{Common.PathUtils.STREAMINGASSETS_PATH}/MapInfo/field_";
        // File.Copy throws if the target exists, so this relies on a folder without monster way
        // points. The copy is made before the map is entered.
        System.IO.File.Copy(ways + "wayPoint.bytes", ways + "monsterWayPoint.bytes");
        Skilled();
        var car = CharacterUtils.GenerateCode(1, ObjectType.Carrier);
        Receive(new GS2U_VehicleList
        {
            m_info_list = [new() { m_id = car, m_dataID = 1, m_x = 10, m_y = 9, m_owern_id = Me.code, m_hp = 1000, m_maxHp = 1000,
                m_move_speed = 50 }],
        });
        Receive(new GS2U_convoyTransData { m_playerID = Me.code, m_recMapDataID = Field, m_comMapDataID = Field, m_recVehicleNpcID = 8 });
        Pass(1);
        // m_state keeps its default of 0, which puts the player into the car; the message with 1
        // at the end takes the player out again.
        Receive(new GS2U_PlayerVehicleChangeState { m_playerID = Me.code, m_mapDataID = Field });
        Pass(4);
        Assert.Equal((false, true), (Shows(Sets + "Normal"), Shows(Sets + "Convoy")));
        Tap(Sets + "Convoy/Button_Skill1", 1.5);
        // This repeated tap on the first button must send nothing: Shield appears only once in the
        // expected list.
        Tap(Sets + "Convoy/Button_Skill1", 0.2);
        Tap(Sets + "Convoy/Button_Skill2");
        Assert.Equal([Shield, Rush], Used);

        // A change of the fighting mode concerns the player's HUD, which must stay away while the
        // player sits in the car.
        Receive(new GS2U_pk_mode_change { m_player_id = Me.code, m_mode = (byte)PKFlag.Entire });
        Pass(0.3);
        Assert.False(HUDManager.Instance.HasHUD(Me));

        Receive(new GS2U_PlayerVehicleChangeState { m_playerID = Me.code, m_mapDataID = Field, m_state = 1 });
        Pass(2);
        Assert.Equal((true, false), (Shows(Sets + "Normal"), Shows(Sets + "Convoy")));
    }
}
