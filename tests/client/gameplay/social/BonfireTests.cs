/*
 * Plays the guild camp's feast with the server running the fight: who sits where, when tables and
 * plates appear, and what the server is told. The constructor writes tables, models, map and
 * scripts before Fighter loads them. Place 0 is the fire, 1 and 2 are seats, and 7 to 9 are where
 * the servants appear. Tests then seat players through Tell, as the server would, or through
 * GoBonfireAndSit, as the player would, and read the outcome from IsBBQ, positions, Requests and
 * Lying.
 */
using Mirad.Engine;
using Mirad.Maths;
using Network.Messages;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

/// <summary>The fire burns at (10, 10), and seat 1 lies five metres south of it.</summary>
public sealed class BonfireTests : FightTest
{
    /// <summary>
    /// First is the place of seat 1 itself; Second lies two metres nearer the fire and is for the
    /// other guest at the same seat. A shared table stands halfway, at z = 6.
    /// </summary>
    private static readonly Vector2 First = new(10, 5), Second = new(10, 7);

    private readonly LocalPlayer _player;

    public BonfireTests() : base(clientRun: false)
    {
        Table("Mapsetting", $"""
            ID,MapRes,MapAi,PathGrid,WayPoint,MapInfo_Loc
            {Field},field,104,field_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml
            """);
        // The three numbers of the second row are the ids of the map places at which servants
        // appear. 60107 and 60108 in the first row lead to the skewer and the plate in the Model
        // table.
        Table("globalSetupText", "Index,Param2\nShaokao_tudi_modle,31 60107 60108\nShaokao_tudi_born,7; 8; 9");
        Table("Model", "ID,Model,ModelLow,Weaponr\n1,Servant_model,Servant_model\n60107,,,Skewer\n60108,,,Plate");
        string[] models = ["Servant_model", "Item/item_zhuozi", "Item/panzi_tudi", "Characters/Weapons/Skewer", "Characters/Weapons/Plate",
            "VFX/flames"];
        // The inner node bears the model's name plus "itself", and Lying finds the copies in the
        // scene by exactly that name.
        foreach (var model in models)
            Write($"resources/Prefabs/{model}.tree.xml", $"""<Node><Node name="{Path.GetFileName(model)} itself"/></Node>""");
        PackagedResources.Refresh();
        Map("field", Place(0, 10, 10) + Place(1, 10, 5) + Place(2, 15, 10) + Place(7, 9, 11) + Place(8, 11, 11) + Place(9, 10, 12));
        Scripts("timer = { update = function() end, set_cur_ser_time = function() end }");
        _player = Fighter();
        Fight(0.5);
    }

    /// <summary>
    /// A place on the ground, with height 0 and no turn, that the game finds by its m_id.
    /// ServantTalkTests builds its map with it too.
    /// </summary>
    internal static string Place(int id, int x, int z) => $"""
        <Object type="Object" name="Place{id}"><component type="Transform" value="{x},0,{z},0,0,0,1"/>
          <component type="Component" valueType="MapElement.PlacePoint"><m_id type="Atom" valueType="System.Int32" value="{id}"/></component></Object>
        """;

    /// <summary>
    /// Gives the same code as Stranger does for this id, so a test can name a player before that
    /// player is in the scene.
    /// </summary>
    private static ulong Code(int id) => CharacterUtils.GenerateCode(id, ObjectType.Player);

    /// <summary>
    /// Sends the server's word on seat 1: sit 0 seats the players, 1 makes them get up. Their order
    /// decides who gets First and who Second. Half a second passes before it returns, so callers
    /// can check at once.
    /// </summary>
    private void Tell(byte sit, params ulong[] players)
    {
        Receive(new GS2U_Guild_Camp_StateNotify
        {
            m_act = [.. players.Select(player => new Camp_Act_State { m_playerId = player, m_point = 1,
            m_sit = sit })]
        });
        Fight(0.5);
    }

    /// <summary>
    /// Goes through the transforms of the whole scene at the moment of the call, so the list is
    /// empty if no copy is in use.
    /// </summary>
    private static List<Vector3> Lying(string model) =>
        // What has gone back to its pool waits far below the ground.
        [.. EngineObject.FindAllOfType<Transform>().Where(thing => thing.Name == model + " itself").Select(thing => thing.Position)
            .Where(at => at.y > -1)];

    [Fact]
    public void The_server_hears_once_that_the_player_has_sat_down_and_once_that_it_has_left()
    {
        _player.GoBonfireAndSit(1, BonfireSeat.FirstPlace, 0);
        Fight(15);
        // The server's answer names a player who already sits. It must not lead to another report,
        // which is why just two are expected at the end.
        Tell(0, _player.code);
        Assert.Equal((true, First), (_player.IsBBQ(), _player.position2d));

        _player.MoveTo(new Vector3(3, 0, 3), 0);
        Fight(1);
        Assert.False(_player.IsBBQ());
        // Each pair is the seat and the sit value: (1, 0) for sitting down and (1, 1) for leaving.
        Assert.Equal([(1, 0), (1, 1)], Requests<U2GS_Guild_Camp_State>()
            .Select(report => ((int)report.m_act![0].m_point, (int)report.m_act[0].m_sit)));
    }

