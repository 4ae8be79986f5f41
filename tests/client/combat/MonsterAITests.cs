/*
 * Lets monsters of several kinds act on their own and checks where they go, whom they attack and
 * when bosses call for help or rage. The constructor writes kinds that differ in their AI, type,
 * camp and route; a test adds the tables it needs, places the fighters and lets time pass with
 * Fight. Most checks look at positions and health after a span that is long enough for the way at
 * 3 metres a second. The last two tests use made-up fighters that are led by behaviour trees
 * instead.
 */
using Common;
using Mirad.Engine;
using Mirad.Maths;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

public sealed class MonsterAITests : FightTest
{
    /// <summary>
    /// The first three are kinds in MonsterBase and go to Wolf as its kind; Fury is a buff.
    /// </summary>
    private const int Chief = 32, Runner = 33, Leader = 34, Fury = 1;

    public MonsterAITests() : base(clientRun: true)
    {
        Write("resources/Prefabs/Something.tree.xml", "<Node/>");
        PackagedResources.Refresh();
        Table("Model", "ID,Model,ModelLow,Semidiameter\n1,Something,Something,0.5");
        // Wolf is told its camp by the caller, so a leader must be given camp 1 there as well as
        // here. The route 0 1 2 of runner and leader goes through the three way points written
        // below, at x 4, 10 and 16.
        Table("MonsterBase", """
            ID,Name,Type,MonsterType,MonsterAI,Model,ModelScal,SpeedRadius,Speed,Camp,ActiveSkills,WatchRadius,DieEffect,WayPoint,AttrBase
            31,wolf,0 0,1,2,1,1,300,300,2,2001,8,999,,1 1000; 86 300
            32,chief,0 0,4,2,1,1,300,300,2,2001,8,999,,1 1000; 86 300
            33,runner,0 0,1,6,1,1,300,300,2,2001,8,999,0 1 2,1 1000; 86 300
            34,leader,0 0,1,7,1,1,300,300,1,2001,4,999,0 1 2,1 1000; 86 300
            """);
        // Lasts far longer than a test, so that when it goes early, the boss has taken it off.
        Table("BuffBase", $"ID,EffectType,TimePara\n{Fury},1,60000 60000 1 1");
        MonsterWays(("WayPoint1", 4, 2), ("WayPoint2", 10, 2), ("WayPoint3", 16, 2));
    }

    [Fact]
    public void A_pack_surrounds_the_player_without_standing_in_anybody()
    {
        var player = Fighter(10, 10);
        // The four start on the same spot, so they must part on the way as well as around the
        // player.
        Character[] pack = [.. Enumerable.Range(1, 4).Select(id => Wolf(id, 17, 10, fights: true))];
        Fight(6);
        foreach (var wolf in pack)
        {
            Assert.InRange(wolf.GetDistance2d(player.position), wolf.CollideRadius + player.CollideRadius, 3);
            Assert.All(pack.Where(other => other != wolf), other => Assert.True(other.GetDistance2d(wolf.position) > 0.8f));
        }
    }

    [Theory]
    [InlineData(14, true)]
    [InlineData(20, false)]   // the wall has no end
    public void A_monster_comes_around_a_corner_or_waits_behind_it(float end, bool comes)
    {
        // The wall is one metre thick and starts at z 0. The field is 20 deep, so an end of 14
        // leaves a way around and 20 closes it.
        Walls((x, z) => x is > 8 and < 9 && z < end);
        var player = Fighter(4, 10);
        var (wolf, bites) = (Wolf(1, 12, 10, fights: true), false);
        for (var i = 0; i < 60; i++)
        {
            Fight(0.1);
            // Looks ten times a second, because CurrentSkill is null again once a bite is over.
            bites |= wolf.CurrentSkill != null;
        }
        Assert.Equal((comes, comes), (bites, player.BattleHp < 1000));
    }

