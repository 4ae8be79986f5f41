/*
 * Runs bosses through a whole fight and checks how cinematics, talks and map rules hang together.
 * The constructor writes the tables, clips and way points that the tests share, and a test may
 * overwrite them before it calls Begin, which sets the level's rules, creates the player and
 * preloads the cinematics. Only then does a boss enter, usually with a trigger from Rule. From
 * there Fight advances time, and the tests look at the pause, the boss and the signals at moments
 * chosen to fall inside or after a clip of one second.
 */
using Common;
using MapElement;
using Mirad.Engine;
using Mirad.Maths;
using Network.Messages;
using VeRazov;
using Xunit;
using static Mirad.Tests.MapText;
using Monster = VeRazov.Monster;

namespace Mirad.Tests;

/// <summary>Bosses that enter and fall in a cinematic, give up, or run away.</summary>
public sealed class BossTests : CinematicTest
{
    /// <summary>
    /// Star has an entrance and a fall but no route; Runner has a route of three points and no
    /// cinematics of its own. Plea and Farewell are ids of talks, and GotAway is the number of the
    /// ending in which the boss reaches its goal.
    /// </summary>
    private const int Star = 32, Runner = 33, Plea = 500, Farewell = 7, GotAway = (int)ECopySuccessType.BossReachPoint;

    /// <summary>
    /// The entrance and the flight are clips of the map's cinematic "field", while the fall belongs
    /// to that of the model, "box_cinematic". Runner's WayPoint "0 1 2" names the three ways by
    /// index, so its route leads over x = 4 and 10 to 16.
    /// </summary>
    public BossTests()
    {
        Table("Model", "ID,Model,ModelLow,Semidiameter\n1,Stage/box,Stage/box,0.5");
        Table("MonsterBase", $"""
            ID,Name,MonsterType,MonsterAI,Model,ModelScal,SpeedRadius,Speed,Camp,DieEffect,WayPoint,AttrBase,BornCinematicsPath,DeadCinematicsPath
            {Star},star,4,2,1,1,300,300,2,999,,1 1000; 86 300,Enter,Fall
            {Runner},runner,4,6,1,1,300,300,2,999,0 1 2,1 1000; 86 300,,
            """);
        Table("DieEffect", "ID,DeadVFXDelay\n999,3");
        Cinematic("field", Second("Enter") + Second("Flee"));
        Cinematic("box_cinematic", Second("Fall"));
        MonsterWays(("WayPoint1", 4, 2), ("WayPoint2", 10, 2), ("WayPoint3", 16, 2));
    }

    private static BattleManager Battle => BattleManager.Instance;

    /// <summary>
    /// The clip moves the camera from frame 0 to frame 30, which takes about a second: the last
    /// test of this class counts some ten steps of 0.1 s for it.
    /// </summary>
    private static string Second(string clip) => $"clip {clip}\ncamera\n0 place 3 1 5 facing 0 1 0\n30 place 4 2 3 facing 0 1 0\n";

    /// <summary>
    /// Gives the boss a single trigger. The share is written as text into "active", where it serves
    /// as a skill id, a health threshold or the index of a way point, depending on the type.
    /// Without a param the trigger names the talk Plea.
    /// </summary>
    private static void Rule(Monster boss, EAITriggerType type, int share, string? param = null) =>
        boss.InitAITrigger([new AITrigger { m_characterID = 1, m_data = [new() { type = type, active = $"{share}", param = param ?? $"{Plea}" }] }]);

    /// <summary>
    /// Call this after the tables and clips of a test are written and before its boss is created,
    /// because it preloads the cinematics of each kind then listed in MonsterBase. FinishCinematic
    /// ties the clip Flee to the ending GotAway, and bossSurrenders only switches MapAi1_Type from
    /// 0 to 1.
    /// </summary>
    private LocalPlayer Begin(bool bossSurrenders = false)
    {
        Rules("Success,Failed,TimeLimit,CinematicBin,FinishCinematic,MonsterTalk,MapAi1_Type",
            $"{(int)ECopySuccessType.BossDead},{GotAway},300,field.byte,{GotAway}|Flee,{Farewell},{(bossSurrenders ? 1 : 0)}");
        var player = Fighter();
        foreach (var kind in MonsterBaseData.Keys()!) Monster.PreloadCinematics(MonsterBaseData.Get(kind)!);
        return player;
    }