    [Fact]
    public void Who_already_sat_there_is_seated_when_the_scripts_hear_of_it()
    {
        var guest = Stranger(1, 3, 3);
        Fight(2);
        // No message tells of this guest; the seat is known from the script table alone. The 0
        // marks the second place as empty.
        Write("Scripts/camp.lua", $"GuildBonfire = {{ CampSits = {{ [1] = {{ m_member_id1 = {guest.code}, m_member_id2 = 0 }} }} }}");
        LuaScriptManager.GetInstance().ShareState.LoadAndDo("camp.lua");
        Fight(2);
        Assert.Equal((true, First), (guest.IsBBQ(), guest.position2d));
    }

    [Theory, InlineData(true), InlineData(false)]
    public void Who_has_walked_away_is_not_called_back(bool byGuest)
    {
        Tell(0, _player.code);
        _player.MoveTo(new Vector3(3, 0, 3), 0);
        Fight(0.5);
        // The server's last word on the player is still that it sits. Neither news of another
        // guest nor a resumed connection may act on that old word again.
        if (byGuest) Tell(0, Stranger(1, 4, 4).code);
        else LuaCallCS.HeartResume();
        Fight(2);
        Assert.False(_player.IsBBQ());
    }

    [Theory, InlineData(true), InlineData(false)]
    public void Who_goes_elsewhere_or_dies_on_the_way_to_a_seat_does_not_take_it(bool dies)
    {
        _player.GoBonfireAndSit(1, BonfireSeat.FirstPlace, 0);
        Fight(1);
        // One second is too short to reach the seat. Both branches end at (8, 4), one by walking
        // and one by rebirth, and the three seconds after that would reveal a walk that goes on.
        if (!dies) _player.SetMoveTarget(new Vector2(8, 4), null);
        else
        {
            Receive(new GS2U_Dead { m_deadActorCode = _player.code });
            Fight(1);
            Receive(new GS2U_PlayerRebornResult { m_playerID = _player.code, m_x = 8, m_y = 4 });
        }
        Fight(3);
        Assert.Equal((false, new Vector2(8, 4)), (_player.IsBBQ(), _player.position2d));
    }

    [Fact]
    public void Whom_the_server_calls_away_stops_eating()
    {
        Tell(0, _player.code);
        Receive(new GS2U_FlyMoveTo { m_id = _player.code, m_posX = 3, m_posY = 3 });
        Fight(1);
        Assert.Equal((false, new Vector2(3, 3)), (_player.IsBBQ(), _player.position2d));
    }

    [Fact]
    public void The_server_can_refuse_a_seat_but_its_late_farewell_ends_no_later_meal()
    {
        // Here the player has not left by itself, so a farewell is a refusal and must end the
        // meal, the second time as well as the first.
        foreach (var meal in (int[])[1, 2])
        {
            Tell(0, _player.code);
            Tell(1, _player.code);
            Fight(1);
            Assert.False(_player.IsBBQ(), $"meal {meal}");
        }
        Tell(0, _player.code);
        _player.MoveTo(new Vector3(3, 0, 3), 0);
        Fight(3);
        Tell(0, _player.code);
        // The player walked off before this meal, so this farewell answers that departure. It is
        // used up by it and must not end the meal that has begun since.
        Tell(1, _player.code);
        Fight(1);
        Assert.True(_player.IsBBQ());
    }

    [Fact]
    public void A_lost_line_does_not_end_the_feast()
    {
        Tell(0, _player.code);
        LuaCallCS.HeartResume();
        Fight(1);
        Assert.Equal((true, First), (_player.IsBBQ(), _player.position2d));
    }

