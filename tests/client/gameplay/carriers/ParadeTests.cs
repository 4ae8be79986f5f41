/*
 * Plays the server's part in a wedding parade: a first car with bride and groom, a cart that
 * follows it, and MarryCruiseManager, which links both to the way points. Begin announces a
 * parade, Drive moves the first car with movement messages, and Reached reports a way point, which
 * is what sets off pauses and the end. The local player is the groom unless a test passes another
 * one to Begin; then it is a guest. Fight gives the scene time to react between messages.
 */
using Mirad.Maths;
using Network.Messages;
using VeRazov;
using Xunit;
using static VeRazov.EMarryCruiseState;

namespace Mirad.Tests;

public sealed class ParadeTests : CarTest
{
    /// <summary>
    /// Row numbers of the LoveCruise table below.
    /// </summary>
    private const uint OnOneMap = 1, OverTwoMaps = 3, ToTheLastPoint = 4;

    private readonly LocalPlayer _groom;
    private readonly RemotePlayer _bride;

    public ParadeTests() : base("UI/Fx_UI_wedding_xunyouzhng", "UI/Fx_UI_wedding_huaban", "common/scene_disappear_01", "rocket")
    {
        Table("Mapsetting", $"""
            ID,MapRes,MapAi,PathGrid,WayPoint,MapInfo_Loc
            {Town},town,999,town_PathGrid.bytes,town_wayPoint.bytes,town_MapInfo.xml
            {Field},field,5,field_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml
            """);
        // The first parade ends at way point 2 although its way goes on to 3, and it stops for
        // 2000 milliseconds at point 1 for boxes. Its cart follows 2 metres to the right and 4
        // behind. The third runs over points 0 and 1 of each map.
        Table("LoveCruise", $"""
            ID,FemaleCar,Oxcart,NPC_CD,MoveWayPoint,EndPoint,CruiseBox,BoxPoint,FW_VFX,FW_Param,FW_Param2
            {OnOneMap},{Coach} 0 0 0,{Coach} 5 2 0 2 -4,0.1,{Field} 0 1 2 3,2 0,0 0 0 2000,{Field} 1
            {ToTheLastPoint},{Coach} 0 0 0,,0.1,{Field} 0 1 2,2 0
            {OverTwoMaps},{Coach} 0 0 0,,0.1,{Field} 0 1; {Town} 0 1,9 0,,,rocket | ,60000 0,100 2 5; 50000 0 0
            """);
        Scripts("FBProg = { U2GS_RequestEnterMap = note 'enter' }");
        MarryCruiseManager.Create();
        _groom = Fighter();
        _bride = Stranger(9, 3, 3);
    }

    /// <summary>
    /// Read anew at each use. Head may be used while a parade is on; once it has ended there is no
    /// first car to return.
    /// </summary>
    private static MarryCruiseManager Parade => MarryCruiseManager.Instance;
    private static HeadWeddingCar Head => Parade.HeadWeddingCar!;
    private static WeddingCar Cart => (WeddingCar)Scene.FindEntity(CarCode(2))!;

    /// <summary>
    /// Announces the parade with CarCode(1) as first car and CarCode(2) as cart, then waits until
    /// they are built. wayPoint is the last point reached, -1 for none; stage is the position of
    /// the current map in the parade's list.
    /// </summary>
    private void Begin(uint parade, int wayPoint = -1, float x = 5, float z = 5, Player? groom = null, int stage = 0)
    {
        Receive(new GS2U_sendCruiseInfo
        {
            m_mapIndex = (ushort)stage,
            m_bridegroomID = (groom ?? _groom).code, m_brideID = _bride.code, m_bride_object_id = CarCode(1),
            m_cruise_id = parade, m_way_point = wayPoint, m_x = x, m_y = z,
            m_ox_list = [new() { m_objectID = CarCode(2), m_dataID = Coach }],
        });
        Fight(1.5);
    }

