/*
 * Plays the server's part in an escort and checks what the client does with the player, its car
 * and its passengers. Most tests place a player with Fighter, get a car from OwnCar, let Answer
 * grant boarding or getting off, and let time pass with Fight before they look at the scene.
 * Tables, maps and prefabs that a test changes are written before the player or car that uses them
 * is made. Requests yields what the client sent since it was last asked, and Noted what the
 * scripts were told.
 */
using Mirad.Engine;
using Mirad.Maths;
using Network.Messages;
using UniCinematic;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

public sealed class ConvoyTests : CarTest
{
    private const uint Merchant = 60;

    public ConvoyTests()
    {
        // The first number of Convoy_waypoint1 is the map, the others are way points in driving
        // order: (5, 5), (5, 20), (20, 20).
        Table("globalSetupText", $"Index,Param,Param2\nConvoy_waypoint1,,{Field} 0 1 2\nCar_soulball,Prefabs/VFX/Social/soulball,10");
        Table("Npc", $"ID,type,modelid,multiple\n{Merchant},1,11,100");
        // Each note records its name with the argument of the call, so boarding and getting off
        // show up as "status0 status1".
        Scripts("""
            FourSeaEscortManager = { ConvoyBattleStatus = note "status", CompleteConvoyResult = note "delivered", ShowOnCarrierCDTime = note "wait" }
            """);
    }

    /// <summary>
    /// Gives the player an escort and returns its car. The result is null while a cinematic holds
    /// the car back, in spite of the mark that says otherwise.
    /// </summary>
    private ConvoyCar OwnCar(LocalPlayer player)
    {
        // The vehicle record comes first and builds nothing yet; the escort data that follows lets
        // the car appear.
        Assert.Null(Announce(player.code));
        Receive(new GS2U_convoyTransData
        {
            m_playerID = player.code, m_recMapDataID = Field, m_comMapDataID = Field, m_comNpcDataID = Merchant,
            m_recVehicleNpcID = 8
        });
        Fight(0.5);
        return player.LocalConvoyCar!;
    }

    /// <summary>
    /// The server's reply to a request to board (state 0) or to get off (state 1). Any result but 0
    /// is a refusal.
    /// </summary>
    private static void Answer(Player player, byte state, uint result = 0) =>
        Receive(new GS2U_PlayerVehicleChangeState { m_playerID = player.code, m_mapDataID = Field, m_state = state, m_result = result });

    [Fact]
    public void A_player_boards_is_driven_round_the_corner_and_delivers()
    {
        var player = Fighter(18, 3);
        var car = OwnCar(player);
        Fight(1);
        Assert.Equal(new Vector2(5, 3), car.position2d);
        // The second call must not send another request while the first is unanswered, hence the
        // Single below.
        player.OnCarrier();
        player.OnCarrier();
        Assert.Equal(0, Assert.Single(Requests<U2GS_requestVehicleState>()).m_state);

        Answer(player, 0);
        // The car is 13 metres away, so after 0.3 seconds the player is still walking towards it
        // and not yet shown inside.
        Fight(0.3);
        Assert.True(player.IsMoveState() && !player.IsOnConvoyCarVisual());
        // Thirteen seconds in small steps record the path, since the end position alone would not
        // tell whether the corner was cut.
        var passed = new List<Vector2>();
        for (var i = 0; i < 130; i++)
        {
            Fight(0.1);
            passed.Add(car.position2d);
        }
        Assert.True(player.IsOnConvoyCarVisual());
        // A straight line from (5, 3) to (20, 20) has x near 13 at y = 12, so a point with x below
        // 7 and y above 12 proves the way round by (5, 20).
        Assert.Contains(passed, at => at is { x: < 7, y: > 12 });
        Assert.InRange(Vector2.Distance(car.position2d, new(20, 20)), 0, 5.1f);
        Assert.Equal(car.position2d, player.position2d);
        Assert.Contains(Requests<U2GS_MoveTo>(), move => move.m_id == car.code);

        Receive(new GS2U_NpcList
        {
            m_info_list = [new() { m_id = CharacterUtils.GenerateCode(1, ObjectType.Npc), m_dataID = (ushort)Merchant,
            m_x = 22, m_y = 22 }]
        });
        // The request goes out once the merchant is near. Result 1 refuses it, and within the next
        // 11 seconds it has to be sent once more.
        foreach (var seconds in (int[])[1, 11])
        {
            Fight(seconds);
            Assert.Equal(Merchant, Assert.Single(Requests<U2GS_CompleteConvoy>()).m_npcID);
            Receive(new GS2U_CompleteConvoyResult { m_result = 1 });
        }
        // Without m_result this is success: the car goes, and the player must be visible again and
        // on its feet.
        Receive(new GS2U_CompleteConvoyResult { m_npcID = Merchant });
        Assert.Empty(Scene.carriers);
        Assert.True(player.HasFlag(ECharacterFlag.Render) && !player.IsOnConvoyCar());
        Assert.Equal("status0 status1 delivered", Noted);
    }

