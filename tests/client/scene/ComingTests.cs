/*
 * Checks that news about a character which arrives between its announcement and its creation has
 * the same effect as on one already present. Announce and Receive hand over the messages, Fight
 * lets time pass so that the entity can appear, and a running cinematic holds this back longer.
 * The table s_changes supplies the news, and Seen turns a player's state into one string, so that
 * two players can be compared by plain equality. The constructor writes the tables and the
 * cinematic that the tests share.
 */
using Mirad.Engine;
using Mirad.Maths;
using Network.Messages;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

/// <summary>What the server says of somebody who is still to be created.</summary>
public sealed class ComingTests : MapScreenTest
{
    /// <summary>
    /// The row in the Collection table, whereas s_stone is the code of the one object on the map
    /// that is made from it; messages need the code, except for m_dataID.
    /// </summary>
    private const uint Stone = 6;
    private static readonly ulong s_stone = CharacterUtils.GenerateCode(60, ObjectType.Collection);

    /// <summary>
    /// Buffs 1 and 2 change the shape to 7 and 8 and sit in different groups, so a player given
    /// both shows which shape wins. Buff 3 has effect type 0 and serves where only the number of
    /// buffs should change.
    /// </summary>
    public ComingTests()
    {
        UniCinematic.CinematicManager.Create();
        CinematicTest.Cinematic("field", "clip Pan\ncamera\n0 place 0 5 0\n60 place 10 5 0\n");
        Write("resources/Prefabs/Somebody.tree.xml", """<Animation><Clip name="idle"><K v="scale" k="0:1 1:1"/></Clip></Animation>""");
        PackagedResources.Refresh();
        Table("Model", "ID,Model,ModelLow\n1,Somebody,Somebody");
        Table("Collection", $"ID,Model,Scale,Col_Time\n{Stone},1,10000,90000");
        Table("BuffBase", $"""
            ID,BuffType,groupID,TimePara,EffectType
            1,0 0 0,1,90000 90000 1 1,{(int)EBuffEffectType.ChangeShape} 7
            2,0 0 0,2,90000 90000 1 1,{(int)EBuffEffectType.ChangeShape} 8
            3,0 0 0,3,90000 90000 1 1,0
            """);
        Table("Character_Ambit", "Index,ID,Quality,SpeedWalk\n1_0,1,0,100");
        Table("TransformModel", "ID,Model,ModelScal\n7,1,1\n8,1,1");
        Table("MountBaseNew", "ID,Model,Idle,Run\n6,1,idle,run");
        Table("Item", "ID,ItemType\n70,5");
        Table("EquipBase", "ID,Part,Model\n70,1,1");
        Table("HallowsBaseNew", "ID,Model,BaseModel,Element\n11,1,1,1\n12,1,1,2");
        // Ties the map kind to the cinematic written above as "field", so that its clip "Pan" can
        // be started by name.
        Kind(EMapAI.NormalMain, "CinematicBin,Show", "field.byte,1 1 1 1");
    }

    private static ulong Code(int id) => CharacterUtils.GenerateCode(id, ObjectType.Player);

    /// <summary>
    /// The common starting point of all players here. Its values must differ from what s_changes
    /// sends, or a change would leave no trace: speed 300 against 500 or 1, shield 50 against 0,
    /// health 1000 against 200, and relic 12 only as the second of the two.
    /// </summary>
    private static LookInfoPlayer Look(ulong who) => new()
    {
        m_id = who, m_career = 1, m_x = 6, m_y = 6, m_hp = 1000, m_maxhp = 1000, m_move_speed = 300,
        m_mountDataID = 6, m_mountStatus = 1, m_sutraDataID = [11, 12],
        m_shield = 50, m_max_sheild = 100, m_vehicle_state = VeRazov.Player.DefaultUnCarrierAttributeState,
    };

    /// <summary>
    /// Paths count in hundredths of the unit that records use: 600 is the 6 at which Look places
    /// the player, and the walk ends at (9, 7).
    /// </summary>
    private static GS2U_MoveInfo Walk(ulong who) => new()
    {
        m_id = who, m_posX = 600, m_posY = 600, m_posInfos = [new() { m_x = 600, m_y = 600 }, new() { m_x = 900, m_y = 700 }],
    };

    private static void Announce(params LookInfoPlayer[] players) => Receive(new GS2U_PlayerList { m_info_list = [.. players] });