    /// <summary>The server moves the first car, a second's way at a time.</summary>
    private void Drive(float x, float z)
    {
        // The car may vanish on the way when its arrival ends the parade, so the loop looks it up
        // each time. The limit of 30 keeps a car that cannot arrive from blocking the test.
        for (var left = 30; left > 0 && Parade.HeadWeddingCar is { } head && head.position2d != new Vector2(x, z); left--)
        {
            // Each message starts where the car stands now. MoveTowards goes no further than the
            // target, so the last step lands exactly on it.
            var (at, next) = (Head.position2d, Vector2.MoveTowards(Head.position2d, new(x, z), 4));
            Receive(new GS2U_MoveInfo { m_id = Head.code, m_posInfos = [Point(at), Point(next)] });
            Fight(0.5);
        }

        static PosInfo Point(Vector2 at) => new() { m_x = (int)MathF.Round(at.x * 100), m_y = (int)MathF.Round(at.y * 100) };
    }

    /// <summary>
    /// The length is measured along the way from point 0: 15 at (5, 20) and 30 at (20, 20).
    /// </summary>
    private static void Reached(int wayPoint, float length) =>
        Receive(new GS2U_broadcastWayPoint { m_objectID = CarCode(1), m_wayPoint = wayPoint, m_length = length });