    [Theory]
    [InlineData(3)]
    [InlineData(0.1)]   // it is dead long before its fall has been shown
    public void The_fight_waits_for_the_entrance_of_a_boss_and_for_its_fall(double dying)
    {
        Table("DieEffect", $"ID,DeadVFXDelay,DissolveShader,DissolveTime\n999,{dying},1,0.3");
        Table("CharacterShader", "ID,Tex\n1,edge");
        var player = Begin();
        var boss = Wolf(1, 6, 2, kind: Star);
        var births = 0;
        boss.BirthEnd += () => births++;
        // The entrance begins with the creation of the boss, before any time has passed: the fight
        // is paused, the boss is not drawn and the player is moved to the layer of cinematics.
        // After 1.5 s the clip of one second is over and all three are restored.
        Assert.Equal((true, false, LayerUtils.Cinematic), (Battle.Pause, boss.HasFlag(ECharacterFlag.Render), player.Layer));
        Fight(1.5);
        Assert.Equal((false, true, LayerUtils.LocalPlayer), (Battle.Pause, boss.HasFlag(ECharacterFlag.Render), player.Layer));
        Assert.Equal((1, new Vector2(6, 2)), (births, boss.position2d));

        var ends = 0;
        GameSig.Dymic.slot_OnFeatureEnd += () => ends++;
        CombatUtils.TriggerDead(boss, player);
        Fight(0.7);
        // At 0.7 s the fall still runs. In the case of 0.1 the delay of the death effect has long
        // passed by then, yet the feature must not end and the boss must keep its shadow until the
        // clip is over.
        Assert.Equal((true, 0, true), (Battle.Pause, ends, boss.characterSkin!.ShadowSimple!.Enabled));
        Fight(1.3);
        Assert.Equal((false, 1), (Battle.Pause, ends));
    }

    [Theory, InlineData("Flee"), InlineData(null)]
    public void A_boss_whose_entrance_is_missing_appears_and_what_waits_for_it_happens(string? otherClip)
    {
        // Either the cinematic has no content at all, or it has a clip but not the Enter that Star
        // asks for. In both cases BirthEnd must still come exactly once, or whatever waits for it
        // would wait forever.
        Cinematic("field", otherClip == null ? "" : Second(otherClip));
        Begin();
        var boss = Scene.LoadMonster(new() { m_id = MonsterCode(1), m_dataId = Star, m_x = 6, m_z = 2, m_camp = 2, m_hp = 1000, m_maxHP = 1000 })!;
        var births = 0;
        boss.BirthEnd += () => births++;
        Fight(1);
        Assert.Equal((1, false, new Vector2(6, 2)), (births, Battle.Pause, boss.position2d));
    }

    [Theory]
    [InlineData("Fall", true)]
    [InlineData("Other", false)]
    public void What_waits_for_the_fall_of_a_boss_also_happens_when_that_is_hidden_or_missing(string clip, bool hides)
    {
        // The first case has the right clip but hides it by a setting; the second shows clips but
        // lacks this one. Neither may swallow the end of the feature or leave the fight paused.
        Cinematic("box_cinematic", Second(clip));
        GameSettingManager.Instance.HideDeadCinematic = hides;
        var (player, boss) = (Begin(), Wolf(1, 6, 2, kind: Star));
        Fight(1.5);
        var ends = 0;
        GameSig.Dymic.slot_OnFeatureEnd += () => ends++;
        CombatUtils.TriggerDead(boss, player);
        Fight(2);
        Assert.Equal((1, false), (ends, Battle.Pause));
    }

    [Theory]
    [InlineData(EAITriggerType.FeatureEndTrigger, Star)]
    [InlineData(EAITriggerType.DeleteActiveTrigger, Star)]
    [InlineData(EAITriggerType.DeleteActiveTrigger, Runner)]
    public void The_map_acts_when_a_boss_is_gone_and_not_when_it_is_struck_down(EAITriggerType type, int kind)
    {
        // The rule's param 2 points to the sender, which in turn activates object 7, the barrier.
        // A blocked cell at (5, 15) is therefore the visible proof that the trigger has fired.
        Map("field", Barrier(7, 5, 15) + Sender(2, 18, 18, "ActiveMapObject", "7")
            + Element("AITrigger", "Rules", 0, 0, Number("m_characterID", 1) + $"""
            <m_data type="List" valueType="System.Collections.Generic.List`1[MapElement.AITriggerData]">
              <item type="NonAton" valueType="MapElement.AITriggerData">
                <type type="Enum" valueType="MapElement.EAITriggerType" value="{type}"/>{Word("param", "2")}
              </item>
            </m_data>
            """));
        var (player, boss) = (Begin(), Wolf(1, 6, 2, kind: kind));
        Fight(1.5);
        CombatUtils.TriggerDead(boss, player);
        Fight(0.5);
        // Half a second after the blow the boss is dead but not yet gone: Star's fall lasts a
        // second and the DeadVFXDelay is 3. The barrier may close only after that, which the next
        // 8 s leave ample time for.
        Assert.False(Scene.navigator!.IsBlocked(5, 15, true));
        Fight(8);
        Assert.True(Scene.navigator.IsBlocked(5, 15, true));
    }

