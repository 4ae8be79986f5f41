/*
 * Plays dungeons that the client runs itself and checks how they end and what is counted, awarded
 * and shown on the way. The constructor writes the star conditions and three monsters; a test then
 * sets the rules of its map, and both must happen before Fighter enters it. Deaths are mostly
 * forced through CombatUtils.TriggerDead, and Fight lets the battle manager act on them. Messages
 * passed to Receive stand for the server where purchases and awards are concerned.
 */
using Mirad.Engine;
using Network.Messages;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

/// <summary>When a dungeon of the client is over, and what its settlement says.</summary>
public sealed class BattleEndTests : FightTest
{
    private const int Chief = 32, Ward = 33;

    public BattleEndTests() : base(clientRun: true)
    {
        // The three conditions belong to the stars in order. The test of the stars gives the
        // limits: one second is quick enough and six are not, 500 of 1000 health suffices and 499
        // does not, and a single trap costs the third star.
        Table("DungeonBaseNew", $"ID,Type,EvalCond\n{Field},1,1 0 295; 2 0 5000; 6 0 1");
        Table("MonsterBase", """
            ID,Name,Type,MonsterType,Model,ModelScal,DieEffect,AttrBase
            31,wolf,0 0,1,1,1,999,1 1000
            32,chief,0 0,4,1,1,999,1 1000
            33,ward,0 0,1,1,1,999,1 1000
            """);
    }

    private static BattleManager Battle => BattleManager.Instance;

    // Two wolves, their chief and a ward of the player; the letters say who dies, a dot that four seconds pass.
    [Theory]
    [InlineData("1,4,", "ww", ECopySuccessType.None, BattleState.Playing)]
    [InlineData("1,4,", "c", ECopySuccessType.BossDead, BattleState.Success)]
    [InlineData("2,4,", "cw", ECopySuccessType.None, BattleState.Playing)]
    [InlineData("2,4,", "cww", ECopySuccessType.MonsterAllDead, BattleState.Success)]
    [InlineData("2,4,", "pcww", ECopySuccessType.LocalDead, BattleState.Failed)]
    [InlineData("7,4,31 2", "wc", ECopySuccessType.None, BattleState.Playing)]
    [InlineData("7,4,31 2", "ww", ECopySuccessType.MonsterNumDead, BattleState.Success)]
    [InlineData("2,6,", "f", ECopySuccessType.FriendDead, BattleState.Failed)]
    [InlineData("7,6,33 1", "f", ECopySuccessType.FriendDead, BattleState.Failed)]   // the one death would also win it
    [InlineData("2,3,", ".", ECopySuccessType.None, BattleState.Playing)]
    [InlineData("2,3,", "..cww", ECopySuccessType.TimeOut, BattleState.Failed)]
    [InlineData("10,3,5", "cww..", ECopySuccessType.SelfLive, BattleState.Success)]
    [InlineData("8,3,5", "cww..", ECopySuccessType.FriendLive, BattleState.Success)]
    [InlineData("10,3,7", "cww..", ECopySuccessType.TimeOut, BattleState.Failed)]   // both times are over
    [InlineData("10,4,5", "cw..", ECopySuccessType.None, BattleState.Playing)]
    [InlineData("10,4,5", "cw..w", ECopySuccessType.SelfLive, BattleState.Success)]
    public void A_dungeon_ends_by_its_rules_and_is_settled_once(string rules, string story, ECopySuccessType why, BattleState state)
    {
        Scripts("FBManager = { m_mapInstanceID = 42 }");
        // A row gives the success rule, the failure rule and the parameter for success; the ward
        // and a limit of 7 seconds are the same for all. One dot is 4 seconds and stays below the
        // limit, two make 8 and pass it. With 5 as parameter, survival is reached before the
        // limit; with 7 both fall together and the failure counts.
        Rules("Success,Failed,SuccessParam,FriendId,TimeLimit", $"{rules},{Ward},7");
        var player = Fighter();
        var wolves = new Queue<Monster>([Wolf(1, 8, 2), Wolf(2, 8, 4)]);
        var (chief, ward) = (Wolf(3, 8, 6, kind: Chief), Scene.monsters.Single(monster => monster.dataId == Ward));
        foreach (var step in story)
        {
            // Wolves die in the order of the queue, and any letter other than w, c and f means the
            // player.
            if (step != '.')
                CombatUtils.TriggerDead(step switch { 'w' => wolves.Dequeue(), 'c' => chief, 'f' => ward, _ => player }, player);
            Fight(step == '.' ? 4 : 0.2);
        }
        Assert.Equal((why, state), (Battle.FBEndType, Battle.CurState));
        // The request is counted at the end of the whole story, so deaths that follow the decision
        // must neither change the result nor settle it again. In "pcww" the player's death stays
        // the reason although all monsters die afterwards.
        Assert.Equal(state == BattleState.Playing ? 0 : 1, Requests<U2GS_RequestSettleAccounts2>().Count);
    }

