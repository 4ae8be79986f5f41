/*
 * Sends players, a crowd and a follower across a small field and checks where they end and what
 * the client reports to the server. A test enters the map, brings others in with server messages
 * through Meet or MeetPerson, starts a walk with MoveTo or a received Move, and advances the game
 * with Play before it reads positions. Units differ: places in the scene are whole units, while
 * walk messages and speeds count hundredths, so 200 is 2 and a speed of 300 covers 3 units a
 * second.
 */
using Mirad.Maths;
using Network.Messages;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

public sealed class WalkTests : SceneTest
{
    private static readonly ulong Other = Code(99);

    public WalkTests() => Ways("field", ("StartPoint1", 2, 2), ("WayPoint1", 12, 2));

    [Fact]
    public void A_walk_is_reported_ahead_now_and_then_and_once_at_its_end()
    {
        var player = Enter(Field, 2, 2);
        player.Speed = 300;
        // Drops what entering has sent, so that only the reports of this walk are counted.
        Requests<U2GS_MoveTo>();

        player.MoveTo(new Vector3(12, 0, 2), 0);
        // Two seconds at 3 units a second, which brings the player from 2 to about 8.
        Play(20);
        Assert.InRange(player.position2d.x, 7, 8.5f);
        var reports = Requests<U2GS_MoveTo>();
        // More than three tenths of a second apart, in hundredths, a second ahead.
        Assert.InRange(reports.Count, 4, 6);
        // The second point of a report lies 300 hundredths beyond the current place, one second at
        // this speed.
        Assert.All(reports, report => Assert.InRange(report.m_posInfos![1].m_x - report.m_posX, 299, 301));
        Play(20);
        Assert.Equal(new Vector2(12, 2), player.position2d);
        Assert.Single(Requests<U2GS_StopMove>());
        Play(10);
        Assert.Empty(Requests<U2GS_MoveTo>());
    }

    [Fact]
    public void The_player_stops_at_a_barrier_that_others_walk_through()
    {
        var player = Enter(Field, 2, 2);
        var other = Meet(2, 2);
        player.Speed = other.Speed = 300;
        player.MoveTo(new Vector3(12, 0, 2), 0);
        Receive(Move(Other, (200, 200), (1200, 200)));
        Play(3);
        // Both are under way when the barrier rises across x from 7 to 9, so the player has to
        // notice it in the middle of a walk. Adding it is not enough; it blocks once it is
        // enabled.
        var barrier = Scene.navigator!.AddAABBBlocker(new Vector2(8, 2), new Vector2(2, 4));
        Assert.True(Scene.navigator.EnableBlocker(barrier));
        Play(50);
        Assert.InRange(player.position2d.x, 6, 7.1f);
        Assert.Equal(12, other.position2d.x, 0.01f);
    }

    [Theory]
    [InlineData('#', 4)]
    [InlineData('#', 1)]
    [InlineData('~', 4)]
    public void A_way_leads_around_a_wall_and_a_cliff(char obstacle, int points)
    {
        // Only the first ten rows are open across the whole width. The detour therefore has to
        // climb to about 15, or to 17 where it follows the way points, and the range for top below
        // allows both.
        string[] lines = [.. Enumerable.Range(0, 40)
            .Select(row => row < 10 ? new string('.', 40) : new string('.', 19) + new string(obstacle, 2) + new string('.', 19))];
        Ground("field", lines);
        (string, float, float)[] way = [("StartPoint1", 2, 2), ("WayPoint1", 8, 17), ("WayPoint2", 12, 17), ("WayPoint3", 18, 2)];
        // With points at 1 only the start point is left, so the way has to be found without any
        // way points.
        Ways("field", way[..points]);
        var player = Enter(Field, 2, 2);
        player.Speed = 1000;
        Assert.NotNull(player.MoveTo(new Vector3(18, 0, 2), 0));
        float top = 0;
        for (var i = 0; i < 80; i++)
        {
            // One step at a time, so that a position inside the obstacle cannot slip by between
            // two checks.
            Play(1);
            top = MathF.Max(top, player.position2d.y);
            Assert.False(Scene.navigator!.IsBlocked(player.position2d.x, player.position2d.y, true));
        }
        Assert.InRange(top, 14.9f, 17.1f);
        Assert.Equal(new Vector2(18, 2), player.position2d);
    }

