/*
 * Checks announcements that come and go by themselves: countdowns, objectives, floating texts,
 * message boxes and the bar of a boss. Most tests prepare tables with Kind or Table, call Arrive,
 * trigger the announcement through the manager or a server message, and sample the screen at
 * chosen moments. Several announcements also hold back the fight through the scene's combat wait,
 * so their end matters as much as their look. MeetBoss sets up the shared situation of a targeted
 * boss.
 */
using Mirad.Engine;
using Network.Messages;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

/// <summary>Announcements in the middle of the screen.</summary>
public sealed class BannerTests : MapScreenTest
{
    private const string Bar = "TargetUIPanel/Panel/bossUI";

    private const string Tips = "BattleTipPanel/Panel/";

    /// <summary>
    /// Effects have no text to read, so a banner counts as playing while there is anything drawable
    /// below its place.
    /// </summary>
    private static bool Plays(string place) => At(Tips + place).GetAllInChildren<Graphic>().Any();

    [Fact]
    public void The_guide_map_shows_the_controls_and_then_its_objective()
    {
        // Map and table entries are chosen before Arrive, which enters the map with them.
        MapId = GameSceneManager.GuideMapId;
        Kind(EMapAI.NormalMain, "CutsenceUI,CutsenceUIString", $"{(int)TaskTargetType.GuideScene},MapTrial");
        Arrive();
        Manager.ShowPlayerOperation();
        Manager.EnterTaskType(TaskTargetType.GuideScene);
        Pass(1);
        // The fight isn't held back while the controls are shown. The objective waits for the tap
        // that closes them, and the wait begins with it.
        Assert.False(Scene.IsCombatWait);
        Tap(Tips + "Guide/Panel", 1);
        Assert.Equal((Say("MapTrial"), true), (Line(Tips + "TaskTarget"), Scene.IsCombatWait));
        Pass(2);
        Assert.Equal(("", false), (Line("BattleTipPanel"), Scene.IsCombatWait));
    }

    [Fact]
    public void The_banner_of_a_safe_place_waits_for_that_of_the_rules()
    {
        Kind(EMapAI.WildMap, "PkTypeShow", "Prefabs/VFX/UI/HD/UI_hepingmoshi");
        Arrive();
        // Requested while the banner of the rules is due. The samples are taken 0.1, 3.6 and 8.6 s
        // after this and show one banner, then the other, then neither.
        Manager.SafeTriggerTip(true);
        foreach (var (seconds, rules, safe) in ((double, bool, bool)[])[(0.1, true, false), (3.5, false, true), (5, false, false)])
        {
            Pass(seconds);
            Assert.Equal((rules, safe), (Plays("PKType"), Plays("SafeTrigger")));
        }
    }

    [Fact]
    public void Large_digits_count_down_to_one()
    {
        Arrive();
        Manager.ShowBattleCountDown(3, "Ready");
        List<string> seen = [];
        // The sample is taken before the second passes, so the readings are at 0, 1, 2 and 3 s.
        // The last is empty: there is no 0.
        for (var second = 0; second < 4; second++, Pass(1)) seen.Add(Line(Tips + "StartCountDown"));
        Assert.Equal(["3 | Ready", "2 | Ready", "1 | Ready", ""], seen);
    }