    [Fact]
    public void A_wrong_placeholder_in_a_stars_text_is_named()
    {
        // Two values fill the places {0} and {1}, so {2} has nothing to show. The text then comes
        // back unfilled and the error quotes it, which leads a maintainer to the faulty entry.
        Write("GenerateData/Text.bin", Sample.TextTable.FromCsv([("texts.csv", "key,EN_US\nHavo_Int_text2,{2} for a star")]).First().Bytes);
        TextManager.Instance.Load();
        Fighter();
        Assert.Equal("{2} for a star", Battle.GetStarText(1));
        ExpectError("\"{2} for a star\" with 2 values");
    }

    [Fact]
    public void Nothing_hurts_the_player_once_the_fight_is_won()
    {
        LoadDice();
        Rules("Success,Failed,TimeLimit", "1,4,300");
        Table("BuffBase", "ID,TimePara,TriggerPara,BuffEffect\n1,60000 60000 1 1,950 0 0,1 0 400");
        // The delay of 3 keeps the dead chief in the scene for the second that follows. The buff's
        // caster therefore still exists while the test checks that the buff takes nothing more.
        Table("DieEffect", "ID,DeadVFXDelay\n999,3");
        Write("resources/Prefabs/Chief.tree.xml", "<Node/>");
        PackagedResources.Refresh();
        Table("Model", "ID,Model,ModelLow\n1,Chief,Chief");
        var player = Fighter();
        var chief = Wolf(1, 8, 2, kind: Chief);
        // Health is lowered before the buff is added and has to be the same 300 after the win.
        player.SetBattleHP(300, HPUpdateType.Normal);
        chief.SetBattleProp(CharacterBattleAttribute.HitValue, 100L);
        BuffManager.Instance.AddLocalBuff(player.code, chief.code, 1);
        Fight(0.5);
        CombatUtils.TriggerDead(chief, player);
        Fight(1);
        Assert.Contains(chief, Scene.monsters);
        Assert.Equal((BattleState.Success, 300, false), (Battle.CurState, player.BattleHp, player.IsDead()));
    }

    [Fact]
    public void A_monster_leaves_the_field_with_the_blow_that_loses_the_fight()
    {
        LoadDice();
        Action(2001, "1 TimeScale 1\n5 Hit\narea Circle 4 ahead 0");
        Rules("Success,Failed,FriendId", $"2,6,{Ward}");
        Fighter();
        var ward = Scene.monsters.Single(monster => monster.dataId == Ward);
        ward.SetBaseProp(CharacterBaseAttribute.Camp, 1u);
        var wolf = Wolf(1, ward.position2d.x + 1, ward.position2d.y);
        // The attack of 5000 kills the ward in one blow. The wolf that lost the fight is thus in
        // the middle of its own skill when it has to leave the scene.
        wolf.SetBattleProp(CharacterBattleAttribute.Attack, 5000L);
        wolf.SetBattleProp(CharacterBattleAttribute.HitValue, 100L);
        wolf.UseSkill(Bite, [ward.code], 0);
        Fight(0.5);
        Assert.Equal((ECopySuccessType.FriendDead, false), (Battle.FBEndType, Scene.monsters.Contains(wolf)));
    }