    [Fact]
    public void A_boss_speaks_after_the_first_cast_of_one_skill()
    {
        var (player, boss) = (Begin(), Wolf(1, 4, 2, kind: Runner));
        boss.InitSkillList([(int)Slash, (int)Bite]);
        Rule(boss, EAITriggerType.SkillEndTalk, (int)Bite);
        var talks = 0;
        GameSig.Dymic.slot_OnTalkEnd += _ => talks++;
        // Each row holds the skill and the number of talks expected during and after its cast.
        // Slash is not the skill of the rule and adds none; the first Bite adds one, but only when
        // it has ended; the second Bite leaves the count at 1.
        foreach (var (skill, before, after) in (ReadOnlySpan<(uint, int, int)>)[(Slash, 0, 0), (Bite, 0, 1), (Bite, 1, 1)])
        {
            boss.UseSkill(skill, player);
            Fight(0.5);
            Assert.Equal((true, before), (boss.IsUseSkilling(), talks));
            Fight(3);
            Assert.Equal(after, talks);
        }
    }

    [Fact]
    public void A_weak_boss_pleads_runs_to_the_end_of_its_route_and_has_got_away_after_its_last_word()
    {
        Table("MonsterTalk", $"ID,PlayType,PlayParam\n{Farewell},{(int)BossTalkType.ReachWayPoint},{Runner} 2");
        Begin();
        var boss = Wolf(1, 4, 2, fights: true, kind: Runner);
        Rule(boss, EAITriggerType.WithHpRun, 50);
        // The end of the plea is emitted by hand, and that alone sends the boss running to the
        // last way point at x = 16. Its farewell is tied to index 2 of the route.
        GameSig.Dymic.emit_OnTalkEnd(Plea);
        Fight(6);
        Assert.Equal(16, boss.position.x, 0.2f);
        GameSig.Dymic.emit_BossTalkEnd(Farewell);
        // The word's end starts the clip Flee, so the fight is paused first and the ending is only
        // read 1.5 s later, when the clip is over.
        Fight(0.5);
        Assert.True(Battle.Pause);
        Fight(1);
        Assert.Equal(ECopySuccessType.BossReachPoint, Battle.FBEndType);
    }

    [Theory, InlineData("500"), InlineData("")]   // it may have nothing to say
    public void A_boss_that_has_given_up_rises_and_vanishes_after_its_plea(string plea)
    {
        Begin(bossSurrenders: true);
        var boss = Wolf(1, 4, 2, kind: Runner);
        Rule(boss, EAITriggerType.WithHpGiveUp, 20, plea);
        // One of 1000 points is far below the threshold of 20, yet the boss must not count as
        // dead.
        boss.SetBattleHP(1, HPUpdateType.Skill);
        Fight(0.8);
        Assert.Equal((false, true), (boss.IsDead(), boss.HasFlag(ECharacterFlag.Render)));
        // A plea without lines is over at once.
        Fight(1.4);
        // After 2.2 s the boss is no longer drawn but can still be found in the scene; it is
        // removed only within the next 2 s.
        Assert.Equal((boss, false), (Scene.FindEntity(MonsterCode(1)), boss.HasFlag(ECharacterFlag.Render)));
        Fight(2);
        Assert.Null(Scene.FindEntity(MonsterCode(1)));
    }

    [Fact]
    public void The_double_of_a_player_is_run_by_this_client_and_leaves_nothing_behind()
    {
        Table("Character_Ambit", "Index,ID,SpeedWalk\n1_0,1,200");
        Fighter();
        var look = new LookInfoMirrorPlayer
        {
            m_id = CharacterUtils.GenerateCode(9, ObjectType.Player), m_typeFrom = 1, m_career = 1, m_x = 6, m_y = 2, m_hp = 300, m_maxhp = 400,
        };
        Receive(new GS2U_MirroList { m_info_list = [look] });
        Fight(0.5);
        var mirror = Assert.IsType<MirrorPlayer>(Scene.FindEntity(look.m_id));
        // The double comes by a message of the server and still counts as local. It starts with
        // the 300 points of the message, not with its maximum of 400.
        Assert.Equal((true, new Vector2(6, 2), 300), (mirror.IsLocal(), mirror.position2d, mirror.BattleHp));
        Scene.PostRemove(mirror.code);
        Fight(0.2);
        Assert.Empty(Scene.mirrorPlayers);
        Assert.Null(mirror.AvatarController);
    }

