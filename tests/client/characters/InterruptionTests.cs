/*
 * Cuts jumps, walks, rescues, rides and entrances short and checks that they end at the right
 * place and in the right state, and that characters who come into view late look as they should.
 * The constructor writes models with named clips, a horse and the tables for shapes and tombs.
 * Server messages are played in through Receive, often several without a Fight between them, so
 * that they meet in the same moment. Time then runs with Fight, mostly longer than the interrupted
 * action would have needed, so that a leftover of it would show. Ride puts the player on the horse
 * for the tests that need a rider.
 */
using Mirad.Engine;
using Mirad.Maths;
using Network.Messages;
using UniCinematic;
using VeRazov;
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

/// <summary>What is cut short ends well, and who comes late looks like one who changed in view.</summary>
public sealed class InterruptionTests : FightTest
{
    private const int Hero = 11, Stone = 12, Horse = 14;

    public InterruptionTests() : base(clientRun: false)
    {
        // Both models carry the clips by the names that the tests later compare with
        // AnimationName.
        foreach (var model in (string[])["Hero", "Stone"])
            Write($"resources/Prefabs/{model}.tree.xml",
                $"<Animation>{string.Concat(new[] { "idle", "idle_city", "yunxuan", "dead", "task1" }.Select(Clip))}</Animation>");
        Write("resources/Prefabs/Horse.tree.xml", "<Node><Node name=\"slot_zuoqi\"/></Node>");
        PackagedResources.Refresh();
        Table("Model", $"ID,Model,ModelLow\n{Hero},Hero,Hero\n{Stone},Stone,Stone\n{Horse},Horse,Horse");
        Table("MountBaseNew", $"ID,Model,Idle,Run\n6,{Horse},idle,run");
        Table("TransformModel", $"ID,Model,ModelScal\n7,{Hero},1");
        Table("Character_Ambit", "Index,ID,SpeedWalk\n1_0,1,200");
        // Both tomb entries lead to the same model, so a dead player shows Stone whichever of them
        // is used.
        Table("globalSetup", $"Index,Param\nOpenTomb,2\nHeaven_Tomb,{Stone}\nHeavenTomb2,{Stone}");

        // A clip one second long whose scale stays at 1, so playing it alters nothing but the name
        // and speed of the animation.
        static string Clip(string name) => $"""<Clip name="{name}"><K v="scale" k="0:1 1:1"/></Clip>""";
    }

    [Theory, InlineData("story"), InlineData("shape"), InlineData("connection")]
    public void A_jump_that_is_cut_short_has_reached_its_target(string by)
    {
        // Walls off the ground between start and goal, so a jump that merely stopped would leave
        // the player inside the wall.
        Walls((x, _) => x is > 7 and < 17.4f);
        var player = Fighter(4, 2);
        player.JumpTo(new Vector3(18, 0, 2));
        Fight(1);
        // Makes sure that the interruption really comes in the air above the wall.
        Assert.InRange(player.position.x, 8, 17);
        if (by == "story") Scene.StopLocalPlayer();
        if (by == "shape") player.TransformID = 7;
        if (by == "connection") LuaCallCS.HeartResume();
        Fight(0.5);
        Assert.Equal((new Vector2(18, 2), 0), (player.position2d, MathF.Round(player.position.y)));
        // A player that still counted as jumping, or stood in the wall, would refuse this order.
        Assert.True(player.SetMoveTarget(new Vector2(18, 6), null));
    }

    /// <summary>
    /// In the first row the server names another place and the jump ends at once. In the second it
    /// names the goal of the jump, which therefore goes on.
    /// </summary>
    [Theory]
    [InlineData(5, 15, false)]
    [InlineData(18, 2, true)]   // the server repeats where the jump leads
    public void Whom_the_server_calls_out_of_a_jump_stays_there(float x, float z, bool jumpsOn)
    {
        // The jump is 14 long, so at speed 3 it takes more than 4 and is still under way when the
        // message arrives after 1.
        Table("globalSetup", "Index,Param\nJumpSpeed,3");
        var player = Fighter(4, 2);
        player.JumpTo(new Vector3(18, 0, 2));
        Fight(1);
        Receive(new GS2U_FlyMoveTo { m_id = player.code, m_posX = x, m_posY = z });
        Fight(0.3);
        Assert.Equal(jumpsOn, player.IsJumpState());
        Fight(5);
        Assert.Equal(new Vector2(x, z), player.position2d);
    }

