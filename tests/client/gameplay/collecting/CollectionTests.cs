/*
 * Plays the gathering of points from tap to end, and checks both the state of a point and the
 * messages that leave the client. The constructor writes prefabs and tables and makes a fighter; a
 * test then places points, taps them with OnSelect or leaves them to the automatic battle, and
 * lets time pass with Fight. The server is played by hand: Answer and Receive bring in its
 * messages, and Requests hands out what was sent since it was last asked for that type. The order
 * of Fight, Answer and Requests therefore decides what a test proves.
 */
using Mirad.Engine;
using Mirad.Maths;
using Network.Messages;
using VeRazov;
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

/// <summary>Herbs, boxes and tables, from the touch to their end.</summary>
public sealed class CollectionTests : FightTest
{
    private const int Herb = 5, Banquet = 6;
    /// <summary>
    /// Answer names this code, so it reaches a point that Point made with its default code; a test
    /// with a second point has to build its own message.
    /// </summary>
    private static readonly ulong s_point = CharacterUtils.GenerateCode(1, ObjectType.Collection);

    private readonly LocalPlayer _player;

    public CollectionTests() : base(clientRun: false)
    {
        Write("resources/Prefabs/Something.tree.xml", "<Node/>");
        Write("resources/Prefabs/Items/kongbox.tree.xml", "<Node/>");
        Write("resources/Prefabs/VFX/glow.tree.xml", "<Node/>");
        // Comes after the writes, so that the new prefabs are known when the tables name them.
        PackagedResources.Refresh();
        Table("Model", "ID,Model,ModelLow\n21,Something,Something");
        Table("Item", "ID,Name,Character\n1002,Leaf,1");
        // The tests count on these numbers: Scale 15000 becomes a body scale of 1.5, Col_Range 2
        // stops the player two short of the herb, Col_Time 1000 is one second, and the reward 1002
        // is the Leaf above.
        Table("Collection", $"""
            ID,Model,Scale,IdleEffect,Col_Range,Col_Time,Reward,Col_Maxnum
            {Herb},21,15000,glow,2,1000,1002 3,1
            {Banquet},21,10000,,3,1000,,10
            """);
        _player = Fighter();
        _player.IsBattleState = false;
    }

    /// <summary>
    /// The message is flat, so the scene's z goes into m_y. A code of 0 falls back to s_point, and
    /// own makes a point of the client, which opens without asking the server. Half a second has
    /// already passed when the point is returned.
    /// </summary>
    private Collection Point(float x, float z, bool own = false, ulong code = 0)
    {
        var look = new LookInfoCollection { m_id = code == 0 ? s_point : code, m_dataID = Herb, m_x = x, m_y = z };
        var point = Scene.LoadCollection(new CharacterUtils.CollectionInitInfo(look) { m_isClient = own })!;
        Fight(0.5);
        return point;
    }

    /// <summary>
    /// UnLoad stands between the table and Enter, so that the map is read from the new row and not
    /// from what was loaded before. It does the same for a globalSetup written before the call.
    /// </summary>
    private void EnterTown()
    {
        Table("Mapsetting", $"ID,MapRes,MapAi,PathGrid,WayPoint,MapInfo_Loc\n{Town},town,1,town_PathGrid.bytes,town_wayPoint.bytes,town_MapInfo.xml");
        ConfigManager.UnLoad();
        Enter(Town, 2, 2);
    }

    // Nobody collects by itself within the player's own border, and without a script every place is.
    private void LeaveBorder()
    {
        Write("Scripts/main.lua", "return 1, function() return 1, function() return 0 end end");
        // The manager is taken down and fetched anew after the script is written, so that the new
        // one starts from it.
        LuaScriptManager.Destory();
        LuaScriptManager.GetInstance();
    }

    /// <param name="error">0 allows the player to begin.</param>
    private void Answer(uint error = 0) =>
        Receive(new GS2U_CollectStart { m_playerID = _player.code, m_collectionID = s_point, m_errorCode = error });