    [Theory]
    [InlineData(2350001, false, "1600;")]
    [InlineData(2350008, false, "")]
    [InlineData(2350008, false, "", "")]   // a map that shows no effect for it
    [InlineData(2350001, true, "")]        // no guide after leaving the map
    public void Combat_starts_after_the_countdown_and_the_first_arenas_then_show_a_guide(
        int map, bool leaves, string guides, string effect = "UI/Fx_UI_jjc_daojishi")
    {
        Script("guides = ''");
        Write("Scripts/manager/GuideTask.lua", "return { GuideFromServer = function(step) guides = guides .. math.tointeger(step) .. ';' end }");
        MapId = map;
        Kind(EMapAI.Team, "ShowCountVFX", effect);
        Arrive();
        // Brings about the state that the countdown has to end: the fight on hold and the screen
        // hidden.
        Script("GameSceneManager.Instance:SetCombatWait(true) UIManager.Instance:HideTopScene(20)");
        Manager.ShowStartCountDown(3);
        Pass(2.5);
        Assert.Equal((true, ""), (Scene.IsCombatWait, Global("guides")));
        // Leaving half a second before the end must still release the fight and the screen, but
        // the guide must not start on the next map.
        if (leaves) Manager.Uninitialize();
        Pass(1);
        Assert.Equal((false, false, guides), (Scene.IsCombatWait, UIManager.Instance.ScreenHold.IsHeld, Global("guides")));
    }

    /// <summary>
    /// Either one can be the last to finish. With a count of 5 the objective is over at 2.5 s and
    /// the countdown still runs; with 1 the countdown is over at 1.5 s and the objective still
    /// shows. Releasing the fight at the first end would fail one of the two.
    /// </summary>
    [Theory]
    [InlineData(5, 2.5, 3)]
    [InlineData(1, 1.5, 1)]
    public void Combat_starts_after_both_the_objective_and_the_countdown(int count, double oneIsOver, double bothAreOver)
    {
        Kind(EMapAI.NormalMain, "CutsenceUI,CutsenceUIString", $"{(int)TaskTargetType.Normal},MapTrial");
        Arrive();
        Manager.ShowStartCountDown(count);
        Manager.EnterTaskType(TaskTargetType.Normal);
        Pass(oneIsOver);
        Assert.True(Scene.IsCombatWait);
        Pass(bothAreOver);
        Assert.False(Scene.IsCombatWait);
    }

    [Fact]
    public void The_battle_value_of_a_map_is_shown_once_even_if_received_early()
    {
        UseSampleScripts("ui/MainMenuPanel/FPChangeShow.lua", "core/Text.lua", "core/Widgets.lua");
        LoadPlayer().SetBaseProp(CharacterBaseAttribute.BattleValue, 900ul);
        Fighter(10, 10, MapId);
        // The message below arrives while the manager is still starting, so the value has to be
        // kept until it can be shown.
        Assert.False(Manager.isInitFinished());
        Receive(new GS2U_MapBattleValue { m_battleValue = 700 });
        Pass(6);
        foreach (var before in (uint[])[700, 100]) Receive(new GS2U_MapBattleValue { m_battleValue = before });
        Pass(0.5);
        // 900 now against 700 before gives +200. Had the last message, with 100, been shown as
        // well, the difference would read +800.
        Assert.Equal($"{Say("BranchAuto3003")} 900 | +200", Line("FPChangeShow"));
    }

    [Fact]
    public void An_altar_has_a_bar_only_while_it_is_fought_over()
    {
        Table("MonsterBase", $"ID,Name,Type,MonsterType,Model,ModelScal,Camp\n32,MapTrial,0 0,{(int)EMonsterType.ManorPillar},1,1,2");
        Kind(EMapAI.HolyWarRelics);
        Arrive();
        Scene.LoadMonster(new() { m_id = MonsterCode(1), m_dataId = 32, m_x = 12, m_z = 10, m_camp = 2, m_hp = 1000, m_maxHP = 1000 });
        // The state is switched on and off again, so the bars have to appear and also to be taken
        // away.
        foreach (var isFoughtOver in (bool[])[false, true, false])
        {
            Script($"BattleManager.Instance.HolyWarAltarInStruggle = {(isFoughtOver ? "true" : "false")}");
            Pass(0.3);
            Assert.Equal(isFoughtOver, Line("TargetUIPanel").Contains(Say("MapTrial")));
            // One bar is there throughout; the second is that of the altar.
            Assert.Equal(isFoughtOver ? 2 : 1, Seen<Image>("TextFollowPanel/Anchor").Count(image => image.Name == "Bar"));
        }
    }