    [Theory, InlineData(false, 14), InlineData(true, 11)]
    public void A_boss_is_where_the_server_moved_it_during_its_entrance(bool walks, int x)
    {
        Table("MonsterBase", """
            ID,Name,Type,MonsterType,Model,ModelScal,SpeedRadius,Camp,DieEffect,AttrBase,BornCinematicsPath
            31,boss,0 0,4,1,1,300,2,999,1 1000; 86 300,Enter
            """);
        Fighter(4, 2);
        var entrance = new PrivateCinematic();
        entrance.LoadCinematic(CinematicTest.Cinematic("map", "clip Enter\ncamera\n20 place 0 1 4"));
        // Stored under the id of the monster before the boss is created, so that its entrance
        // begins as it appears.
        PrivateCinematic.CachePrivateCinematic(31, entrance);
        var boss = Wolf(1, 10, 10);
        // The pause shows that the entrance is running; the move below falls into it.
        Assert.True(BattleManager.Instance.Pause);
        // Points of a walk are in hundredths while a fly move takes whole units: 1000 is x 10, and
        // 100 * 11 is x 11.
        List<PosInfo> way = [new() { m_x = 1000, m_y = 1000 }, new() { m_x = 100 * x, m_y = 1000 }];
        if (walks) Receive(new GS2U_MoveInfo { m_id = boss.code, m_posInfos = way });
        else Receive(new GS2U_FlyMoveTo { m_id = boss.code, m_posX = x, m_posY = 10 });
        Fight(3);
        Assert.Equal((false, new Vector2(x, 10)), (BattleManager.Instance.Pause, boss.position2d));
        // The cache is static, so it is emptied for the tests that follow.
        PrivateCinematic.UnloadPrivateCinematic();
    }

    [Fact]
    public void A_monster_that_walks_as_soon_as_it_appears_is_not_stopped_by_its_attack()
    {
        var (player, wolf) = (Fighter(4, 2), MonsterCode(1));
        // The three messages arrive with no Fight between them, so walk and attack reach a wolf
        // that has only just appeared.
        Receive(new GS2U_MonsterList { m_info_list = [new() { m_id = wolf, m_dataID = 31, m_x = 10, m_y = 10, m_hp = 9, m_move_speed = 300 }] });
        Receive(new GS2U_MoveInfo { m_id = wolf, m_posInfos = [new() { m_x = 1000, m_y = 1000 }, new() { m_x = 1400, m_y = 1000 }] });
        Receive(new GS2U_UseSkill { m_attackerid = wolf, m_skillid = Bite, m_targetList = [player.code] });
        // The way is 4 long and takes less than 2 at speed 3, so a wolf that was stopped by its
        // bite would be found short of x 14.
        Fight(4);
        Assert.Equal(new Vector2(14, 10), Assert.Single(Scene.monsters).position2d);
    }

    [Fact]
    public void Who_is_teleported_out_of_a_jump_stays_there()
    {
        Table("globalSetup", "Index,Param\nJumpSpeed,3");
        var player = Fighter(4, 2);
        player.JumpTo(new Vector3(18, 0, 2));
        Fight(1);
        // The teleport comes about a quarter into the jump. The 5 after it would suffice to finish
        // that jump, so a leftover of it would carry the player on to x 18.
        Scene.Teleport(new Vector3(5, 0, 15), false);
        Fight(5);
        Assert.Equal(new Vector2(5, 15), player.position2d);
    }