    [Fact]
    public void A_car_waits_where_its_player_got_off_and_goes_on_from_there()
    {
        var player = Fighter(6, 3);
        var car = OwnCar(player);
        // A walk is under way when the permission arrives; boarding has to replace it, or the
        // player would go on towards (30, 3).
        player.SetMoveTarget(new(30, 3), null);
        Answer(player, 0);
        Fight(2.5);
        Answer(player, 1);
        Fight(0.3);
        var stop = car.position2d;
        Fight(1);
        Assert.Equal(stop, car.position2d);
        // The player is set down beside the car, neither in the middle of it nor far off.
        Assert.InRange(player.GetDistance2d(car.position), 0.9f, 1.6f);

        Answer(player, 0);
        Fight(1.2);
        // The car goes on from its stop: it gains at least a metre, and no more than 1.2 seconds
        // of driving allow.
        Assert.InRange(car.position2d.y - stop.y, 1, 6);
    }

    [Fact]
    public void Who_is_called_away_on_the_way_to_its_car_stands_where_the_server_says()
    {
        var player = Fighter(16, 3);
        OwnCar(player);
        Answer(player, 0);
        Fight(0.3);
        // The order arrives while the player is still walking to the car. It has to cancel both
        // the walk and the boarding, otherwise the player would leave (30, 30) again.
        Receive(new GS2U_FlyMoveTo { m_id = player.code, m_posX = 30, m_posY = 30 });
        Fight(2);
        Assert.Equal((false, new Vector2(30, 30)), (player.IsOnConvoyCar(), player.position2d));
    }

    [Fact]
    public void Who_gets_off_inside_a_barrier_steps_out_of_it()
    {
        var player = Fighter(6, 3);
        var car = OwnCar(player);
        Answer(player, 0);
        Fight(2.5);
        // The barrier reaches 3 metres round the car, while getting off normally puts the player
        // about a metre from it. That spot is blocked, so a free one further out has to be found.
        Scene.navigator!.EnableBlocker(Scene.navigator.AddCircleBlocker(car.position2d, 3));
        Answer(player, 1);
        Fight(0.3);
        Assert.False(Scene.navigator.IsBlocked(player.position.x, player.position.z, true));
    }

    [Fact]
    public void A_car_casts_its_skill_and_drives_on()
    {
        var player = Fighter(6, 3);
        var car = OwnCar(player);
        car.InitSkillList([(int)Slash]);
        Answer(player, 0);
        Fight(1);
        car.UseSkill(Slash, null, 0);
        Fight(0.5);
        var cast = car.position2d;
        // The attacker is the car, not the player who sits in it.
        Assert.Equal(car.code, Assert.Single(Requests<U2GS_UseSkill>()).m_attackerid);
        Fight(2);
        // The cast interrupts the drive; two seconds later the car must be moving again and more
        // than 3 metres past the place of the cast.
        Assert.True(car.IsEntityState((uint)EntityState.Move) && car.position2d.y > cast.y + 3);
    }

    [Fact]
    public void A_skill_that_can_be_cast_on_the_move_does_not_stop_the_car()
    {
        Write("resources/Prefabs/Cars/Whole_car.tree.xml", """<Animation><Clip name="attack"><K v="scale" k="0:1 1:1"/></Clip></Animation>""");
        // CanMove is the last column. With 1 there the car may not halt for the cast.
        Table("SkillActionnew", $"ID,SkillType,Animations,DurationTimes,FaceToTarget,CanMove\n{Slash},1,\"attack,1,1\",1,0,1");
        var player = Fighter(6, 3);
        var car = OwnCar(player);
        car.InitSkillList([(int)Slash]);
        Answer(player, 0);
        Fight(1);
        var start = car.position2d.y;
        car.UseSkill(Slash, null, 0);
        Fight(0.8);
        // A car that stopped for part of the 0.8 seconds would fall short of 2.5 metres.
        Assert.InRange(car.position2d.y - start, 2.5f, 4.1f);
        Fight(1);
        // The skill has to end by itself even though the movement was never interrupted.
        Assert.Equal((true, null), (car.IsEntityState((uint)EntityState.Move), car.CurrentSkill));
        Assert.Single(Requests<U2GS_UseSkill>());
    }