    /// <summary>
    /// The herb at x 10 with range 2 stops the player at 8. After one answer 0.8 s have passed at
    /// the check for Opening, after two 0.9 s, both short of the second that opening takes; 0.4 s
    /// more passes it, and a single stop is sent although two answers came.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]   // The player has tapped again before the first one came.
    public void A_herb_of_the_server_is_walked_to_asked_for_and_opened(int answers)
    {
        var herb = Point(10, 2);
        Assert.Equal((1.5f, 1), (herb.BodyScale, VFXManager.Instance.ActiveCount));
        herb.OnSelect(false);
        Fight(2);
        Assert.Equal(8, _player.position.x, 0.3);
        Assert.Single(Requests<U2GS_CollectStart>());

        for (var i = 0; i < answers; i++)
        {
            Answer();
            Fight(0.1);
        }
        Fight(0.7);
        Assert.Equal((CollectionState.Opening, _player.code), (herb.State, herb.PlayerID));
        Assert.Empty(Requests<U2GS_CollectStop>());
        Fight(0.4);
        Assert.True(Assert.Single(Requests<U2GS_CollectStop>()).m_isSucceed);

        // The stop confirms the player's part, and the death that names a killer opens the point.
        // It remains as Opened 0.6 s later and is gone with its light after another 2 s.
        Receive(new GS2U_CollectStop { m_playerID = _player.code, m_collectionID = s_point, m_isSucceed = true });
        Receive(new GS2U_Dead { m_deadActorCode = s_point, m_killerCode = _player.code });
        Fight(0.6);
        Assert.Equal(CollectionState.Opened, herb.State);
        Assert.Empty(Requests<U2GS_CollectStop>());
        Fight(2);
        Assert.Empty(Scene.collections);
        Assert.Equal(0, VFXManager.Instance.ActiveCount);
    }

    /// <summary>
    /// The glow is held back until Load, and meanwhile the herb may be finished or removed. A light
    /// that arrives too late must not appear, or it would burn on without a herb.
    /// </summary>
    [Theory]
    [InlineData("", 1)]
    [InlineData("opened", 0)]
    [InlineData("gone", 0)]
    public void The_light_of_a_herb_may_take_a_while_to_load(string meanwhile, int lights)
    {
        KeepInBundle("VFX/glow");
        var herb = Point(10, 2);
        if (meanwhile == "opened") herb.FinishCollect(0);
        if (meanwhile == "gone") Scene.PostRemove(s_point);
        Fight(0.2);
        Load();
        Assert.Equal(lights, Effects("glow").Count);
    }

    /// <summary>
    /// Half a second is half the opening time, so the move interrupts it and the point returns to
    /// Idle with collector 0. The second try gets 1.5 s, opens, and drops item 1002, with no
    /// request to the server in either try.
    /// </summary>
    [Fact]
    public void Walking_away_frees_a_point_of_the_client_and_staying_drops_its_reward()
    {
        var herb = Point(3, 2, own: true);
        herb.OnSelect(false);
        Fight(0.5);
        Assert.Equal(CollectionState.Opening, herb.State);
        _player.MoveTo(new Vector3(2, 0, 3), 0);
        Fight(1);
        Assert.Equal((CollectionState.Idle, 0ul), (herb.State, herb.PlayerID));

        herb.OnSelect(false);
        Fight(1.5);
        Assert.Equal(1002, Assert.Single(Scene.dropItems).dataId);
        Assert.Empty(Requests<U2GS_CollectStart>());
    }

    /// <summary>
    /// A point held by a stranger sends nothing when tapped. After the refusal a tap at 0.8 s is
    /// still ignored and one at 1.1 s is sent, so the pause ends between the two.
    /// </summary>
    [Fact]
    public void A_point_that_is_taken_or_has_just_been_refused_is_not_asked_for()
    {
        var herb = Point(3, 2);
        herb.UpdateStatus(Stranger(9, 4, 2).code);
        herb.OnSelect(false);
        herb.UpdateStatus(0);
        Answer(error: 1);
        Fight(0.8);
        herb.OnSelect(false);
        Assert.Empty(Requests<U2GS_CollectStart>());
        Fight(0.3);
        herb.OnSelect(false);
        Assert.Single(Requests<U2GS_CollectStart>());
    }