    [Theory, InlineData('o'), InlineData('r'), InlineData('s')]   // by an order, redirected on the way, by the server
    public void After_a_stun_a_walk_goes_on_to_the_next_corner(char ordered)
    {
        var player = Fighter();
        // The walk by the server is tested on another player, who is moved by messages; the other
        // two cases order the own player about.
        Character walker = ordered == 's' ? Stranger(8, 2, 2) : player;
        walker.Speed = 300;
        List<Vector2> way = [new(2, 2), new(6.5f, 9), new(12, 2)];
        // The player is already under way to another goal when it gets the route with the corner.
        if (ordered == 'r')
        {
            walker.MoveTo(new Vector3(2, 0, 8), 0);
            Fight(0.2);
        }
        if (ordered == 's')
        {
            var points = way.ConvertAll(point => new PosInfo { m_x = (int)(point.x * 100), m_y = (int)(point.y * 100) });
            Receive(new GS2U_MoveInfo { m_id = walker.code, m_posInfos = points });
        }
        else walker.MoveTo(way, 0);
        // Stuns the walker twice, from x 9 and from x 10 on. Both lie on the last leg, behind the
        // corner at x 6.5.
        for (var stun = 0; stun < 2; stun++)
        {
            while (walker.position.x < 9 + stun) Fight(0.1);
            walker.UpdateFlag(EServerFlag.Dizzy);
            Fight(0.5);
            var place = walker.position2d;
            walker.UpdateFlag(EServerFlag.None);
            Fight(0.4);
            // Turning back to the corner that was already passed would make x smaller, so x has to
            // grow after the stun without passing the goal at 12.
            Assert.InRange(walker.position.x, place.x + 0.1f, 12);
        }
        Fight(3);
        Assert.Equal(new Vector2(12, 2), walker.position2d);
    }

    [Fact]
    public void A_root_ends_a_walk_which_goes_on_afterwards()
    {
        var player = Fighter();
        player.SetMoveTarget(new Vector2(18, 2), null);
        Fight(0.5);
        player.UpdateFlag(EServerFlag.DisableMove);
        // Lets the flag take effect before the place is noted, or the last bit of the walk would
        // spoil the comparison.
        Fight(0.1);
        var place = player.position2d;
        Fight(2);
        Assert.Equal(place, player.position2d);
        player.UpdateFlag(EServerFlag.None);
        // No new order is given: the walk to (18, 2) has to go on by itself.
        Fight(5);
        Assert.Equal(new Vector2(18, 2), player.position2d);
    }

    /// <summary>
    /// Frozen after 0.6, the wolf stays near 4.5 if the client runs the fight. Otherwise the freeze
    /// does not stop its walk, and it gets to the end at 10.
    /// </summary>
    [Theory, InlineData(true, 4.5f), InlineData(false, 10)]   // the server stops its monsters itself
    public void A_frozen_monster_stands_where_the_client_runs_the_fight(bool clientRun, float endsAt)
    {
        // Overrides what the constructor passed on, and does so before the map rules and the
        // characters of this test are set up.
        IsClientRun = clientRun;
        Rules("TimeLimit", "300");
        Fighter(18, 18);
        var wolf = Wolf(1, 3, 2);
        wolf.MoveTo([new(3, 2), new(10, 2)], 0);
        Fight(0.6);
        wolf.SetSoftControl(ESoftControlType.NoMove, true);
        Fight(4);
        Assert.Equal(endsAt, wolf.position.x, 0.4f);
    }

    /// <summary>
    /// The words are the steps in their order, and a dot lets 0.3 pass. The flag only says that the
    /// player is helping, while the answer also names the friend, so the rescue may begin before
    /// its target is known.
    /// </summary>
    [Theory]
    [InlineData("answer flag")]
    [InlineData("flag answer")]
    [InlineData("flag . answer")]
    [InlineData("mount answer")]
    public void A_rescue_ends_with_the_friend_it_was_for(string order)
    {
        Rules("CorpseRemain,Show", "1,1 1 1 1", EMapAI.Heavy);
        var (player, friend) = (Fighter(), Stranger(8, 3, 2));
        player.SetBaseProp(CharacterBaseAttribute.EquipmentBody, (float)Hero);
        Fight(1);
        foreach (var step in order.Split(' '))
        {
            if (step == "mount") Ride(player);
            if (step == "answer") Receive(new GS2U_ThreeHeavenRescueEventRet { m_objectId = player.code, m_targetId = friend.code, m_state = 1 });
            if (step == "flag") Receive(new GS2U_ActorStateFlagSet { m_actorID = (long)player.code, m_nSetStateFlag = (int)EServerFlag.Help });
            if (step == ".") Fight(0.3);
        }
        Fight(2.5);
        Assert.False(player.IsOnMount());
        // One request with state 3 has to come, for this friend, in whichever order the messages
        // arrived.
        Assert.Equal([(3, friend.code)], Requests<U2GS_ThreeHeavenRescueEvent>().Select(rescue => ((int)rescue.m_state, rescue.m_targetId)));
    }