    [Fact]
    public void A_crowd_walks_without_leaving_garbage()
    {
        Enter(Field, 2, 2);
        var crowd = Enumerable.Range(100, 60).ToList();
        Receive(new GS2U_PlayerList
        {
            m_info_list = [.. crowd.Select(id => new LookInfoPlayer { m_id = Code(id), m_career = 1, m_x = 2, m_y = 2,
            m_hp = 1, m_maxhp = 1, m_move_speed = 10 })]
        });
        Play(61);
        foreach (var id in crowd) Receive(Move(Code(id), (200, 200), (1800, 200 + id)));
        // The crowd is already walking before the measurement, so what the start of a walk
        // allocates does not count.
        Play(20);
        // This counter only rises and covers this thread alone, so a collection in between cannot
        // hide garbage. The 144,000 below are 60 walkers times 100 frames times 24 bytes.
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++) Scene.entities!.Update(0.02f);
        // Some things happen every few seconds. A single object for each of them in each frame would be 144,000 bytes.
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 40_000);
    }

    private static ulong Code(int id) => CharacterUtils.GenerateCode(id, ObjectType.Player);

    [Fact]
    public void A_long_way_from_the_server_is_walked_to_its_end()
    {
        Enter(Field, 2, 2);
        var other = Meet(2, 2);
        other.Speed = 300;
        // The points zigzag between 2 and 2.6 while x grows by 0.2, and end at 13.8 and 2.6. That
        // makes about 37 units, a little over 12 seconds at speed 300.
        var way = Enumerable.Range(0, 60).Select(i => (200 + i * 20, i % 2 == 0 ? 200 : 260)).ToArray();
        Receive(Move(Other, way));
        Play(300);
        Assert.Equal(way[^1].Item1 / 100f, other.position2d.x, 0.01f);
        Assert.Equal(way[^1].Item2 / 100f, other.position2d.y, 0.01f);
    }

    [Fact]
    public void A_way_that_the_server_repeats_at_its_bend_is_walked_on()
    {
        Enter(Field, 2, 2);
        var other = Meet(2, 2);
        other.Speed = 300;
        var way = Move(Other, (200, 200), (500, 200), (500, 500));
        Receive(way);
        // Stops just short of the bend at x 5. The same message then names the start again, and a
        // walker that went back to it would have nine units to go, too many for the twenty steps
        // that follow.
        for (var i = 0; i < 20 && other.position2d.x < 4.995f; i++) Play(1);
        Receive(way);
        Play(20);
        Assert.Equal(new Vector2(5, 5), other.position2d);
    }

    [Fact]
    public void A_speed_without_measure_leads_to_the_end_of_the_way()
    {
        var player = Enter(Field, 2, 2);
        // A single step at this speed would shoot far past 12, so the walk has to be cut off
        // exactly at its goal.
        player.Speed = 10_000_000_000_000;
        player.MoveTo(new Vector3(12, 0, 2), 0);
        Play(5);
        Assert.Equal(12, player.position.x);
    }

    [Fact]
    public void Where_nobody_listens_nothing_is_reported()
    {
        Table("Mapsetting", """
            ID,MapRes,MapAi,PathGrid,WayPoint,MapInfo_Loc,OnClient
            2001001,field,1,field_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml,1
            """);
        // Makes the game read the tables again, so that the row with OnClient at 1 takes effect
        // before the map is entered.
        ConfigManager.UnLoad();
        var player = Enter(Field, 2, 2);
        player.MoveTo(new Vector3(12, 0, 2), 0);
        Play(40);
        Assert.NotEqual(2, player.position2d.x);
        Assert.Empty(Requests<U2GS_MoveTo>());
    }

    /// <summary>
    /// The two rows differ only in slotvfxmustshow, so nothing else can explain the difference.
    /// </summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(1, true)]
    public void A_person_wears_its_effects_only_when_its_row_insists(int insists, bool worn)
    {
        Table("Npc", $"ID,type,multiple,slotvfxmustshow\n60,1,100,{insists}");
        Enter(Field, 2, 2);
        Assert.Equal(worn, MeetPerson(4, 4).HasSlotVFX(EquipmentType.Clothing));
    }

    [Fact]
    public void A_follower_takes_another_place_when_the_one_behind_the_player_is_blocked()
    {
        Table("Npc", $"ID,type,multiple,speed,follow_task\n60,4,100,300,{TaskManager.Instance.GetCurrentTaskID()}");
        var player = Enter(Field, 15.25f, 15.25f);
        player.ResetDirection(0f);
        // With direction 0 the place behind the player is one unit lower in z, at 14.25, and this
        // small blocker covers just that spot.
        Assert.True(Scene.navigator!.EnableBlocker(Scene.navigator.AddAABBBlocker(new Vector2(15.25f, 14.25f), new Vector2(0.2f, 0.2f))));
        Assert.True(Scene.navigator.IsBlocked(15.25f, 14.25f, true));
        var follower = MeetPerson(2, 2);
        Play(10);
        // From (2, 2) it is almost 19 units to the player, and ten steps at speed 300 cover about
        // 3, so the follower has to be set down nearby instead of walking there.
        Assert.InRange(Vector2.Distance(follower.position2d, player.position2d), 0, 4);
    }

    private static Npc MeetPerson(float x, float z)
    {
        var code = CharacterUtils.GenerateCode(1, ObjectType.Npc);
        Receive(new GS2U_NpcList { m_info_list = [new() { m_id = code, m_dataID = 60, m_x = x, m_y = z }] });
        return Assert.IsType<Npc>(Scene.FindEntity(code));
    }

    private RemotePlayer Meet(float x, float z)
    {
        Receive(new GS2U_PlayerList { m_info_list = [new LookInfoPlayer { m_id = Other, m_career = 1, m_x = x, m_y = z, m_hp = 1, m_maxhp = 1 }] });
        Play(1);
        return Assert.IsType<RemotePlayer>(Scene.FindEntity(Other));
    }

    /// <summary>
    /// Takes hundredths, unlike the lists in Meet and MeetPerson. The first point doubles as the
    /// walker's current place, so the way must not be empty.
    /// </summary>
    private static GS2U_MoveInfo Move(ulong who, params (int x, int y)[] way) =>
        new()
        {
            m_id = who, m_posX = way[0].x, m_posY = way[0].y,
            m_posInfos = [.. way.Select(point => new PosInfo { m_x = point.x, m_y = point.y })]
        };
}