    /// <summary>
    /// The answer comes either before the death, to a player who is too dizzy to begin, or after
    /// it. In both cases the server has given the point away, so one unsuccessful stop must go out
    /// to free it.
    /// </summary>
    [Theory, InlineData(true), InlineData(false)]
    public void Who_dies_before_it_begins_to_collect_frees_the_point_at_once(bool wasAllowed)
    {
        Point(3, 2).OnSelect(false);
        if (wasAllowed)
        {
            _player.UpdateFlag(EServerFlag.Dizzy);
            Answer();
            Fight(0.3);
        }
        _player.SpecDead = true;
        _player.HandleDeadMsg(new GS2U_Dead());
        if (!wasAllowed) Answer();
        Fight(0.5);
        Assert.False(Assert.Single(Requests<U2GS_CollectStop>()).m_isSucceed);
    }

    [Fact]
    public void A_dead_player_asks_for_no_herb()
    {
        var herb = Point(3, 2);
        // WillDead alone is enough to hold the request back, before a death message has come.
        _player.SetFlag(ECharacterFlag.WillDead, true);
        herb.OnSelect(false);
        Assert.Empty(Requests<U2GS_CollectStart>());
    }

    /// <summary>
    /// The first herb gets 0.5 s of its second before the other is tapped, so it is cut off
    /// unfinished. The other gets 0.5 and 0.8 s, which is enough to open it.
    /// </summary>
    [Theory, InlineData(true), InlineData(false)]
    public void Another_herb_that_is_tapped_meanwhile_is_gathered_instead(bool own)
    {
        var (first, other) = (Point(3, 2, own), Point(2, 3, own, CharacterUtils.GenerateCode(2, ObjectType.Collection)));
        foreach (var herb in (Collection[])[first, other])
        {
            herb.OnSelect(false);
            if (!own) Receive(new GS2U_CollectStart { m_playerID = _player.code, m_collectionID = herb.code });
            Fight(0.5);
        }
        // Reading the stops also takes them out, so the last check sees just what came after this.
        if (!own) Assert.All(Requests<U2GS_CollectStop>(), stop => Assert.Equal((first.code, false), (stop.m_collectionID, stop.m_isSucceed)));
        Fight(0.8);
        if (own) Assert.Equal((CollectionState.Idle, CollectionState.Opened), (first.State, other.State));
        else Assert.Equal((other.code, true), Requests<U2GS_CollectStop>().Select(stop => (stop.m_collectionID, stop.m_isSucceed)).Single());
    }

    /// <summary>
    /// A death without a killer and a plain disappearance both come 0.3 s into the opening. The
    /// player must lose its move break as well, or it would stay tied to a point that is no longer
    /// there.
    /// </summary>
    [Theory, InlineData(true), InlineData(false)]
    public void A_point_without_a_killer_goes_unopened_and_lets_its_collector_go(bool dies)
    {
        var herb = Point(3, 2);
        Answer();
        Fight(0.3);
        Receive(dies ? new GS2U_Dead { m_deadActorCode = s_point } : new GS2U_ActorDisapearList { m_info_list = [s_point] });
        Fight(0.5);
        Assert.NotEqual(CollectionState.Opened, herb.State);
        Assert.Empty(Scene.collections);
        Assert.False(_player.HasMoveBreak());
    }