    [Theory]
    [InlineData(1, 500, 0, "***")]
    [InlineData(6, 500, 0, "-**")]
    [InlineData(1, 499, 1, "*--")]
    public void Stars_are_for_speed_health_and_care(int seconds, long health, int traps, string stars)
    {
        var player = Fighter();
        Fight(seconds);
        player.SetBattleHP(health, HPUpdateType.Normal);
        // Each call reports one trap that hit the player.
        for (var i = 0; i < traps; i++) Battle.UpdateStarCondition(EStarType.DungeonHit, 0);
        Assert.Equal(stars, string.Concat(Enumerable.Range(0, 3).Select(star => Battle.IsStarFinish(star) ? '*' : '-')));
    }

    [Fact]
    public void A_companion_on_a_guide_map_fights_by_its_tree()
    {
        LoadDice();
        Table("AIPlayerBase", $"ID,Prof,Skill,AttrBase,AI,POSITION\n9,1,{Slash} 1,1 500; 3 70; 15 100; 86 500,6,400 400");
        Table("CampRelation", "Index,ID,DestCamp,Relation\n0_2,0,2,2");
        // The tree gets number 6, the one in the AI column of the companion's row. Its three steps
        // find a target, walk to it and strike.
        Tree(6, new CharacterBT.Act_FindAttackTarget(), new CharacterBT.Act_MoveToTargetPos(), new CharacterBT.Act_AttackTarget());
        Fighter();
        var wolf = Wolf(1, 10, 4);
        Battle.CreateGuidePlayer(9);
        Fight(4);
        var companion = Assert.Single(Scene.remotePlayers);
        Assert.Equal(500, companion.MaxHP);
        // The companion strikes for 70, so at least one blow leaves the wolf 930 or less. The
        // remainder check then makes sure that the loss consists of whole blows.
        Assert.InRange(wolf.BattleHp, 500, 930);
        Assert.Equal(0, (1000 - wolf.BattleHp) % 70);
    }

    [Fact]
    public void The_combat_record_counts_damage_dealt_damage_taken_and_kills()
    {
        var player = Fighter();
        var (wolf, chief) = (Wolf(1, 4, 2), Wolf(2, 4, 4, kind: Chief));
        Strike(player, chief, 300);
        Strike(player, wolf, 1000);
        Strike(chief, player, 70);
        var record = Battle.GetDamageInfo(player.code);
        // Damage dealt is 300 + 1000 = 1300, of which 300 fell on the chief, and the largest
        // single blow is 1000. That blow used up the wolf's health and is the one kill; the chief
        // survives with 700.
        Assert.Equal((1300u, 300u, 1000u, 70u, 1), (record.Hurt, record.HurtBoss, record.MaxHurt, record.Bruise, record.KillNum));

        static void Strike(Character user, Character target, uint damage) =>
            CombatUtils.CalcHP(user, target, new Object_Damage { m_objectId = target.code, m_value = damage, m_type = (byte)DamageType.Hit }, false,
                false);
    }

    [Fact]
    public void Players_and_friendly_monsters_have_a_record_but_not_what_shares_their_number()
    {
        Write("resources/Prefabs/Items/kongbox.tree.xml", "<Node/>");
        PackagedResources.Refresh();
        Table("Model", "ID,Model,ModelLow\n1,Items/kongbox,Items/kongbox");
        Table("Collection", $"ID,Model,Scale,Col_Range,Col_Time,Col_Maxnum\n{Ward},1,10000,2,1000,1");
        Rules("Success,Failed,FriendId", $"2,6,{Ward}");
        var player = Fighter();
        var look = new LookInfoCollection { m_id = CharacterUtils.GenerateCode(1, ObjectType.Collection), m_dataID = Ward };
        // The collection has the same data id as the ward named in FriendId, but is no monster. A
        // lookup by number alone would give it a record too.
        Assert.NotNull(Scene.LoadCollection(new CharacterUtils.CollectionInitInfo(look)));
        Assert.Equal([player, Scene.monsters.Single()], Battle.GetDamageList().Select(record => Scene.FindEntity(record.m_code)));
    }