    [Theory, InlineData(true), InlineData(false)]
    public void A_jump_pad_or_a_door_leaves_passengers_in_their_car(bool isDoor)
    {
        // Door and pad both lead to (30, 30), and both stand at (5, 8) on the car's way from (5,
        // 3) to (5, 20).
        Table("Dungeon_Teleport", "ID,Type,Range,Scale,TeleportPosition\n4,3,2,10000,30 30");
        // The pad belongs to the map, so it is written before the player enters; the door is
        // announced by the server and comes afterwards.
        if (!isDoor) Map("field", MapText.Element("JumpTrigger", "Pad", 5, 8, MapText.Point("m_targetPosition", 30, 0, 30)));
        var player = Fighter(6, 3);
        if (isDoor) Receive(new GS2U_TeleporterList { m_teleporterList = [new() { m_id = 5, m_dataID = 4, m_x = 5, m_y = 8 }] });
        var car = OwnCar(player);
        Answer(player, 0);
        Fight(4);
        // Being past z = 10 shows that the car drove over the trigger; without this the remaining
        // checks could pass for a car that never got there.
        Assert.True(player.position.z > 10);
        Assert.InRange(player.GetDistance2d(car.position), 0, 0.6f);
        Assert.Empty(Requests<U2GS_FlyMoveTo>());
    }

    [Fact]
    public void A_player_who_dresses_or_gets_a_pet_in_its_car_stays_inside()
    {
        Rules("Show", "1 1 1 1");
        Table("HallowsBaseNew", "ID,Model,BaseModel,Element\n11,13,13,1");
        Table("PetBase", "ID,Model,BaseModel\n3,13,13");
        var player = Fighter(6, 3);
        player.InitRelic([11], false);
        Assert.NotNull(player.Relics!.Shown);
        OwnCar(player);
        Answer(player, 0);
        Fight(1);
        // Boarding puts the shown relic away.
        Assert.Null(player.Relics.Shown);
        // The new body replaces the player's model while it sits inside, and the pet is made there
        // too. Neither may become visible through being new: the player stays in the car and the
        // pet on the hidden layer.
        player.SetBaseProp(CharacterBaseAttribute.EquipmentBody, 13f);
        player.CreatePet(3);
        player.SetShowPet();
        Fight(0.5);
        Assert.Equal((13, true, LayerUtils.Hide), (player.ModelId, player.IsOnConvoyCarVisual(), player.Pet!.Layer));
        Answer(player, 1);
        Fight(0.3);
        // Getting off brings both back, each to its own layer.
        Assert.Equal((LayerUtils.LocalPlayer, LayerUtils.RemotePlayer), (player.Layer, player.Pet.Layer));
    }

    [Fact]
    public void A_player_stays_inside_its_car_while_a_boss_enters()
    {
        Table("MonsterBase", """
            ID,Name,Type,MonsterType,Model,ModelScal,Camp,DieEffect,AttrBase,BornCinematicsPath
            31,boss,0 0,4,13,1,2,999,1 1000,Enter
            """);
        var player = Fighter(6, 3);
        OwnCar(player);
        Answer(player, 0);
        Fight(1);
        // The clip has the name in BornCinematicsPath and is cached under the monster's ID, so the
        // boss finds its entrance without loading a file.
        var entrance = new PrivateCinematic();
        entrance.LoadCinematic(CinematicTest.Cinematic("map", "clip Enter\ncamera\n20 place 0 1 4"));
        PrivateCinematic.CachePrivateCinematic(31, entrance);
        Wolf(1, 20, 9);
        // The entrance pauses the fight at once. Neither its start nor its end may take the
        // passenger out of the car.
        Assert.Equal((true, true), (BattleManager.Instance.Pause, player.IsOnConvoyCarVisual()));
        Fight(2);
        Assert.Equal((false, true), (BattleManager.Instance.Pause, player.IsOnConvoyCarVisual()));
        // The cache is reached through the class, not through the scene, so it is emptied here
        // before other tests run.
        PrivateCinematic.UnloadPrivateCinematic();
    }