    [Fact]
    public void Texts_float_up_from_a_character_and_disappear_after_a_second()
    {
        Arrive();
        for (var i = 0; i < 20; i++) Manager.AddSkillTip("MapTrial", "", Me);
        Pass(0.3);
        // Twenty requests at once leave eleven texts after 0.3 s. The rest isn't queued for later,
        // since at 1.1 s nothing is left.
        Assert.Equal(11, Seen<Text>("BattleTipPanel").Count(text => text.Value == Say("MapTrial")));
        Pass(0.8);
        Assert.Equal("", Line("BattleTipPanel"));
    }

    [Fact]
    public void A_new_line_replaces_one_that_is_fading_out()
    {
        Arrive();
        Manager.ShowTextTips("First", 1);
        // The first text has had its second and is on its way out. The end of its fading must not
        // hide the second text, which is still there 2 s after it was set.
        Pass(1.2);
        Manager.ShowSpecTips("Second", "Atlas995/healing");
        Pass(2);
        Assert.Equal("Second", Line("SpecTipPanel"));
        Pass(2);
        Assert.False(Shows("SpecTipPanel/Panel"));
    }

    [Theory]
    [InlineData(false, "ok")]
    [InlineData(true, "cancel")]
    public void The_back_key_declines_a_question_and_confirms_a_message(bool isQuestion, string expected)
    {
        Arrive();
        // Answers are appended, so one that is given twice would read okok.
        var answer = "";
        if (isQuestion) Manager.OpenMessageBox("Sure?", "Yes", "No", () => answer += "ok", () => answer += "cancel", false, "");
        else Manager.OpenConfirmBox("So it is.", "Yes", () => answer += "ok");
        Pass(0.5);
        var box = UIManager.Instance.FindUISceneByName("StandardMessageBox")!;
        // The key is pressed twice before the box has gone. Both presses are used up by the box,
        // but just the first one answers.
        Assert.True(box.OnESCKeyDown() && box.OnESCKeyDown());
        Pass(0.5);
        Assert.Equal((expected, false), (answer, box.OnESCKeyDown()));
    }

    [Fact]
    public void A_boss_shows_its_invincible_time_and_its_bar_settles_after_a_hit()
    {
        var boss = MeetBoss();
        // Taken before the hit, because the bar is moved by it and has to come back to exactly
        // this place.
        var place = At(Bar).LocalPosition;
        Receive(new GS2U_AddBuff { m_actor_id = boss.code, m_id = 2, m_buff_data_id = 5002, m_allValidTime = 9 });   // has no icon
        Receive(new GS2U_AddBuff { m_actor_id = boss.code, m_id = 1, m_buff_data_id = 5001, m_allValidTime = 4 });
        boss.SetBattleHP(900, HPUpdateType.Normal);
        Manager.HitBoss(boss);
        Pass(0.2);
        Assert.NotEqual(place, At(Bar).LocalPosition);
        // The time is that of the second buff, 4 s, although the one without an icon lasts longer.
        Assert.Matches(Say("WorldBoss_text3", "[34]"), Line(Bar));
        // Above its effect.
        Assert.Equal(128, At(Bar + "/bossHp/ImageAnim/Image/Invincible").Get<Canvas>()!.SortingOrder);
        // By now the buff of 4 s is over while the one of 9 s still runs; the sign disappears all
        // the same.
        Pass(5);
        Assert.Equal((place, false), (At(Bar).LocalPosition, Shows(Bar + "/bossHp/ImageAnim/Image/Invincible")));
    }