    /// <summary>
    /// The wolf stands at x 6 and the herb belongs at 14. The curve rises to 2 halfway and ends 8
    /// further on, which is that same distance, so after half a second the herb must be in the air
    /// between them and a second later on its place.
    /// </summary>
    [Fact]
    public void What_a_monster_leaves_behind_flies_from_it_to_its_place()
    {
        Write("AnimCurves/CurvesBin.bin", Sample.CurveStoreFile.FromText("curves.txt", "curve Drop Hermite\nnode 0 0 0\nnode 0 2 4\nnode 0 0 8"));
        Write($"resources/Prefabs/VFX/{Collection.HandVFXPath}.tree.xml", "<Node/>");
        PackagedResources.Refresh();
        Table("globalSetupText", $"Index,Param2\nBattlefield_Teach2,{Scene.mapId} 1 99");
        Curves3D.CurvesPlayer.Create();
        var look = new LookInfoCollection { m_id = s_point, m_dataID = Herb, m_x = 14, m_y = 10, m_creatorID = Wolf(1, 6, 10).code };
        var herb = Scene.LoadCollection(new CharacterUtils.CollectionInitInfo(look))!;
        Fight(0.5);
        Assert.InRange(herb.position.x, 7, 13);
        Assert.True(herb.position.y > 1);
        Fight(1);
        Assert.True(Vector3.Distance(new Vector3(14, 0, 10), herb.position) < 0.1f, herb.position.ToString());
        Assert.Equal(1.5f, herb.BodyScale);
        // For newcomers, an arrow points to it.
        Assert.Equal(14, Effects("caiji").Single().x, 0.1f);
    }

    [Fact]
    public void A_blocked_side_is_left_for_the_front()
    {
        // The three blocked cells in two rows cover the side from which the player comes and where
        // it would stop, at (8, 2). The player has to go round to (10, 4), which is also 2 from
        // the herb.
        Ground("town", [.. Enumerable.Range(0, 40).Select(row => row is 35 or 36 ? new string('.', 15) + "###" + new string('.', 22)
            : new string('.', 40))]);
        EnterTown();
        Point(10, 2).OnSelect(false);
        Fight(5);
        Assert.Equal(0, Vector2.Distance(_player.position2d, new Vector2(10, 4)), 0.5);
        Assert.Single(Requests<U2GS_CollectStart>());
    }

    /// <summary>
    /// The player starts at x 2 and sees 12 far: the herb at 10 is 8 away, the one at 18 is 16
    /// away. Client points are used, so no answer is needed for the opening.
    /// </summary>
    [Theory]
    [InlineData(10, true)]
    [InlineData(18, false)]   // out of the player's view
    public void The_automatic_battle_collects_what_it_sees(float x, bool collects)
    {
        Table("globalSetup", "Index,Param\nClientView,12");
        ConfigManager.UnLoad();
        LeaveBorder();
        var herb = Point(x, 2, own: true);
        _player.SetAIControl(true);
        Fight(4);
        Assert.Equal(collects, herb.State == CollectionState.Opened);
    }

    /// <summary>
    /// Each case makes the thing unreachable or keeps the server from giving it. The player must
    /// give it up and go to the wolf, and must do so again later, when it may have tried the thing
    /// once more.
    /// </summary>
    [Theory]
    [InlineData("fenced herb")]
    [InlineData("fenced leaf")]
    [InlineData("leaf that the server keeps")]
    [InlineData("refused herb")]
    [InlineData("ignored herb")]
    [InlineData("herb that never opens")]
    [InlineData("herb behind a gate that closes")]
    public void The_automatic_battle_fights_on_beside_what_it_cannot_get(string thing)
    {
        Table("globalSetup", "Index,Param\nClientView,12");
        // For the fenced cases a ring between 2.5 and 4 around (4, 8) shuts the thing in; it is
        // wider than the herb's range of 2, so the herb cannot be gathered from outside.
        Walls((x, z) => thing.StartsWith("fenced") && Vector2.Distance(new(x, z), new(4, 8)) is > 2.5f and < 4, "town");
        EnterTown();
        LeaveBorder();
        if (thing.Contains("herb")) Point(4, 8);
        else Receive(new GS2U_DropItemNotify { m_items = [new() { m_uid = 9, m_id = 1002, m_x = 4, m_y = 8 }] });
        var wolf = Wolf(1, 14, 2);
        _player.IsBattleState = false;
        _player.SetAIControl(true);
        // Twelve seconds in steps of 0.1, so that a request is answered in the step in which it
        // appears. Requests empties itself, so one request gets one answer. The gate closes after
        // 0.6 s, across the way from z 2 to z 8.
        for (var i = 0; i < 120; i++)
        {
            Fight(0.1);
            if (i == 5 && thing.EndsWith("closes"))
                Scene.navigator!.EnableBlocker(Scene.navigator.AddAABBBlocker(new Vector2(10, 5), new Vector2(40, 0.5f)));
            if (Requests<U2GS_CollectStart>().Count == 0) continue;
            if (thing == "refused herb") Answer(error: 1);
            if (thing == "herb that never opens") Answer();
        }
        Assert.InRange(_player.GetDistance2d(wolf.position), 0, 5);

        Scene.PostRemove(wolf.code);
        Fight(35);
        wolf = Wolf(2, 2, 2);
        Fight(8);
        Assert.InRange(_player.GetDistance2d(wolf.position), 0, 5);
    }

