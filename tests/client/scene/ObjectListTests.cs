/*
 * Checks how objects reported by the server enter and leave the scene. Received lists are queued,
 * and each frame of Play works off a part of them, so the tests compare Here() before and after a
 * known number of frames. News of a queued object, such as its health or death, must wait along
 * with it. The last test walks the player into a teleporter that arrived the same way.
 */
using Mirad.Maths;
using Network.Messages;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

public sealed class ObjectListTests : SceneTest
{
    public ObjectListTests()
    {
        Table("MonsterBase", """
            ID,Name,Model,ModelScal,SpeedRadius
            31,wolf,1,1,300
            """);
        Table("Dungeon_Teleport", """
            ID,Type,Range,TargetMap,LVmin
            5,4,1,2000001,0
            """);
    }

    /// <summary>
    /// The server's messages carry these codes, which join the kind of object to its number, so
    /// player 1 and monster 1 stay distinct.
    /// </summary>
    private static ulong Player(int id) => CharacterUtils.GenerateCode(id, ObjectType.Player);
    private static ulong Monster(int id) => CharacterUtils.GenerateCode(id, ObjectType.Monster);

    /// <summary>
    /// The id also serves as x, so the objects stand apart from each other.
    /// </summary>
    private static GS2U_PlayerList Players(params int[] ids) =>
        new()
        {
            m_info_list = [.. ids.Select(id => new LookInfoPlayer { m_id = Player(id), m_career = 1, m_x = id, m_y = 2, m_hp = 1,
            m_maxhp = 1 })]
        };

    private static GS2U_MonsterList Monsters(params int[] ids) =>
        new() { m_info_list = [.. ids.Select(id => new LookInfoMonster { m_id = Monster(id), m_dataID = 31, m_x = id, m_y = 3 })] };

    /// <summary>
    /// Codes in the scene's own order, without the local player, who is there from the start and
    /// would spoil the counts.
    /// </summary>
    private static List<ulong> Here() => [.. Scene.entities!.GetAll().Select(entity => entity.code).Where(code => code != Scene.localPlayer!.code)];

    /// <summary>
    /// Four objects need four frames, and the fifth changes nothing. The monsters come first
    /// although their list arrived last, and the later of the two appears before the earlier.
    /// </summary>
    [Fact]
    public void One_object_appears_a_frame_and_monsters_come_first()
    {
        Enter(Field, 2, 2);
        Receive(Players(11, 12));
        Receive(Monsters(1, 2));
        Assert.Empty(Here());
        var order = new List<int>();
        for (var i = 0; i < 5; i++)
        {
            Play(1);
            order.Add(Here().Count);
        }
        Assert.Equal([1, 2, 3, 4, 4], order);
        Assert.Equal([Monster(2), Monster(1), Player(11), Player(12)], Here());
    }

    /// <summary>
    /// Right after the message all three are still there. Player 11 is reported again before the
    /// next frame, which cancels its removal, so 12 alone goes.
    /// </summary>
    [Fact]
    public void An_object_that_leaves_is_removed_a_frame_later_unless_it_comes_back()
    {
        Enter(Field, 2, 2);
        Receive(Players(11, 12, 13));
        Play(3);
        Receive(new GS2U_ActorDisapearList { m_info_list = [Player(11), Player(12)] });
        Assert.Equal(3, Here().Count);
        Receive(Players(11));
        Play(2);
        Assert.Equal([Player(11), Player(13)], Here().Order());
    }

    /// <summary>
    /// Of two health values for player 12 the later one, 60, must win. Player 13 is reported dead
    /// while still waiting and must never appear.
    /// </summary>
    [Fact]
    public void News_of_somebody_who_is_not_there_yet_wait_for_it()
    {
        Enter(Field, 2, 2);
        Receive(Players(11, 12, 13));
        Receive(new GS2U_ObjectHP { m_code = Player(12), m_value = 70 });
        Receive(new GS2U_ObjectHP { m_code = Player(12), m_value = 60 });
        Receive(new GS2U_ObjectHP { m_code = Player(13), m_value = 50 });
        Receive(new GS2U_Dead { m_deadActorCode = Player(13) });
        Play(4);
        Assert.Equal([Player(11), Player(12)], Here());
        Assert.Equal(60, ((Character)Scene.FindEntity(Player(12))!).BattleHp);
    }

    /// <summary>
    /// Row 5 gives the gate at (8, 2) its target. After 8 frames the player is still on its way;
    /// after 30 more it has been standing in the gate for a while, yet there is one request.
    /// </summary>
    [Fact]
    public void A_gate_leads_to_another_map_and_asks_once()
    {
        Ways("field", ("StartPoint1", 2, 2), ("WayPoint1", 12, 2));
        var player = Enter(Field, 2, 2);
        player.Speed = 300;
        Receive(new GS2U_TeleporterList
        {
            m_teleporterList = [new() { m_id = CharacterUtils.GenerateCode(5, ObjectType.Teleporter), m_dataID = 5,
            m_x = 8, m_y = 2 }]
        });
        player.MoveTo(new Vector3(8, 0, 2), 0);
        Play(8);
        Assert.Empty(Requests<U2GS_RequestEnterMap>());
        Play(30);
        var request = Assert.Single(Requests<U2GS_RequestEnterMap>());
        Assert.Equal((2000001u, 5u), (request.m_mapDataID, request.m_index));
    }
}