    [Fact]
    public void A_pack_that_waits_behind_a_wall_leaves_no_garbage()
    {
        Walls((x, _) => x is > 8 and < 9);
        Fighter(4, 10);
        for (var id = 1; id <= 20; id++) Wolf(id, 12, 10, fights: true);
        // Lets the wolves load and find that there is no way, so that what is made once doesn't
        // count.
        Fight(1);
        // Counts only what this thread allocates, so work on other threads doesn't disturb the
        // number. Only the entities are updated below, not the whole game.
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++) Scene.entities!.Update(0.02f);
        // A single object for each of them in each frame would be 48,000 bytes.
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 10_000);
    }

    [Theory]
    [InlineData(501, false, true)]
    [InlineData(500, true, true)]
    [InlineData(500, true, false)]
    public void Bosses_call_for_help_at_half_of_their_health_and_wait_until_that_is_dead_or_gone(long health, bool calls, bool dies)
    {
        Map("field", """
            <Object type="Object" name="Helper"><component type="Transform" value="15,0,15,0,0,0,1"/>
              <component type="Component" valueType="MapElement.MonsterStub">
                <m_id type="Atom" valueType="System.Int32" value="7"/><m_dataId type="Atom" valueType="System.Int32" value="31"/>
              </component>
            </Object>
            """);
        // Call_hp is in ten-thousandths: 5000 of 1000 health is 500, so 500 calls and 501 doesn't.
        // The called monster is number 7, which the map above describes as a wolf.
        Table("BossAi", $"ID,CallAI,Call_hp,Call_cd,Call_buff,Call_monster\n{Chief},1,5000,60000,{Fury},7");
        var player = Fighter();
        Character[] chiefs = [Wolf(1, 4, 2, fights: true, kind: Chief), Wolf(2, 4, 4, fights: true, kind: Chief)];
        foreach (var chief in chiefs)
        {
            chief.SetBattleHP(health, HPUpdateType.Normal);
            Fight(1.5);
            // The second chief gets the buff too but brings no second helper: with a call the
            // count is 3 after either chief.
            Assert.Equal((chiefs.Length + (calls ? 1 : 0), calls), (Scene.monsters.Count, chief.GetBuffWithConfig(Fury) != null));
        }
        // Without a call the last monster in the list would be a chief, and the steps below would
        // remove that.
        if (!calls) return;

        if (dies) CombatUtils.TriggerDead(Scene.monsters[^1], player);
        else Scene.PostRemove(Scene.monsters[^1].code);
        Fight(2);
        Assert.All(chiefs, chief => Assert.Null(chief.GetBuffWithConfig(Fury)));
        // The helper isn't called again, as Call_cd is 60000. A dead one may still be in the list,
        // so only the living are counted.
        Assert.Equal(chiefs.Length, Scene.monsters.Count(monster => !monster.IsDead()));
    }

    [Fact]
    public void A_boss_rages_at_its_times()
    {
        // The first rage comes after 3 seconds and lasts 2, and the next begins 5 seconds after
        // the start of the first, at 8.
        Table("BossAi", $"ID,KB_AI,KB_time,KB_cd,KB_buff,KB_last\n{Chief},1,3000,5000,{Fury},2000");
        Fighter();
        var chief = Wolf(1, 4, 2, fights: true, kind: Chief);
        var seen = "";
        // With the fifth of a second in Wolf, this puts the looks in the middle of each second,
        // away from the moments of change. They fall at 0.5, 1.5 and so on, so those at 3.5, 4.5
        // and 8.5 see the rage.
        Fight(0.3);
        for (var second = 0; second < 9; second++)
        {
            seen += chief.GetBuffWithConfig(Fury) != null ? '!' : '.';
            Fight(1);
        }
        Assert.Equal("...!!...!", seen);
    }

    [Fact]
    public void A_monster_flees_along_its_route_and_makes_a_stand_until_it_is_weak()
    {
        Fighter();
        var runner = Wolf(1, 4, 2, fights: true, kind: Runner);
        // It fights at another pace.
        runner.Speed = 100;
        runner.CurAI!.Escape(true);
        Fight(1);
        // The flight goes at the 300 of the table, which is 3 metres a second, and not at the pace
        // of 100 set above.
        Assert.Equal(3, runner.Speed, 0.01f);
        // The route from 4 to 16 takes 4 seconds, so the runner has long arrived and must stay at
        // its last point.
        Fight(7);
        Assert.Equal(new Vector2(16, 2), runner.position2d);

        var ends = 0;
        // Adds up the points instead of counting the calls: 3 at the end means that the signal
        // came once with the point given below, as a second one would make 6.
        GameSig.Dymic.slot_MonsterCounterAttackEnd += (_, point) => ends += point;
        runner.CurAI.Escape(false);
        runner.CurAI.InCounterAttack(1000, 3, 300, 0);
        // One above the limit of 300 given to the stand. It must hold for 8 seconds, and the next
        // point of health lost ends it.
        runner.SetBattleHP(301, HPUpdateType.Normal);
        Fight(8);
        Assert.Equal(0, ends);
        runner.SetBattleHP(300, HPUpdateType.Normal);
        Fight(3);
        Assert.Equal(3, ends);
    }

    [Fact]
    public void Whom_the_player_escorts_is_attacked_before_the_player()
    {
        LoadDice();
        Table("CampRelation", "Index,ID,DestCamp,Relation\n1_1,1,1,1\n1_2,1,2,2\n2_1,2,1,2");
        var player = Fighter(10, 10);
        var ward = Wolf(2, 16, 10, camp: 1);
        // The wolf starts about 3.2 from the player and 5.8 from the ward, so going to the nearest
        // would lead it to the player.
        var wolf = Wolf(1, 11, 13, fights: true);
        Fight(3);
        Assert.InRange(wolf.GetDistance2d(ward.position), 0, 2.6f);
        Assert.InRange(wolf.GetDistance2d(player.position), 3, 9);
    }

    [Fact]
    public void A_leader_waits_for_the_player()
    {
        var player = Fighter();
        var leader = Wolf(1, 4, 2, fights: true, kind: Leader, camp: 1);
        // Enough time for the whole route of 12 metres. The leader stops at the second point all
        // the same, as the player is 8 away and its WatchRadius is 4.
        Fight(8);
        Assert.Equal(new Vector2(10, 2), leader.position2d);
        // One metre from the leader, which then goes on to the last point.
        player.SetPosition(new Vector3(9, 0, 2), true);
        Fight(4);
        Assert.Equal(new Vector2(16, 2), leader.position2d);
    }

    [Fact]
    public void A_summon_appears_behind_its_owner_and_a_mirror_where_the_server_says()
    {
        var player = Fighter(8, 8);
        player.SetDirection(Vector3.Right);
        // The place in this record must be ignored: the owner stands at (8, 8) and looks along x,
        // so the summon appears 2 behind it, at (6, 8). It has no AI of its own even though
        // m_openAI is set.
        var summon = Scene.LoadSummonMonster(new()
        {
            m_id = MonsterCode(1), m_dataId = 31, m_owner_id = player.code, m_x = 1, m_z = 1,
            m_openAI = true
        })!;
        var mirror = Scene.LoadMirrorMonster(new() { m_id = MonsterCode(2), m_dataId = 31, m_x = 3, m_z = 4 })!;
        Fight(0.2);
        Assert.True(Vector2.Distance(new Vector2(6, 8), summon.position2d) < 0.01f);
        Assert.Equal((true, null), (summon.IsLocal(), summon.AI));
        Assert.Equal((new Vector2(3, 4), 1000), (mirror.position2d, mirror.BattleHp));
    }

    [Theory, InlineData(true), InlineData(false)]
    public void The_players_double_fights_one_group_after_another_and_wins_nothing(bool clientRun)
    {
        Write("resources/Scenes/guaji.scene.xml", """
            <Scene><Node name="SceneRoot" pos="300 0 300">
              <Node name="SelectPlayerPosition"/><Node name="SelectMonsterPosition1" pos="2 0 0"/>
            </Node></Scene>
            """);
        PackagedResources.Refresh();
        IsClientRun = clientRun;
        Rules("Success,Failed,TimeLimit", "2,4,300", clientRun ? EMapAI.NormalMain : EMapAI.MainCity);
        Scripts("FBProg = { ReturnFinalFullStarPassFBId = function() return 77 end }");
        Table("DungeonBaseNew", "ID,MonsterID,MonsterAttr\n77,31,1 0 0 0 0 1 1");
        Table("MonsterAttr", "ID,AttrBase1\n1,1 150; 3 10; 15 100");
        // The double and its enemies are led by these two trees, which look for a target and
        // attack it.
        foreach (var tree in (int[])[4, 5]) Tree(tree, new CharacterBT.Act_FindAttackTarget(), new CharacterBT.Act_AttackTarget());
        const uint Duel = 1002;
        Skills($"""
            {Slash},1001,0 0 1,2 0 0 3,0 500 0 1 0,0 3,1 10000 0,10000,1,1,,
            {Bite},2001,0 0 1,2 0 0 1,0 2000 0 1 1000,0 2,1 10000 0,10000,1,1,,
            {Duel},1001,0 0 2,2 1 0 1,0 3000 0 1 0,0 3,1 10000 0,10000,1,1,,
            """);
        LoadDice();
        // The map's own monster is still to come.
        var ofMap = AiHostPlay.GenInstanceId() + 1;
        Map("field", $"""
            <Object type="Object" name="Late"><component type="Transform" value="15,0,15,0,0,0,1"/>
              <component type="Component" valueType="MapElement.MonsterStub"><m_id type="Atom" valueType="System.Int32" value="{ofMap}"/></component>
            </Object>
            """);
        Learn(Fighter(), Slash, Bite, Duel);
        Scene.LoadAiHostScene(new GameObject().Add<RawImage>(), 8, 8);
        // Groups come and go, so their codes are gathered every second; a look at the end would
        // find only the last.
        var groups = new HashSet<ulong>();
        for (var second = 0; second < 12; second++)
        {
            groups.UnionWith(Scene.entities!.FindAll<CreateMonster>().Select(monster => monster.code));
            Fight(1);
        }
        Assert.InRange(groups.Count, 3, 8);
        var twin = Scene.entities!.FindAll<CreatePlayer>().Single();
        // The defeated groups must not end the player's own battle, which is still being played.
        Assert.Equal((BattleState.Playing, 1000), (BattleManager.Instance.CurState, twin.BattleHp));
        Assert.DoesNotContain(MonsterCode(ofMap), groups);
        Assert.InRange(twin.GetTargetList((int)Force.Enemy).Count, 0, 1);
    }

    [Fact]
    public void A_made_up_monster_has_the_strength_of_its_dungeon_and_fights_by_its_tree()
    {
        // Asks for strength 15, which has no row. It lies halfway between 10 and 20, so health is
        // halfway between 100 and 300, which is 200, and attack between 10 and 30, which is 20.
        Table("DungeonBaseNew", "ID,MonsterAttr\n77,1 0 0 0 0 15 1");
        Table("MonsterAttr", "ID,AttrBase1\n10,1 100; 3 10; 15 100\n20,1 300; 3 30; 15 100");
        Tree(4, new CharacterBT.Act_FindAttackTarget(), new CharacterBT.Act_MoveToTargetPos(), new CharacterBT.Act_AttackTarget());
        LoadDice();
        var player = Fighter();
        var made = Scene.Make<CreateMonster>(new CharacterUtils.MonsterInitInfo
        {
            m_id = MonsterCode(1), m_dataId = 31, m_hp = 1, m_camp = 2,
            m_speed = 300
        })!;
        made.InitSkillList([(int)Bite]);
        // Replaces the health of 1 from the record by that of the dungeon.
        made.InitBattleProp(77);
        made.SetPosition(new Vector3(9, 0, 2), true);
        made.CheckCamp(player);
        Assert.Equal((200, 200), (made.MaxHP, made.BattleHp));
        Fight(2.5);
        // It has walked from 9 to 5, 3 away from the player, and bitten once: 1000 - 20 is 980.
        Assert.Equal((5, 980), (MathF.Round(made.position.x, 1), player.BattleHp));
    }
}