    /// <summary>
    /// The leaf is put into the scene directly, with the wolf as its source and a wait of its own.
    /// The player must still ask for it in the end, instead of dropping it for good because it was
    /// not ready at first.
    /// </summary>
    [Fact]
    public void The_automatic_battle_waits_for_a_leaf_that_still_falls()
    {
        Table("globalSetup", "Index,Param\nClientView,12");
        EnterTown();
        LeaveBorder();
        var wolf = Wolf(1, 14, 2);
        Scene.LoadDropItem(new() { m_id = 9, m_dataId = 1002, m_x = 3, m_z = 2, m_sourceID = wolf.code, m_waitTime = 3 });
        _player.SetAIControl(true);
        Fight(6);
        Assert.NotEmpty(Requests<U2GS_GetDropItem>());
    }

    [Fact]
    public void The_automatic_battle_returns_to_a_herb_at_which_it_was_interrupted()
    {
        LeaveBorder();
        Point(3, 2);
        _player.SetAIControl(true);
        Fight(0.5);
        Answer();
        Fight(0.5);
        Receive(new GS2U_CollectStop { m_playerID = _player.code, m_collectionID = s_point });
        // Throws away the first request, so that the Single below counts the return alone.
        Requests<U2GS_CollectStart>();
        Fight(4);
        Assert.Single(Requests<U2GS_CollectStart>());
    }

    /// <summary>
    /// The opening second is over after 1.5 s, but no stop comes back from the server. A cast or a
    /// resumed connection must then clear both the move break and the operation of the AI, and
    /// neither may return within 2 s.
    /// </summary>
    [Theory, InlineData("cast"), InlineData("lost connection")]
    public void Collecting_whose_end_is_never_confirmed_does_not_start_again(string after)
    {
        Point(3, 2);
        Answer();
        Fight(1.5);
        if (after == "cast") _player.UseSkill(Slash, null, 0);
        else LuaCallCS.HeartResume();
        Fight(2);
        Assert.Equal((false, false), (_player.HasMoveBreak(), _player.AI!.Operation));
    }

    /// <summary>
    /// Nothing is tapped before the player has walked away, so the single request must come from
    /// the tap at the end. An old claim of the player on the herb must not block it.
    /// </summary>
    [Theory, InlineData(true), InlineData(false)]   // the latter after a lost line, when the server still counts on the player
    public void A_herb_whose_end_was_never_confirmed_can_be_tapped_again(bool began)
    {
        var herb = Point(3, 2);
        if (began) Answer();
        else herb.UpdateStatus(_player.code);
        Fight(1.5);
        _player.MoveTo(new Vector3(2, 0, 6), 0);
        Fight(2);
        herb.OnSelect(false);
        Fight(3);
        Assert.Single(Requests<U2GS_CollectStart>());
    }

    /// <summary>
    /// The table's range is 3 and the player stops at 8, which is 2 from x 10: one step further in
    /// than for a herb, whose full range is used.
    /// </summary>
    [Fact]
    public void A_table_for_many_calls_the_player_a_step_inside_its_range()
    {
        Receive(new GS2U_MultiCollectionList
        {
            m_mCollectionList = [new LookInfoMultiCollection { m_id = s_point, m_dataID = Banquet, m_x = 10,
            m_y = 2 }]
        });
        Fight(0.2);
        Assert.IsType<MutilCollection>(Assert.Single(Scene.collections)).OnSelect(false);
        Fight(2);
        Assert.Equal(8, _player.position.x, 0.3);
        Assert.Single(Requests<U2GS_CollectStart>());
    }
}