    [Fact]
    public void A_passenger_does_not_get_its_controls_back_from_a_cinematic()
    {
        UniCinematic.CinematicManager.Create();
        var player = Fighter(6, 3);
        OwnCar(player);
        UniCinematic.CinematicManager.Instance.LoadCinematic(CinematicTest.Cinematic("field", "clip Intro\ncamera\n30 zoom 20"));
        Answer(player, 0);
        Fight(1);
        Assert.True(Scene.TryStartCinematic("Intro"));
        Fight(2);
        // Cinematic and ride both hold the controls. The end of the cinematic gives up its own
        // hold, and the ride's lasts until UnCarrier.
        Assert.True(UniCinematic.CinematicManager.Instance.IsCinematicEnd() && player.InputHold.IsHeld);
        player.UnCarrier();
        Assert.False(player.InputHold.IsHeld);
    }

    [Fact]
    public void Who_stands_in_for_the_car_stays_away_after_a_photo()
    {
        // Npc 8 is the m_recVehicleNpcID that OwnCar sends, so this driver is hidden once the
        // player has its car.
        Table("Npc", "ID,type,modelid,multiple\n8,1,11,100");
        Map("field", MapText.Element("NpcStub", "Driver", 4, 4, MapText.Number("m_id", 1) + MapText.Number("m_dataId", 8)));
        OwnCar(Fighter(6, 3));
        var driver = Scene.entities!.FindAll<Npc>().Single();
        Scene.InitPhotoSetting();
        // Leaving photo mode shows characters again, but must leave out one that was hidden for
        // another reason.
        Scene.ResetPhotoSetting();
        Assert.False(driver.HasFlag(ECharacterFlag.Render));
    }

    [Fact]
    public void A_player_who_dies_in_its_car_falls_out_and_keeps_it()
    {
        var player = Fighter(6, 3);
        var car = OwnCar(player);
        Answer(player, 0);
        Fight(1);
        player.Dead();
        // Death ends the ride, not the escort: LocalConvoyCar still refers to the same car, so the
        // player can board it again.
        Assert.Equal((false, car, "status0 status1"), (player.IsOnConvoyCar(), player.LocalConvoyCar, Noted));
    }

    [Fact]
    public void Who_is_revived_in_the_moment_of_its_death_stands_beside_its_car()
    {
        Table("DieEffect", "ID,DieAnimation,DeadVFXDelay\n999,dead,2");
        var player = Fighter(6, 3);
        OwnCar(player);
        Answer(player, 0);
        Fight(1);
        Receive(new GS2U_Dead { m_deadActorCode = player.code });
        // Just 0.05 seconds pass, so the revival arrives while the death is still being played.
        // What remains of it must not hide the player, hold its controls or move it away from (14,
        // 5).
        Fight(0.05);
        Receive(new GS2U_PlayerRebornResult { m_playerID = player.code, m_x = 14, m_y = 5 });
        Fight(1);
        Assert.Equal((false, true, false, new Vector2(14, 5)),
            (player.IsOnConvoyCar(), player.HasFlag(ECharacterFlag.Render), player.InputHold.IsHeld, player.position2d));
    }

    [Fact]
    public void An_escort_that_ends_in_a_cinematic_leaves_no_car_behind_that_came_in_it()
    {
        UniCinematic.CinematicManager.Create();
        var player = Fighter(6, 3);
        UniCinematic.CinematicManager.Instance.LoadCinematic(CinematicTest.Cinematic("field", "clip Intro\ncamera\n30 zoom 20"));
        Assert.True(Scene.TryStartCinematic("Intro"));
        // The car is not built during the cinematic, and permission to board and the end of the
        // escort arrive before it is. When the cinematic is over, none of the three may still take
        // effect.
        Assert.Null(OwnCar(player));
        Answer(player, 0);
        Receive(new GS2U_CompleteConvoyResult { m_npcID = Merchant });
        Fight(3);
        Assert.Equal((0, false, false), (Scene.carriers.Count, player.IsOnConvoyCar(), player.InputHold.IsHeld));
    }

    [Theory]
    [InlineData(156024, "wait", 0)]
    [InlineData(156025, "", 1)]
    [InlineData(7, "", 0)]
    public void A_refused_player_stays_on_its_feet(uint result, string heard, int rescues)
    {
        var player = Fighter(35, 35);
        OwnCar(player);
        Answer(player, 0, result);
        Fight(1);
        Assert.False(player.IsOnConvoyCar());
        // One refusal is told to the scripts as a waiting time, one makes the client ask for the
        // car's rescue, and another has no such effect.
        Assert.Equal((heard, rescues), (Noted, Requests<U2GS_requestRescueVehicle>().Count));
    }