    [Fact]
    public void Inspiration_adds_up_for_each_who_buys_it()
    {
        Table("BuffBase", "ID,AttrPara\n1,0 37 1000 0\n2,0 37 2500 0");
        Rules("InspireAttribute", "1; 2");
        var player = Fighter();
        Receive(new GS2U_dungeons_inspire { m_list = [new() { m_objectId = player.code, m_buy_times = [2, 0] }] });
        // Two purchases of 1000 and this one of 2500 make 4500. The next message carries an error
        // and adds nothing, and the last belongs to character 5, who gets 1000 of its own.
        Receive(new GS2U_dungeons_inspire_buy { m_objectId = player.code, m_index = 2 });
        Receive(new GS2U_dungeons_inspire_buy { m_objectId = player.code, m_index = 2, m_error = 1 });
        Receive(new GS2U_dungeons_inspire_buy { m_objectId = 5, m_index = 1 });
        Assert.Equal((4500, 1000), (Battle.InspireAddition, Battle.GetInspireAddition(5)));
        Assert.Equal([2, 1], Battle.InspireBuyTimes!.Select(count => (int)count));
    }

    [Theory]
    [InlineData(1, 0, 10 * 1000 + 2500)]
    [InlineData(2, 0, 2000 + 5 * 2500)]
    [InlineData(2, 7, 4500)]
    public void All_inspiration_is_bought_at_once_for_the_mirrors_only(byte kind, ushort error, int addition)
    {
        Scripts("FBProg = { OneKeyInspireBack = note('all') }");
        Table("BuffBase", "ID,AttrPara\n1,0 37 1000 0\n2,0 37 2500 0");
        // The last number of each InspireConsume entry is how often that inspiration can be
        // bought: 10 times the first, 5 times the second.
        Rules("InspireAttribute,InspireConsume", "1; 2,0 0 0 0 10; 0 0 0 0 5");
        var (player, mirror) = (Fighter(), CharacterUtils.GenerateCode(8, ObjectType.Player));
        Receive(new GS2U_MirroList { m_info_list = [new() { m_id = mirror, m_career = 1, m_typeFrom = 1, m_hp = 9, m_maxhp = 9 }] });
        Fight(0.5);
        Receive(new GS2U_dungeons_inspire
        {
            m_list = [new() { m_objectId = player.code, m_buy_times = [1, 0] }, new() { m_objectId = mirror, m_buy_times = [2, 1] }],
        });
        // Only the chosen kind is raised to its limit, the other keeps its count: 10 * 1000 + 2500
        // for the first, 2 * 1000 + 5 * 2500 for the second. With an error the mirror stays at 2 *
        // 1000 + 2500 = 4500. The script is told the error number in every case, and the player
        // keeps 1000.
        Receive(new GS2U_dungeons_inspire_buy_all { m_index = kind, m_error = error });
        Assert.Equal((addition, 1000, $"all{error}"), (Battle.GetInspireAddition(mirror), Battle.InspireAddition, Noted));
    }

    [Fact]
    public void A_potion_of_the_map_adds_experience_while_its_buff_lasts()
    {
        Scripts("FBProg = { RecvUseExpWater = note('potion') }");
        // Only the entry with 301 adds experience, in ten-thousandths: 5000 becomes 0.5. The 900
        // under 3 is left out.
        Table("BuffBase", "ID,AttrPara\n1,0 3 900 0; 0 301 5000 0\n2,0 301 7000 0\n3,0 301 8000 0");
        Table("Item", "ID,UseParam1\n40,1\n41,3");
        // Items 40 and 41 lead to buffs 1 and 3 through UseParam1. Buff 2 belongs to no potion of
        // this map, so its 7000 is ignored.
        Rules("UseExpWater", "0 40; 0 41");
        var player = Fighter();
        foreach (var buff in (int[])[1, 1, 2]) Battle.OnUseExpBuffBack(buff);
        Assert.Equal((0.5f, "potion"), (Battle.ExpMedicineBuffAddition, Noted));
        // The stronger one comes before the weaker goes.
        BuffManager.Instance.AddLocalBuff(player.code, player.code, 3);
        Battle.OnUseExpBuffBack(3);
        // Removing the weaker buff late must not take away the 0.8 of the stronger one. The script
        // hears of three changes in all: to 0.5, to 0.8 and back to 0.
        Battle.DeleteExpBuff(1);
        Assert.Equal(0.8f, Battle.ExpMedicineBuffAddition);
        BuffManager.Instance.DeleteLocalBuff(player.code, 3);
        Battle.DeleteExpBuff(3);
        Assert.Equal((0, "potion potion potion"), (Battle.ExpMedicineBuffAddition, Noted));
    }