    /// <summary>All that can be said of a player, and what follows from it.</summary>
    private static readonly (string What, Func<ulong, BaseMessage[]> News)[] s_changes =
    [
        ("leaves its mount", who => [new GS2U_MountChangeStatus { m_playerID = who, m_move_speed = 500 }]),
        ("is stunned", who => [new GS2U_ActorStateFlagSet { m_actorID = (long)who, m_nSetStateFlag = 4 }]),
        ("fights", who => [new GS2U_BattleStatus { m_playerID = who, m_battleStatus = 1 }]),
        ("is hurt", who => [new GS2U_ObjectHP { m_code = who, m_value = 300 }, new GS2U_ObjectHP { m_code = who, m_value = 200 }]),
        ("loses its shield", who => [new GS2U_ObjectShield { m_code = who }]),
        ("shows another relic", who => [new GS2U_syncPlayerMapSutra { m_sutra_list = [new() { m_playerID = who, m_cur_data_id = 12 }] }]),
        ("takes a weapon", who => [new GS2U_LookInfoPlayer_EqLookinfo { m_id = who, m_eq_list = [new() { m_itemid = 70, m_level = 3 }] }]),
        ("slows down", who => [new GS2U_MonsterSpeedSync { m_id = who, m_move_speed = 1 }]),
        ("flies", who => [new GS2U_FWingChangeStatus { m_playerID = who, m_fwingStatus = 1 }]),
        ("is taken elsewhere", who => [new GS2U_FlyMoveTo { m_id = who, m_posX = 12, m_posY = 13 }]),
        ("walks", who => [Walk(who)]),
        ("walks and stops", who => [Walk(who), new GS2U_StopMove { m_id = who, m_posX = 800, m_posY = 650 }]),
        ("walks, stops and is taken elsewhere", who =>
        [
            Walk(who), new GS2U_StopMove { m_id = who, m_posX = 800, m_posY = 650 }, new GS2U_FlyMoveTo { m_id = who, m_posX = 15, m_posY = 15 },
        ]),
        ("may be struck back at", who => [new GS2U_fight_back_status { m_target_player_id = who, m_status = 1 }]),
        ("is outlawed", who => [new GS2U_red_value { m_player_id = who, m_red_value = 9 }]),
        ("changes its level", who => [new GS2U_LookInfoPlayer_update
        {
            m_id = who,
            m_value_list = [new() { m_index = (byte)GameSceneManager.EPlayerInfoType.Level, m_value = new() { m_type = 8, m_value = [6, 0] } }],
        }]),
        ("changes its shape", who => [new GS2U_AddBuff { m_id = 1, m_actor_id = who, m_caster_id = who, m_buff_data_id = 1, m_allValidTime = 90 },
            new GS2U_AddBuff { m_id = 2, m_actor_id = who, m_caster_id = who, m_buff_data_id = 2, m_allValidTime = 90 }]),
        ("mounts in another shape", who =>
        [
            new GS2U_MountChangeStatus { m_playerID = who, m_move_speed = 300 },
            new GS2U_AddBuff { m_id = 1, m_actor_id = who, m_caster_id = who, m_buff_data_id = 1, m_allValidTime = 90 },
            new GS2U_MountChangeStatus { m_playerID = who, m_move_speed = 500, m_mountStatus = 1 },
        ]),
        ("collects", who => [new GS2U_CollectStart { m_playerID = who, m_collectionID = s_stone }]),
        ("is revived", who => [new GS2U_PlayerRebornResult { m_playerID = who, m_x = 14, m_y = 5 }]),
    ];

    /// <summary>
    /// Whatever a message in s_changes alters must appear in this string, otherwise the check for
    /// an unchanged player fails. The last item is read from the local player's list, not from the
    /// player described. IsType also fails when the entity does not exist, so a call doubles as a
    /// check that the player was created.
    /// </summary>
    private static string Seen(ulong who)
    {
        var player = Assert.IsType<RemotePlayer>(Scene.FindEntity(who));
        return $"at {player.position2d} speed {player.Speed} mount {player.MountState} flies {player.IsFly} collects {player.CurCollectID}"
            + $" stunned {player.HasHardControl(EHardControlType.Dizzy)} fights {player.IsBattleState} red {player.RedValue} level {player.Level}"
            + $" health {player.BattleHp} shield {player.BattleHolyShield} relic {player.Relics?.Shown?.dataId}"
            + $" buffs {player.BuffList.Count} shape {player.TransformID} weapon {player.EquipmentWeaponId}"
            + $" attacker {Me.FightBackList.Contains(who)}";
    }