    [Fact]
    public void The_bar_of_a_boss_shows_the_life_of_its_new_shape()
    {
        var boss = MeetBoss();
        boss.MaxHP = 4000;
        boss.SetBattleHP(2500, HPUpdateType.Normal);
        Pass(0.1);
        // The boss has four layers of life. With the new maximum each holds 1000, so 2500 fills
        // two and half of the third. Layers of the old size, 250, would come out even.
        Assert.Equal(0.5f, Fill(Bar + "/bossHp/ImageAnim/Image"));
    }

    [Fact]
    public void The_warning_of_a_boss_s_skill_is_shown_above_all_panels()
    {
        HaveEffects("UI/HD/UI_jinggao");
        Arrive();
        Manager.ShowBossSkillTip();
        // Hiding and showing the battle screen may change the layers of what is below it; the
        // effect must be on its own layer afterwards too.
        Manager.ShowBattleUI(false);
        Manager.ShowBattleUI(true);
        Assert.Equal(LayerUtils.UI3D, Assert.Single(At(Tips + "BossUseSkill").GetAllInChildren<Transform>(),
            node => node.Name.Contains("jinggao")).GameObject.Layer);
    }

    [Fact]
    public void A_boss_s_bar_has_an_effect_while_it_is_enraged()
    {
        HaveEffects("UI/UI_bossbaozhou");
        // The rage needs an entry for this boss in the table, which is written before MeetBoss
        // enters the map.
        Table("BossAi", "ID,KB_AI,KB_time,KB_cd,KB_last\n32,1,3000,5000,2000");
        var boss = MeetBoss();
        foreach (var (news, burns) in new[] { (EBossNotifyType.Start, 1), (EBossNotifyType.End, 0) })
        {
            Receive(new GS2U_MonsterBossNotify { m_id = boss.code, m_bossState = (byte)EBossState.Rage, m_type = (byte)news });
            Pass(0.2);
            Assert.Equal(burns, Effects("bossbaozhou").Count);
        }
    }

    [Fact]
    public void The_scripts_list_the_buffs_of_a_boss()
    {
        // The list comes from C#, so its first element has index 0 in the script as well.
        Script("BuffShowManager = { OpenMainPanel = function(buffs) listed = buffs[0].m_buffId end }");
        var boss = MeetBoss();
        Tap(Bar + "/BuffShow_Btn");
        // Without buffs there is nothing to list, and a floating text says so.
        Assert.Equal(Say("CheckBUFF_Desc1"), Floating);

        Receive(new GS2U_AddBuff { m_actor_id = boss.code, m_id = 1, m_buff_data_id = 5001, m_allValidTime = 9 });
        Tap(Bar + "/BuffShow_Btn");
        Assert.Equal(("BUFF*1", 5001L), (Line(Bar + "/BuffShow_Btn"), Global("listed")));
    }

    /// <summary>
    /// Enters the map with a boss at full life, 1000 points in four layers, and makes it the
    /// target, which brings up its bar. Tables that a test needs beyond these have to be written
    /// before the call, as the map is entered here.
    /// </summary>
    private Monster MeetBoss()
    {
        Table("MonsterBase", "ID,Name,Type,MonsterType,Model,ModelScal,Camp\n32,MapTrial,0 0,3,1,1,2");
        // Both buffs make invincible; they differ in that 5001 is visible and has an icon while
        // 5002 has neither.
        Table("BuffBase", $"""
            ID,EffectType,TimePara,BodyScale,Transparency,canBeenVisable,BUFF_ICON
            5001,{(int)EBuffEffectType.Invincible},9000 9000 1 1,10000,10000,1,shield
            5002,{(int)EBuffEffectType.Invincible},9000 9000 1 1,10000,10000,0,
            """);
        Arrive();
        var boss = Scene.LoadMonster(new()
        {
            m_id = MonsterCode(1), m_dataId = 32, m_x = 12, m_z = 10, m_camp = 2, m_hp = 1000, m_maxHP = 1000,
            m_fold = 4
        })!;
        Pass(0.2);
        Manager.OnPlayerTargetChanged(boss.code);
        return boss;
    }
}