    [Fact]
    public void Items_awarded_for_a_monster_drop_when_it_dies()
    {
        Write("resources/Prefabs/Items/kongbox.tree.xml", "<Node/>");
        Engine.PackagedResources.Refresh();
        Table("Item", $"ID,Name,Character\n7,Cake,1\n{VeRazov.DropItem.GoldID},Gold,1");
        Table("ExpDistribution", "ID,StandardMoney\n0,1");
        var player = Fighter(10, 10);
        player.Level = 0;
        var wolves = new[] { Wolf(1, 14, 10), Wolf(2, 14, 14) };
        // Only the second wolf has an award. The check at the start of its round shows that the
        // first dropped nothing, and two cakes fall as a single drop.
        Receive(new GS2U_CopyMapAwardList { m_objectID = wolves[1].code, m_itemList = [new() { m_itemID = 7, m_count = 2 }] });
        foreach (var wolf in wolves)
        {
            Assert.Empty(Scene.dropItems);
            CombatUtils.TriggerDead(wolf, player);
            Fight(2);
        }
        Assert.Equal(7, Assert.Single(Scene.dropItems).dataId);
    }

    [Fact]
    public void A_rise_in_level_shines_around_the_player()
    {
        HaveEffects("common/rise");
        // The effect does not loop: it lasts 0.5 seconds and its one particle lives 0.5 more at
        // most, so two seconds are enough for it to be gone.
        Write("resources/Prefabs/VFX/common/rise.tree.xml",
            "<Node><ParticleSystem looping=\"0\" duration=\"0.5\" burst=\"1\" lifetime=\"0.5\"/></Node>");
        PackagedResources.Refresh();
        var player = Fighter(10, 10);
        Scene.LevelUp("common/rise");
        Assert.Equal([player.transform!.Position], Effects("rise"));
        Fight(2);
        Assert.Empty(Effects("rise"));
    }

    [Fact]
    public void A_duel_is_won_when_the_last_enemy_player_is_dead()
    {
        Rules("Success,Failed,TimeLimit", $"{(int)ECopySuccessType.PVP},4,300");
        var player = Fighter();
        Scene.currentPKType = PKFlag.Entire;
        var (first, last) = (Stranger(8, 4, 4), Stranger(9, 6, 6));
        CombatUtils.TriggerDead(first, player);
        // One enemy player is still alive here, so the first death must not decide the duel.
        Assert.Equal(BattleState.Playing, Battle.CurState);
        CombatUtils.TriggerDead(last, player);
        Assert.Equal((ECopySuccessType.PVP, BattleState.Success), (Battle.FBEndType, Battle.CurState));
    }

    [Fact]
    public void What_the_server_has_granted_falls_from_a_chest_a_second_after_the_win()
    {
        Write("resources/Prefabs/Items/kongbox.tree.xml", "<Node/>");
        HaveEffects("common/Fx_Common_baoxiang");
        Table("Item", $"ID,Name,Character\n7,Cake,1\n{VeRazov.DropItem.GoldID},Gold,1");
        var player = Fighter(10, 10);
        Battle.BossDrop = [new() { m_itemID = 7, m_count = 2 }];
        CombatUtils.TriggerDead(Wolf(1, 14, 10), player);
        // Half a second after the win only the chest is there. The cake falls within the next two
        // seconds, and the list is emptied with it so that nothing is handed out twice.
        Fight(0.5);
        Assert.Single(Effects("baoxiang"));
        Assert.DoesNotContain(Scene.dropItems, drop => drop.dataId == 7);
        Fight(2);
        Assert.Single(Scene.dropItems, drop => drop.dataId == 7);
        Assert.Empty(Battle.BossDrop);
    }
}