    /// <summary>
    /// The summon's record gives an owner but no position, so its place has to come from the master
    /// at (6, 6). When the summon comes first, its owner is still unknown at that moment.
    /// </summary>
    [Theory, InlineData(true), InlineData(false)]
    public void Who_was_summoned_appears_beside_its_master_whichever_came_first(bool masterFirst)
    {
        Fighter();
        var wolf = CharacterUtils.GenerateCode(1, ObjectType.Summon);
        if (masterFirst) Announce(Look(Code(8)));
        Receive(new GS2U_SummonList { m_info_list = [new() { m_id = wolf, m_dataID = 31, m_owern_id = Code(8), m_hp = 9 }] });
        if (!masterFirst) Announce(Look(Code(8)));
        Fight(1);
        Assert.InRange(Vector2.Distance(new(6, 6), ((Character)Scene.FindEntity(wolf)!).position2d), 0, 3);
    }

    [Fact]
    public void Who_comes_during_a_cinematic_is_afterwards_like_those_who_were_there()
    {
        Fighter();
        Receive(new GS2U_CollectionList { m_collectionList = [new() { m_id = s_stone, m_dataID = (int)Stone, m_x = 6, m_y = 7 }] });
        // One pair of players per change keeps the changes apart: the first entry goes to 100 and
        // 200, the second to 101 and 201, and so on.
        ulong[] there = [.. s_changes.Select((_, i) => Code(100 + i))], late = [.. s_changes.Select((_, i) => Code(200 + i))];
        Announce([.. there.Select(Look), Look(Code(99))]);
        Fight(5);
        // Player 99 gets no news, so its string is what a player looks like when a message has had
        // no effect.
        var unchanged = Seen(Code(99));

        Assert.True(Scene.TryStartCinematic("Pan"));
        Fight(0.2);
        // The late crowd is announced only now that the cinematic runs; the news then goes to both
        // crowds alike, in the same order.
        Announce([.. late.Select(Look)]);
        foreach (var crowd in (ulong[][])[there, late])
            for (var i = 0; i < crowd.Length; i++)
                foreach (var message in s_changes[i].News(crowd[i])) Receive(message);
        Fight(0.2);
        // Proves that the news really came before the player was there. Without this check the
        // test would also pass if players were created at once.
        Assert.Null(Scene.FindEntity(late[0]));
        // Long enough for the cinematic to end, the late players to be created and the walks to
        // finish, so that positions are compared at rest.
        Fight(12);

        for (var i = 0; i < late.Length; i++)
        {
            string what = s_changes[i].What, seen = Seen(late[i]);
            // The name of the change stands in both strings only to make a failure readable.
            Assert.Equal($"{what}: {Seen(there[i])}", $"{what}: {seen}");
            // Equality alone would hold if both players had ignored the message, so the result
            // must also differ from the untouched player.
            Assert.True(unchanged != seen, $"Nobody sees that a player {what}.");
        }
    }

    /// <summary>
    /// The boss is announced and enraged within the cinematic, so its rage has to outlast the wait
    /// for its creation. The wolf was there before and is sent two walks in a row, 4 to 10 and back
    /// to 4; it must end at (4, 8), which shows that the later walk counts.
    /// </summary>
    [Fact]
    public void A_boss_rages_on_after_a_cinematic_in_which_it_came_and_a_wolf_stands_where_it_went_back_to()
    {
        Table("MonsterBase", "ID,Name,Type,MonsterType,Model,ModelScal,Camp,AttrBase\n31,wolf,0 0,1,1,1,2,1 1000\n32,boss,0 0,4,1,1,2,1 1000");
        Table("BossAi", "ID,KB_AI,KB_time,KB_cd,KB_last\n32,1,3000,5000,2000");
        Fighter();
        var wolf = Wolf(1, 4, 8);
        Assert.True(Scene.TryStartCinematic("Pan"));
        Fight(0.2);
        Receive(new GS2U_MonsterList { m_info_list = [new() { m_id = MonsterCode(2), m_dataID = 32, m_x = 8, m_y = 8, m_hp = 100, m_maxhp = 100 }] });
        Receive(new GS2U_MonsterBossNotify { m_id = MonsterCode(2), m_bossState = (byte)EBossState.Rage, m_type = (byte)EBossNotifyType.Start });
        foreach (var (from, to) in new[] { (400, 1000), (1000, 400) })
            Receive(new GS2U_MoveInfo { m_id = wolf.code, m_posInfos = [new() { m_x = from, m_y = 800 }, new() { m_x = to, m_y = 800 }] });
        Fight(6);
        Assert.Equal((true, new Vector2(4, 8)), (((Monster)Scene.FindEntity(MonsterCode(2))!).Rage!.m_isRage, wolf.position2d));
    }