    [Fact]
    public void A_fleeing_boss_makes_a_stand_speaks_and_runs_on_after_its_words()
    {
        Table("MonsterTalk", $"ID,PlayType,PlayParam\n{Farewell},{(int)BossTalkType.CounterAttackEnd},{Runner} 1");
        Begin();
        var boss = Wolf(1, 4, 2, fights: true, kind: Runner);
        Rule(boss, EAITriggerType.WayPointInBattle, 1, "2000|0|0");
        boss.CurAI!.Escape(true);
        Fight(3.5);
        // This word comes too early and must not release the boss: 2 s later it still stands near
        // x = 10, the way point of index 1. Only the same signal sent after the stand lets it run
        // on to 16.
        GameSig.Dymic.emit_BossTalkEnd(Farewell);
        Fight(2);
        Assert.Equal(10, boss.position.x, 0.5f);
        GameSig.Dymic.emit_BossTalkEnd(Farewell);
        Fight(3);
        Assert.Equal(16, boss.position.x, 0.2f);
    }

    [Fact]
    public void A_pillar_shines_in_the_colour_of_its_owner_until_it_falls()
    {
        Table("MonsterBase",
            $"ID,Name,MonsterType,Model,ModelScal,Camp,DieEffect,AttrBase\n31,pillar,{(int)EMonsterType.ManorPillar},1,1,2,999,1 1000");
        // The Param2 "0 30" of the red effect puts it 3 above the pillar, as checked below; the
        // green one has no offset.
        Table("globalSetupText", "Index,Param,Param2\nPillarVFXRed,red,0 30\nPillarVFXGreen,green,");
        foreach (var colour in (string[])["red", "green"])
            Write($"resources/Prefabs/VFX/{colour}.tree.xml", "<Node/>");
        // The two effects have just been written to disk, so the index of resources must be read
        // again before a pillar can load them.
        PackagedResources.Refresh();
        var player = Begin();
        player.SetBaseProp(CharacterBaseAttribute.GuildID, 5ul);
        var pillar = Wolf(1, 6, 2);
        Fight(1);
        Near(pillar.position + Vector3.Up * 3, Assert.Single(Effects("red")));
        // The pillar now has the player's guild, 5. The colour is changed by the explicit refresh,
        // which must also remove the red effect and not just add the green one.
        pillar.SetBaseProp(CharacterBaseAttribute.GuildID, 5ul);
        pillar.RefreshHolyAltarManorPillarVfx();
        Assert.Equal((0, 1), (Effects("red").Count, Effects("green").Count));
        CombatUtils.TriggerDead(pillar, player);
        Assert.Empty(Effects("green"));

        pillar = Wolf(2, 6, 2);
        Fight(1);
        Assert.Single(Effects("red"));
        // The second pillar is removed without dying, so its effect has to go by another way than
        // that of the first, which was struck down.
        Scene.PostRemove(pillar.code);
        Fight(0.2);
        Assert.Empty(Effects("red"));
    }

    [Fact]
    public void A_finishing_move_on_a_boss_is_seen_from_the_front()
    {
        Table("SkillBase", $"""
            ID,SkillAction,SkillType,Target,CDPara,SkillDistance,SkillEffect,DamageArray
            {Slash},{Slash},0 0 5,2 0 0 3,0 500 0 1 0,0 9,1 1 0,10000
            """);
        Table("SkillActionnew",
            $"ID,SkillType,Animations,DurationTimes,FaceToTarget,CinematicPath\n{Slash},1,\"attack,1,1\",1,1,Cinematics/finish.byte");
        Cinematic("finish", Second("attack"));
        // Runner has no entrance, so the pause seen below can come only from the finishing move.
        var (player, boss) = (Begin(), Wolf(1, 6, 2, kind: Runner));
        boss.SetDirection(Vector3.Forward);
        player.UseSkill(Slash, boss);
        Fight(0.3);
        Assert.True(Battle.Pause);
        // The boss stands at (6, 2) and looks forward, so the player is put 5.5 in front of it and
        // turned back to face it.
        Assert.Equal(0, Vector2.Distance(new Vector2(6, 7.5f), player.position2d), 0.01f);
        Near(Vector3.Back, player.GetFacingDirection());
    }

    [Fact]
    public void The_pose_of_a_victory_is_left_in_a_cinematic_before_the_same_level_begins_again()
    {
        Table("CharacterSwitch", "ID,ModelScal,WinRevertCinematic\n1,1,Rise");
        Cinematic("1_cinematic", Second("Rise"));
        var player = Begin();
        int ends = 0, frames = 0;
        player.TryPlayRevertGameEndCinematic(true, null, () => ends++);
        // The clip is advanced by hand, and UpdateCinemtic says false once it is over. A clip of
        // one second needs about ten steps of 0.1 s, with one step of tolerance; the limit of 50
        // turns a clip that never ends into a failed range instead of a hanging test.
        for (; frames < 50 && player.UpdateCinemtic(); frames++) Step(1, 0.1f);
        Assert.Equal(1, ends);
        Assert.InRange(frames, 9, 11);
    }
}