    [Fact]
    public void Who_moves_to_another_seat_leaves_the_first_one_free()
    {
        foreach (var seat in (int[])[1, 2])
        {
            _player.GoBonfireAndSit(seat, BonfireSeat.FirstPlace, 0);
            Fight(15);
        }
        // No word from the server freed seat 1. The stranger still gets First and not Second, and
        // no table appears, so the player's move alone has cleared the place.
        Tell(0, Stranger(1, 3, 3).code);
        Assert.Equal((new Vector2(15, 10), First), (_player.position2d, ((Player)Scene.FindEntity(Code(1))!).position2d));
        Assert.Empty(Lying("item_zhuozi"));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Two_share_a_table_until_one_gets_up(bool toldBeforeTheyAreSeen)
    {
        // The codes are known beforehand, so the seats can be given out before the players exist;
        // both orders must end alike.
        if (toldBeforeTheyAreSeen) Tell(0, Code(1), Code(2), Code(3));
        var (one, other, third) = (Stranger(1, 3, 3), Stranger(2, 3, 3), Stranger(3, 3, 3));
        Fight(0.5);
        if (!toldBeforeTheyAreSeen) Tell(0, Code(1), Code(2), Code(3));
        // Two places are all that a seat has, so the third player stays standing.
        Assert.Equal((First, Second, false), (one.position2d, other.position2d, third.IsBBQ()));
        Assert.Equal(6, Assert.Single(Lying("item_zhuozi")).z, 0.01f);

        Tell(1, one.code);
        // The one who remains moves up from Second to First, and the table goes, since it is only
        // there for two.
        Assert.Equal((false, true, First), (one.IsBBQ(), other.IsBBQ(), other.position2d));
        Assert.Empty(Lying("item_zhuozi"));
    }

    [Fact]
    public void During_the_feast_servants_bring_plate_after_plate()
    {
        Tell(0, _player.code);
        Fight(20);
        Assert.Equal(3, Scene.FindAll<GuildActor>().Count);
        // Twenty seconds with a guest bring no plate, because the time of the feast has not been
        // set yet.
        Assert.DoesNotContain(Scene.FindAll<GuildActor>(), servant => servant.IsDelivering);

        // The server's clock stands at one day plus 1000 seconds, and 1000 lies between 900 and
        // 5000, so the feast is on.
        LuaScriptManager.GetInstance().SetLuaServerTime(86400 + 1000);
        GuildCampAiManager.Instance.SetBonfireTime(900, 5000);
        var plates = 0;
        for (var second = 0; second < 55; second++)
        {
            Fight(1);
            // Looks once a second for a plate within a centimetre of (10, 6), one metre from the
            // guest towards the fire.
            plates += Lying("panzi_tudi").Count(at => Vector2.Distance(new(at.x, at.z), new(10, 6)) < 0.01f);
        }
        // More than there are servants: each has come back to the fire.
        Assert.InRange(plates, 4, 6);
    }

    [Fact]
    public void A_servant_turns_back_from_a_seat_that_was_left_and_nothing_follows_to_the_next_map()
    {
        Stranger(1, 3, 3);
        Tell(0, Code(1));
        Fight(5);
        LuaScriptManager.GetInstance().SetLuaServerTime(86400 + 1000);
        GuildCampAiManager.Instance.SetBonfireTime(900, 5000);
        // Waits at most 40 seconds in small steps and stops at the first delivery, so that just
        // one servant is on its way. If none sets out, the next assertion fails.
        for (var left = 400; left > 0 && !Scene.FindAll<GuildActor>().Any(servant => servant.IsDelivering); left--)
            Fight(0.1);
        var servant = Assert.Single(Scene.FindAll<GuildActor>(), servant => servant.IsDelivering);
        // The test model has no clips of its own. Both are added so that the servant has a choice,
        // and OnBaseSpeedChanged makes it choose again.
        foreach (var clip in (ReadOnlySpan<string>)["run", "JQ_kabobmove"]) servant.animation!.AddAnimationClip(new Clip { Name = clip });
        servant.OnBaseSpeedChanged();
        Assert.Equal("JQ_kabobmove", servant.animation!.AnimationName);
        Tell(1, Code(1));
        Assert.False(servant.IsDelivering);
        // Time enough to show that the servant who was called off puts no plate down.
        Fight(2.2);
        Assert.Empty(Lying("panzi_tudi"));

        // Two guests are seated so that there is a table to lose. Entering the same field again
        // must leave no guest, no table and no extra servants.
        Tell(0, Code(1), _player.code);
        Enter(Field, 3, 3);
        Fight(1);
        Assert.Equal((false, 3, 0), (_player.IsBBQ(), Scene.FindAll<GuildActor>().Count, Lying("item_zhuozi").Count));
    }

    [Fact]
    public void A_new_fire_takes_the_place_of_the_last_and_goes_with_the_map()
    {
        GuildCampAiManager.Instance.RefreshBBQModel("Prefabs/Item/panzi_tudi", "flames");
        GuildCampAiManager.Instance.RefreshBBQModel("Prefabs/Item/item_zhuozi", "flames");
        Fight(5);
        // Two positions in all: the second model and one flame. A leftover of the first call would
        // make the list longer.
        Assert.Equal([new(10, 0, 10), new(10, 0, 10)], [.. Lying("item_zhuozi"), .. Lying("panzi_tudi"), .. Effects("flames")]);
        Enter(Field, 3, 3);
        Assert.Empty(Lying("item_zhuozi").Concat(Effects("flames")));
    }
}