    [Fact]
    public void A_battered_car_keeps_some_health_and_its_animal()
    {
        var car = (LocalConvoyCar)OwnCar(Fighter());
        Assert.Equal((false, (1, 2)), (car.IsDestoryed, car.Skills));
        // A second record for the same car updates it instead of building another.
        Announce(car.hostCode, health: 100);

        // Health 100 of 1000 is raised to the floor of 30 percent, 300. That is under 40 percent,
        // so the Wreck is shown at scale 0.9; it is also under 50 but not under 20 percent, so the
        // skills are 3 and 4.
        Assert.Equal((300, true, Wreck, 0.9f, (3, 4)), (car.BattleHp, car.IsDestoryed, car.ModelId, car.BodyScale, car.Skills));
        // The animal hangs on a slot of the model, so the change to the wreck has to carry it
        // over.
        Assert.True(ZuzOzidi.SlotTool.FindSlotTransform(car.transform!.Find("slot_zuoqi")!, "Horns") is { GameObject.ActiveInHierarchy: true });
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_stranger_rides_with_its_car_whichever_came_first(bool carFirst)
    {
        Table("Character_Ambit", "Index,ID,Quality\n1_0,1,0");
        Fighter();
        var code = CharacterUtils.GenerateCode(9, ObjectType.Player);
        // With carFirst the car's record arrives while its host is unknown, and the later Announce
        // repeats it; otherwise the rider is there first. Both must end with one passenger.
        if (carFirst) Announce(code);
        var rider = Stranger(9, 5, 3, Player.DefaultOnCarrierAttributeState);
        var car = Announce(code)!;
        // Positions are sent in hundredths of a metre: 500 and 900 mean (5, 9).
        Receive(new GS2U_MoveInfo { m_id = car.code, m_posInfos = [new() { m_x = 500, m_y = 300 }, new() { m_x = 500, m_y = 900 }] });
        Fight(2);
        Assert.Equal((new Vector2(5, 9), 1, true), (rider.position2d, car.GetCarrierPassengerNum(), rider.IsOnConvoyCarVisual()));

        Scene.PostRemove(car.code);
        Assert.True(rider.HasFlag(ECharacterFlag.Render) && !rider.IsOnConvoyCar());
    }


    [Theory]
    [InlineData("0 1 2", true)]
    [InlineData("9 0 1", true)]     // the lost point lies before the nearest
    [InlineData("0 9 1", false)]
    [InlineData("", false)]
    public void A_car_needs_the_way_points_that_are_still_to_come(string wayPoints, bool drives)
    {
        // Way point 9 does not exist on the field. The car stands nearest to point 0, so a gap
        // before 0 does no harm, while "0 9 1" breaks the way ahead.
        Table("globalSetupText", $"Index,Param,Param2\nConvoy_waypoint1,,{Field} {wayPoints}\nCar_soulball,Prefabs/VFX/Social/soulball,10");
        var player = Fighter(6, 3);
        var car = OwnCar(player);
        Answer(player, 0);
        Fight(2);
        // The player is seated in every case; what differs is whether the car gets beyond y = 5.
        Assert.Equal((true, drives), (player.IsOnConvoyCar(), car.position2d.y > 5));
    }

    [Fact]
    public void A_car_outlasts_the_stranger_who_rode_in_it_and_takes_it_back()
    {
        Table("Character_Ambit", "Index,ID,Quality\n1_0,1,0");
        Fighter();
        var code = Stranger(9, 5, 3, Player.DefaultOnCarrierAttributeState).code;
        var car = Announce(code)!;
        Scene.PostRemove(code);
        Fight(0.5);
        // The car forgets the host's object but keeps its code, by which it recognises the same
        // player on return.
        Assert.Equal((null, code, 0), (car.host, car.hostCode, car.GetCarrierPassengerNum()));
        Assert.Same(Stranger(9, 5, 3), car.host);
    }

    [Fact]
    public void At_a_gate_the_player_gets_off_and_has_its_car_sent_after_it()
    {
        var player = Fighter(6, 3);
        OwnCar(player);
        // On foot the call does nothing and returns false; from inside the car it asks for the
        // transfer and ends the ride.
        Assert.False(player.StartConvoyTeleport());
        Answer(player, 0);
        Fight(1);
        Assert.True(player.StartConvoyTeleport());
        Assert.Single(Requests<U2GS_readyTransferVehicle>());
        Assert.False(player.IsOnConvoyCar());
    }
}