    [Fact]
    public void Others_see_a_rider_get_off_and_rescue()
    {
        Rules("Show", "1 1 1 1", EMapAI.Heavy);
        Fighter();
        var other = Stranger(8, 5, 2);
        other.SetBaseProp(CharacterBaseAttribute.LowEquipmentBody, (float)Hero);
        other.MountId = 6;
        other.SyncMountState(1);
        Fight(1);
        Assert.True(other.IsOnMount());
        // The flag arrives while the other still sits on its horse, and the message that it got
        // off follows later. Its status is left unset there, which means 0.
        Receive(new GS2U_ActorStateFlagSet { m_actorID = (long)other.code, m_nSetStateFlag = (int)EServerFlag.Help });
        Fight(0.2);
        Receive(new GS2U_MountChangeStatus { m_playerID = other.code, m_move_speed = 500 });
        Fight(0.2);
        Assert.Equal((false, "task1"), (other.IsOnMount(), other.animation!.AnimationName));
    }

    [Fact]
    public void A_rider_gets_off_for_a_herb_and_gathers_it()
    {
        Rules("Show", "1 1 1 1", EMapAI.WildMap);
        Table("Collection", $"ID,Model,Scale,Col_Range,Col_Time,Col_Maxnum\n5,{Stone},10000,2,1000,1");
        var player = Fighter();
        player.SetBaseProp(CharacterBaseAttribute.EquipmentBody, (float)Hero);
        var herb = CharacterUtils.GenerateCode(1, ObjectType.Collection);
        Scene.LoadCollection(new(new LookInfoCollection { m_id = herb, m_dataID = 5, m_x = 3, m_y = 2 }));
        Fight(2);
        Ride(player);
        // The herb is one unit away and the player still rides, so it has to get off before it can
        // gather.
        Receive(new GS2U_CollectStart { m_playerID = player.code, m_collectionID = herb });
        Fight(1.5);
        Assert.False(player.IsOnMount());
        // A single stop, and a successful one: getting off must not break the gathering off.
        Assert.True(Assert.Single(Requests<U2GS_CollectStop>()).m_isSucceed);
    }

    [Fact]
    public void A_rider_eats_at_the_fire_on_foot()
    {
        Rules("Show", "1 1 1 1", EMapAI.GuildCamp);
        Map("field", BonfireTests.Place(0, 10, 10) + BonfireTests.Place(1, 10, 5));
        var player = Fighter();
        player.SetBaseProp(CharacterBaseAttribute.EquipmentBody, (float)Hero);
        Fight(1);
        Ride(player);
        // Seat 0 is at fire 1, the one at (10, 5), which the player has to reach before it can sit
        // down.
        player.GoBonfireAndSit(1, BonfireSeat.FirstPlace, 0);
        Fight(5);
        Assert.Equal((true, false), (player.IsBBQ(), player.IsOnMount()));
        // Ride itself sends no request, so the only one is the message that the player got off.
        Assert.Equal(0, Assert.Single(Requests<U2GS_MountChangeStatus>()).m_mountStatus);
    }

    [Theory, InlineData("cast"), InlineData("jump"), InlineData("photo"), InlineData("photo for which the mount came too late")]
    public void The_server_hears_of_a_rider_who_gets_off(string reason)
    {
        var player = Fighter();
        player.SetBaseProp(CharacterBaseAttribute.EquipmentBody, (float)Hero);
        Fight(1);
        // In the late case the player is still on foot here and mounts only after the photo mode
        // was prepared.
        if (!reason.EndsWith("late")) Ride(player);
        if (reason == "cast") player.UseSkill(Slash, null, 0);
        else if (reason == "jump") player.JumpTo(new Vector3(8, 0, 2));
        else Scene.InitPhotoSetting();
        if (reason == "photo") Scene.PhotoSetting(GameSceneManager.MountsIndex, false);
        else if (reason.EndsWith("late")) Ride(player);
        Fight(1.5);
        // The photo settings are put back before the checks, so the player has to stay on foot
        // after that too.
        Scene.ResetPhotoSetting();
        Assert.False(player.IsOnMount());
        Assert.Equal(0, Assert.Single(Requests<U2GS_MountChangeStatus>()).m_mountStatus);
    }