    [Fact]
    public void The_couple_rides_ahead_of_its_cart_pauses_for_boxes_and_gets_off_at_the_end()
    {
        Begin(OnOneMap);
        // At the start the cart's place would be 4 metres before the beginning of the way, so it
        // is kept far outside the field.
        Assert.Equal(-1000, Cart.position.x);
        // Passengers cannot be steered until the parade is over.
        Assert.False(_groom.SetMoveTarget(new(9, 9), null));

        Drive(5, 16);
        Fight(0.2);
        // Each sits half a metre from the middle of the car, as the seats in its prefab say.
        Assert.Equal((new Vector2(4.5f, 16), new Vector2(5.5f, 16)), (_bride.position2d, _groom.position2d));
        // Four metres behind (5, 16) and 2 to the right of a car heading up the field is (7, 12).
        Assert.InRange(Vector2.Distance(Cart.position2d, new(7, 12)), 0, 1.5f);

        Drive(5, 20);
        Reached(1, 15);
        Fight(1.5);
        // After 1.5 of the 2 seconds cart and groom still pause; one second later they are moving.
        Assert.Equal((MarryCruisePause, MarryCruisePause), (Cart.GetCruiseState(), _groom.cruiseState));
        Fight(1);
        Assert.Equal(MarryCruiseMoving, Cart.GetCruiseState());

        Drive(20, 20);
        Reached(2, 30);
        Fight(3);
        Assert.Empty(Scene.carriers);
        // A height of 0 shows that the groom came down from his seat and was not left hanging at
        // its level.
        Assert.Equal((None, None, false, 0), (_groom.cruiseState, _bride.cruiseState, Parade.IsOnCurising, MathF.Round(_groom.position.y)));
        Assert.True(_groom.SetMoveTarget(new(9, 9), null));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_groom_leaves_his_escort_or_his_horse_and_his_way_for_the_parade(bool hasEscort)
    {
        if (hasEscort)
        {
            Receive(new GS2U_convoyTransData { m_playerID = _groom.code, m_recMapDataID = Field });
            Announce(_groom.code);
            // State is left at 0, so the groom boards his escort car.
            Receive(new GS2U_PlayerVehicleChangeState { m_playerID = _groom.code, m_mapDataID = Field });
        }
        else
        {
            Table("MountBaseNew", "ID,Model,Idle,Run\n6,11,idle,run");
            _groom.MountId = 6;
            _groom.SyncMountState(1);
            // The walk to (30, 30) is still going on when the parade begins and has to be dropped
            // with the horse.
            _groom.SetMoveTarget(new(30, 30), null);
        }
        Fight(1);
        Assert.Equal((hasEscort, !hasEscort), (_groom.IsOnConvoyCar(), _groom.MountState > 0));
        Begin(OnOneMap);
        // The request to dismount goes out in both cases, once.
        Assert.Equal(0, Assert.Single(Requests<U2GS_MountChangeStatus>()).m_mountStatus);
        Assert.Equal((false, true), (_groom.IsOnConvoyCar(), _groom.HasFlag(ECharacterFlag.Render)));
        Receive(new GS2U_WeddingEscortFinishNotify { m_playerID1 = _groom.code, m_playerID2 = _bride.code });
        Fight(4);
        // The end notice puts the groom at end point 2, although the first car was never driven
        // there.
        Assert.Equal(new Vector2(20, 20), _groom.position2d);
    }

    [Fact]
    public void A_guest_who_mounts_during_the_parade_is_seen_on_the_mount_afterwards()
    {
        Table("MountBaseNew", "ID,Model,Idle,Run\n6,11,idle,run");
        var guest = Stranger(8, 4, 4);
        guest.MountId = 6;
        Begin(OnOneMap);
        guest.SyncMountState(1);
        Fight(0.5);
        // The mount is remembered but not shown during the parade, so it can appear afterwards
        // without another message.
        Assert.Equal(0, guest.MountState);
        Receive(new GS2U_WeddingEscortFinishNotify { m_playerID1 = _groom.code, m_playerID2 = _bride.code });
        Fight(4);
        Assert.Equal(1, guest.MountState);
    }

    [Fact]
    public void A_pet_that_the_groom_gets_on_the_way_is_not_seen_before_the_end()
    {
        Table("Mapsetting", $"""
            ID,MapRes,MapAi,PathGrid,WayPoint,MapInfo_Loc,Show
            {Field},field,5,field_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml,1 1 1 1
            """);
        Table("PetBase", "ID,Model,BaseModel\n3,13,13");
        // The constructor has already entered the field with the earlier table, so the loaded
        // settings are dropped and the map is entered again to make Show count.
        ConfigManager.UnLoad();
        Enter(Field, 5, 5);
        Begin(OnOneMap);
        Fight(4);
        _groom.CreatePet(3);
        Fight(0.5);
        Assert.Equal(LayerUtils.Hide, _groom.Pet!.Layer);
        // Leaving the parade state by itself has to bring the pet back into view.
        _groom.SetCruiseState(None, null);
        Assert.Equal(LayerUtils.RemotePlayer, _groom.Pet.Layer);
    }

    [Theory]
    [InlineData(false, "")]
    [InlineData(true, "")]
    [InlineData(true, "leaves")]
    [InlineData(true, "leaves and returns")]
    public void Groom_and_guests_see_the_bride_get_off_at_the_last_way_point(bool isGuest, string view)
    {
        Begin(ToTheLastPoint, wayPoint: 0, groom: isGuest ? Stranger(8, 4, 4) : null);
        // The server takes the bride out of sight while she is a passenger. The parade still needs
        // her, so her removal waits until she gets off.
        if (view.Contains("leaves")) Receive(new GS2U_ActorDisapearList { m_info_list = [_bride.code] });
        Drive(5, 20);
        // Her return withdraws the waiting removal, and the same object stays in use.
        if (view.Contains("returns")) Stranger(9, 5, 20);
        Drive(20, 20);
        Fight(3);
        // Standing at the last point does not end the parade; that takes the report in Reached.
        Assert.Equal((_bride, MarryCruiseMoving), (Scene.FindEntity(_bride.code), _bride.cruiseState));
        Reached(2, 30);
        Fight(3);
        // The view decides whether she is still there: gone if she left for good, otherwise on the
        // map and free of the parade.
        Assert.Equal((view == "leaves" ? null : _bride, None, false), (Scene.FindEntity(_bride.code), _bride.cruiseState, Parade.IsOnCurising));
    }

    [Fact]
    public void At_the_end_of_a_map_the_couple_asks_for_the_next()
    {
        Begin(OverTwoMaps);
        // (5, 20) is the last of this map's points in the parade, so arriving there asks for the
        // transfer.
        Drive(5, 20);
        Assert.Single(Requests<U2GS_readyTransCruise>());
        // A refusal must be followed by one new request within 11 seconds; success then lets the
        // script enter the next map.
        Receive(new GS2U_readyTransCruiseResult { m_result = 1 });
        Fight(11);
        Assert.Single(Requests<U2GS_readyTransCruise>());
        Receive(new GS2U_readyTransCruiseResult());
        Assert.Equal($"enter{Town}", Noted);

        // The groom stays hidden between leaving the first car and arriving in the town, where the
        // parade state is gone too.
        Assert.False(_groom.HasFlag(ECharacterFlag.Render));
        Enter(Town, 5, 5);
        Assert.True(_groom.HasFlag(ECharacterFlag.Render) && !_groom.IsMarryCruiseState());
    }

    [Fact]
    public void Whoever_stays_on_the_map_sees_the_couple_return_and_the_next_parade()
    {
        Scripts("MarryManager = { HideOrShowMainPanelInWedding = note 'panels' }");
        var groom = Stranger(8, 4, 4);
        Begin(OverTwoMaps, wayPoint: 0, groom: groom);
        Drive(5, 20);
        Fight(0.5);
        // For those who stay behind, the parade is over at the end of the map; the panels are
        // switched twice, at its beginning and its end.
        Assert.Equal((false, 0, "panels panels"), (Parade.IsOnCurising, Scene.carriers.Count, Noted));

        var bride = Stranger(9, 3, 3);
        bride.SyncMountState(1);
        Fight(0.5);
        // The returning bride is an ordinary player again, so unlike during the parade she is
        // removed as soon as the server says so.
        Assert.Equal(None, bride.cruiseState);
        Receive(new GS2U_ActorDisapearList { m_info_list = [bride.code] });
        Fight(0.5);
        Assert.Null(Scene.FindEntity(bride.code));

        Begin(OverTwoMaps, wayPoint: 0, groom: Stranger(8, 4, 4));
        Assert.NotNull(Parade.HeadWeddingCar);
    }

    [Fact]
    public void A_parade_on_another_map_does_not_keep_the_next_one_away()
    {
        // Stage 1 is the second map of the list, which is not the field, so nothing may start or
        // be left in the way of the next parade.
        Begin(OverTwoMaps, stage: 1);
        Assert.False(Parade.IsOnCurising);
        Begin(OnOneMap);
        Assert.Equal(CarCode(1), Head.code);
    }

    [Fact]
    public void Who_comes_late_finds_the_cart_in_its_place_and_a_cart_left_behind_jumps()
    {
        Begin(OnOneMap, wayPoint: 1, x: 13, z: 20);
        // Point 1 lies at 15, and (13, 20) is 8 metres further: 23. The cart belongs at 23 - 4 =
        // 19, which is (9, 20), and 2 metres to its right is (9, 18).
        Assert.Equal((MarryCruiseMoving, 23), (Head.GetCruiseState(), MathF.Round(Head.GetCurrentDistance())));
        Assert.InRange(Vector2.Distance(new(9, 18), Cart.position2d), 0, 0.01f);

        Cart.SetCurrentDistance(2);
        Fight(5);
        // The first car has not moved, so the cart's place is still 19.
        Assert.Equal(19, Cart.GetCurrentDistance(), 0.01f);
    }

    [Fact]
    public void The_end_is_reported_until_the_wedding_goes_on()
    {
        MarryManager.Instance.SetLoversCode(_groom.code, _bride.code);
        MarryManager.Instance.SetBaseInfo("Ob", "Ilka", MarryManager.Parading, 1);
        Begin(OnOneMap);
        // With groom and bride exchanged the notice is refused with an error; the correct one
        // below ends the ride.
        Receive(new GS2U_WeddingEscortFinishNotify { m_playerID1 = _bride.code, m_playerID2 = _groom.code });
        ExpectError("handle ERROR");
        Receive(new GS2U_WeddingEscortFinishNotify { m_playerID1 = _groom.code, m_playerID2 = _bride.code });
        Fight(8);
        // The finish is sent repeatedly while the wedding's state is still Parading, twice in
        // these 8 seconds.
        Assert.Equal((new Vector2(20, 20), 2), (_groom.position2d, Requests<U2GS_WeddingFinish>().Count));

        // The new state stops the reports.
        MarryManager.Instance.SetBaseInfo("Ob", "Ilka", 3, 1);
        Fight(6);
        Assert.False(Parade.IsOnCurising);
        Assert.Empty(Requests<U2GS_WeddingFinish>());
    }

    [Theory]
    [InlineData(1, "false3")]
    [InlineData(2, "true3")]
    public void Scripts_tell_who_marries_and_ask_whether_that_is_the_player(int state, string answer)
    {
        // The script calls the result of note with the constant, which adds 3 to the text. Both
        // cases name the same couple, so the answer depends on the wedding's state as well.
        Write("Scripts/wedding.lua", $"""
            local wedding = MarryManager.Instance
            wedding:SetLoversCode({_groom.code}, {_bride.code})
            wedding:SetBaseInfo("Ob", "Ilka", {state}, 1)
            note(tostring(wedding:isSelfLovers()))(MarryCruiseManager.DefaultSyncDistanceTime)
            """);
        LuaScriptManager.GetInstance().ShareState.LoadAndDo("wedding.lua");
        Assert.Equal(answer, Noted);
    }

    [Fact]
    public void The_bride_of_the_parade_is_asked_for_by_her_code()
    {
        Begin(OnOneMap);
        Parade.SendU2GS_requestBrideInfo();
        Assert.Equal(_bride.code, Assert.Single(Requests<U2GS_requestBrideInfo>()).m_ownerID);
    }

    [Fact]
    public void A_first_car_that_the_client_drives_reports_its_way_points()
    {
        Begin(OverTwoMaps);
        var car = Scene.LoadLocalHeadWeddingCar(new() { m_id = CarCode(3), m_dataId = Coach, m_x = 5, m_z = 5 })!;
        car.SetTargetWaypointIndex(-1, -1);
        car.SetCruiseState(MarryCruiseMoving);
        Fight(5);
        // A way point may be reported more than once, so repeats are dropped before comparing the
        // order.
        Assert.Equal([0, 1], Requests<U2GS_syncCruiseWayPoint>().Select(report => report.m_wayPoint).Distinct());
        // Point 1 is the last on this map but not of the parade, hence the end of a stage.
        Assert.Equal(MarryCruiseStageEnd, car.GetCruiseState());
    }


    [Fact]
    public void An_animal_draws_the_first_car_and_rockets_rise_beside_its_way_once_it_rolls()
    {
        Begin(OverTwoMaps);
        var animal = ZuzOzidi.SlotTool.FindSlotTransform(Head.transform!, "Horns")!.Parent!;
        // Position and scale come from the Coach's ConnectPos "0 0 3" and MonsterScale 50.
        Assert.Equal((new Vector3(0, 0, 3), 0.5f), (animal.LocalPosition, animal.LocalScale.x));
        Assert.Empty(Effects("rocket"));

        Drive(5, 7);
        var rocket = Assert.Single(Effects("rocket"));
        // "2 5" in FW_Param2 sets the rocket 2 metres to the right of the way at x = 5, which
        // makes 7, and 5 metres ahead of the car.
        Assert.Equal(7, rocket.x, 0.01f);
        Assert.InRange(rocket.z, 8, 13);
    }

    [Theory]
    [InlineData(4, 1)]      // before the first way point
    [InlineData(9, 4)]      // has passed the nearest
    [InlineData(17, 12)]
    public void A_first_car_whose_way_point_is_unknown_is_measured_from_where_it_stands(float z, float distance)
    {
        // Way point 40 does not exist, so the nearest one serves. At z = 17 that is point 1 at
        // distance 15, with 3 metres still to go: 12. At z = 9 it is point 0, passed by 4.
        Begin(OnOneMap, wayPoint: 40, z: z);
        Assert.Equal(distance, Head.GetCurrentDistance(), 0.01f);
    }
}