    /// <summary>
    /// No time passes between the announcement and the script's call, so the value has to be kept
    /// until the player exists. The property is given in hundredths: 777 becomes a speed of 7.77.
    /// </summary>
    [Fact]
    public void What_a_script_is_told_of_somebody_waits_too()
    {
        Fighter();
        Announce(Look(Code(99)));
        Script("props = { { m_index = 86, m_value = 777 } }");
        Scene.RequestBattleProp((LuaTable)Global("props")!, Code(99));
        Fight(1);
        Assert.Equal(7.77f, ((Player)Scene.FindEntity(Code(99))!).Speed);
    }

    /// <summary>
    /// A second record for the same code must replace the mount, speed, health and other news heard
    /// since the first one. Player 98, announced only once, shows what the record alone gives.
    /// </summary>
    [Fact]
    public void A_newer_record_ends_what_was_heard_since_the_older_one()
    {
        Fighter();
        var who = Code(99);
        Announce(Look(who));
        // Buffs and the right to strike back are left out because a new record does not undo them;
        // player 98 never gets them, so they would make the two differ.
        foreach (var (_, news) in s_changes)
            foreach (var message in news(who).Where(message => message is not (GS2U_AddBuff or GS2U_fight_back_status))) Receive(message);
        // This buff comes before the newer record and must survive it: both players have to end
        // with exactly one.
        Bless(who);
        Announce(Look(who), Look(Code(98)));
        // No record tells of buffs or attacks.
        Bless(Code(98));
        Fight(1);
        Assert.Equal(Seen(Code(98)), Seen(who));

        static void Bless(ulong who) => Receive(new GS2U_AddBuff { m_id = 3, m_actor_id = who, m_buff_data_id = 3, m_allValidTime = 90 });
    }

    /// <summary>
    /// The buff would change the shape, but its bearer dies or disappears before it is created.
    /// Announced anew, it must equal player 98, who never had a buff; a buff still kept for its
    /// code would show in the count and the shape.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_leaves_or_falls_before_it_was_there_comes_again_without_its_buffs(bool falls)
    {
        Fighter();
        var who = Code(99);
        Announce(Look(who));
        Receive(new GS2U_AddBuff { m_id = 1, m_actor_id = who, m_caster_id = who, m_buff_data_id = 1, m_allValidTime = 90 });
        Receive(falls ? new GS2U_Dead { m_deadActorCode = who } : new GS2U_ActorDisapearList { m_info_list = [who] });
        Fight(1);
        Announce(Look(who), Look(Code(98)));
        Fight(1);
        Assert.Equal(Seen(Code(98)), Seen(who));
    }

    /// <summary>
    /// Both ends of the link must be clear, the player's CurCollectID and the stone's PlayerID.
    /// Were only the start replayed, the stone would stay taken.
    /// </summary>
    [Fact]
    public void Who_stopped_collecting_before_it_was_there_leaves_the_place_free()
    {
        Fighter(6, 6);
        Receive(new GS2U_CollectionList { m_collectionList = [new() { m_id = s_stone, m_dataID = (int)Stone, m_x = 6, m_y = 7 }] });
        Announce(Look(Code(99)));
        Receive(new GS2U_CollectStart { m_playerID = Code(99), m_collectionID = s_stone });
        Receive(new GS2U_CollectStop { m_playerID = Code(99), m_collectionID = s_stone });
        Fight(1);
        Assert.Equal((0ul, 0ul), (((Player)Scene.FindEntity(Code(99))!).CurCollectID, ((Collection)Scene.FindEntity(s_stone)!).PlayerID));
    }

    [Theory]
    [InlineData(ObjectType.Monster)]
    [InlineData(ObjectType.Player)]
    public void Who_is_announced_again_while_it_dies_lives(ObjectType kind)
    {
        // The delay of 2 is longer than the 0.5 that passes after the death, so the second
        // announcement arrives while the first life is still ending.
        Table("DieEffect", "ID,DieAnimation,DeadVFXDelay\n999,dead,2");
        Fighter();
        var who = CharacterUtils.GenerateCode(97, kind);
        Come();
        Fight(1);
        Receive(new GS2U_Dead { m_deadActorCode = who });
        Fight(0.5);
        Come();
        // Waits well beyond the delay, so that a removal left over from the death would have
        // happened by now and the lookup below would find nobody.
        Fight(8);
        Assert.False(Assert.IsAssignableFrom<Character>(Scene.FindEntity(who)).IsDead());

        // Sends the same code and the same record both times, so the second call is a return and
        // not a newcomer.
        void Come()
        {
            if (kind == ObjectType.Player) Announce(Look(who));
            else Receive(new GS2U_MonsterList { m_info_list = [new() { m_id = who, m_dataID = 31, m_x = 8, m_y = 8, m_hp = 100, m_maxhp = 100 }] });
        }
    }
}