    [Theory, InlineData(0), InlineData(1)]   // it changes sides while its record is read
    public void A_shape_that_came_before_its_holder_is_taken(byte camp)
    {
        // The effect text holds the type of the effect and then 7, the shape from the
        // constructor's table.
        Table("BuffBase", $"ID,TimePara,EffectType\n1,6000 6000 1 1,{(int)EBuffEffectType.ChangeShape} 7");
        Fighter();
        var code = CharacterUtils.GenerateCode(8, ObjectType.Player);
        Receive(new GS2U_PlayerList { m_info_list = [new() { m_id = code, m_career = 1, m_x = 5, m_y = 2, m_hp = 9, m_maxhp = 9, m_group = camp }] });
        // Follows the player list without a Fight in between, so the buff can come before the
        // player it belongs to has been created. It has to be kept until then.
        Receive(new GS2U_AddBuff { m_id = 77, m_actor_id = code, m_caster_id = code, m_buff_data_id = 1, m_allValidTime = 9 });
        Fight(1);
        Assert.Equal(7u, ((Character)Scene.FindEntity(code)!).TransformID);
    }

    /// <summary>
    /// Puts the player on horse 6 and checks it, so that a later check for being on foot cannot
    /// pass just because nobody ever rode. The callers give the player a body first.
    /// </summary>
    private void Ride(LocalPlayer player)
    {
        player.MountId = 6;
        player.SyncMountState(1);
        Fight(0.5);
        Assert.True(player.IsOnMount());
    }

    [Theory, InlineData(true), InlineData(false)]
    public void Who_comes_late_lies_under_its_stone_or_rescues(bool isDead)
    {
        Rules("CorpseRemain,Show", "1,1 1 1 1", EMapAI.Heavy);
        Fighter();
        // Once with a new object, and once with one that was somebody else before.
        foreach (var id in (int[])[8, 9])
        {
            var code = CharacterUtils.GenerateCode(id, ObjectType.Player);
            Receive(new GS2U_PlayerList
            {
                m_info_list = [new() { m_id = code, m_career = 1, m_x = 5, m_y = 2, m_hp = isDead ? 0ul : 1000, m_maxhp = 1000,
                    m_charState = isDead ? 0 : (int)EServerFlag.Help, m_vehicle_state = VeRazov.Player.DefaultUnCarrierAttributeState }],
            });
            Fight(1);
            var late = (RemotePlayer)Scene.FindEntity(code)!;
            // Health 0 makes the newcomer dead, while the Help flag with full health holds it in
            // MoveBreak, though no death or rescue was ever seen here.
            Assert.Equal((isDead, true), (late.IsDead(), late.IsEntityState((uint)(isDead ? EntityState.Dead : EntityState.MoveBreak))));
            if (isDead) Assert.Equal(Stone, late.ModelId);
            // Gives the object back, so that the second round can receive it again under another
            // code.
            Scene.PostRemove(code);
        }
    }

    /// <summary>
    /// The flag, or in the last row a health of 0, is already in the record, and clip and speed are
    /// what must be seen. Ice differs from the rest in that it stops the clip at speed 0.
    /// </summary>
    [Theory]
    [InlineData(EServerFlag.Dizzy, 9, "yunxuan", 1)]
    [InlineData(EServerFlag.Ice, 9, "idle_city", 0)]
    [InlineData(EServerFlag.Help, 9, "task1", 1)]
    [InlineData(EServerFlag.None, 0, "dead", 1)]
    public void Who_was_struck_before_its_body_came_looks_so_whenever_it_is_seen(EServerFlag flag, uint life, string clip, float speed)
    {
        // On maps with fights, each new body starts its states over.
        Table("Mapsetting", $"""
            ID,MapRes,MapAi,PathGrid,WayPoint,MapInfo_Loc,CorpseRemain,Type
            {Field},field,1,field_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml,1,{(flag == EServerFlag.Help ? 1 : 0)}
            """);
        // These three tables give the newcomer its body: career 1 leads to the suit robe, that to
        // item 107, and that to the model Hero, which has the clips.
        Table("CharacterSwitch", "ID,ModelScal,EquipSuitIndex\n1,1,robe");
        Table("EquipSuit", "Index,Item\nrobe,107");
        Table("EquipBase", $"ID,Part,LowModel\n107,7,{Hero}");
        Fighter();
        var code = CharacterUtils.GenerateCode(8, ObjectType.Player);
        Receive(new GS2U_PlayerList
        {
            m_info_list = [new() { m_id = code, m_career = 1, m_x = 5, m_y = 2, m_hp = life, m_maxhp = 9, m_charState = (int)flag,
                m_mountDataID = 6, m_vehicle_state = VeRazov.Player.DefaultUnCarrierAttributeState }],
        });
        Fight(0.5);
        var other = (RemotePlayer)Scene.FindEntity(code)!;
        // Hiding takes the body away and showing it builds a new one, so the same look is checked
        // once on arrival and once after the return.
        foreach (var detail in (ModelLODLevel[])[ModelLODLevel.Default, ModelLODLevel.Hide, ModelLODLevel.Default])
        {
            other.UserModelLOD = detail;
            Fight(0.5);
            if (detail == ModelLODLevel.Default)
                Assert.Equal((clip, speed), (other.animation!.AnimationName, other.animation.animationState!.Speed));
        }
    }

    [Fact]
    public void A_mount_waits_for_the_end_of_another_shape()
    {
        Fighter();
        var other = Stranger(8, 5, 2);
        other.SetBaseProp(CharacterBaseAttribute.LowEquipmentBody, (float)Hero);
        (other.TransformID, other.MountId) = (7, 6);
        other.SyncMountState(1);
        // The first step sets the shape it already has and merely lets time pass, during which the
        // mount has to wait. Shape 0 ends the change, and then the waiting mount is put on without
        // a new order.
        foreach (var (shape, rides) in (ReadOnlySpan<(uint, bool)>)[(7, false), (0, true)])
        {
            other.TransformID = shape;
            Fight(0.5);
            // State and skin have to agree: neither riding without a horse nor a horse without
            // riding.
            Assert.Equal((rides, rides), (other.IsOnMount(), other.characterSkin!.TryGet(EquipmentType.Mount)?.equip != null));
        }
    }

    [Theory, InlineData(true), InlineData(false)]
    public void Who_is_taken_elsewhere_stays_there(bool hasStopped)
    {
        Fighter();
        var other = Stranger(8, 8, 4);
        other.Speed = 300;
        // The walk is 5 long and takes under 2 at speed 3, so after 0.3 the other is still on its
        // way.
        Receive(new GS2U_MoveInfo { m_id = other.code, m_posInfos = [new() { m_x = 800, m_y = 400 }, new() { m_x = 800, m_y = 900 }] });
        Fight(0.3);
        // Here the place is in hundredths, (8, 5), while the fly move below takes whole units. The
        // stop leaves a short way to go, which must not go on after the fly move.
        if (hasStopped) Receive(new GS2U_StopMove { m_id = other.code, m_posX = 800, m_posY = 500 });
        Receive(new GS2U_FlyMoveTo { m_id = other.code, m_posX = 15, m_posY = 15 });
        Fight(6);
        Assert.Equal(new Vector2(15, 15), other.position2d);
    }

    [Fact]
    public void Who_rode_to_its_wedding_rides_on_after_the_ceremony()
    {
        Table("globalSetupText", "Index,Param,Param2\nCinematicWedding,\"field,Vow\",41; 42");
        // The test steps the cinematic by hand, so it creates the manager itself.
        UniCinematic.CinematicManager.Create();
        var player = Fighter(4, 2);
        player.SetBaseProp(CharacterBaseAttribute.EquipmentBody, (float)Hero);
        Fight(1);
        Ride(player);
        LuaCallCS.SetWeddingInfo(player.code, "Ilka", 2);
        var cinematics = UniCinematic.CinematicManager.Instance;
        cinematics.LoadCinematic(CinematicTest.Cinematic("field", "clip Vow\nactor He Npc 41\n15 place 7 0 7"));
        cinematics.InitCinematic("Vow", null, null, true);
        cinematics.StartCinematic(-1, true);
        cinematics.UpdateCinematic(0.1f);
        // During the ceremony the player belongs to the cinematic and is off its horse; the ride
        // has to be remembered meanwhile.
        Assert.Equal((true, 0), (player.IsCinematicCharacter, player.MountState));
        // This step reaches past the end of the clip, which gives the player back and restores the
        // mount state of 1.
        cinematics.UpdateCinematic(1);
        Assert.Equal((false, 1), (player.IsCinematicCharacter, player.MountState));
    }
}
