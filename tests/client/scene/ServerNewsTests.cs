/*
 * Feeds server messages to a client in a fight and checks what then stands on the map: entities,
 * barriers, machines, rifts and the revived player. The constructor writes one table row for
 * several kinds of entity, and a test usually calls Fighter, hands over messages with Receive,
 * lets time pass with Fight and then asks Scene. Some tests prepare their map, rules or files
 * first, because these have to be in place when Fighter enters the map. The later ones cover
 * changing maps on one level, the skill preview, preloading and the report that a friend has been
 * born.
 */
using MapElement;
using Mirad.Engine;
using Mirad.Maths;
using Network.Messages;
using VeRazov;
using Xunit;
using static Mirad.Tests.MapText;

namespace Mirad.Tests;

/// <summary>What the server says of the things on a map.</summary>
public sealed class ServerNewsTests : FightTest
{
    /// <summary>
    /// The row ids 60, 6, 4, 9 and 4 are the m_dataID values that List sends, so the two must
    /// change together.
    /// </summary>
    public ServerNewsTests() : base(clientRun: false)
    {
        Table("Model", "ID,Model\n1,PlaceHolder/PlaceHolder_Character");
        Table("Npc", "ID,type,multiple\n60,1,100");
        Table("Collection", "ID,Model,Scale\n6,1,10000");
        Table("Dungeon_Teleport", "ID,Model,Scale\n4,PlaceHolder_Character,10000");
        Table("BuffObject", "ID,model\n9,PlaceHolder/PlaceHolder_Character");
        Table("Dungeon_machine", "ID,Type,Model,Scale,Range\n4,6,PlaceHolder/PlaceHolder_Character,100,1");
    }

    /// <summary>
    /// Wraps one entity with the given code in the message that announces its kind. Names without
    /// an arm of their own fall through to the last one, which serves MutilCollection, so a new
    /// kind needs its own arm or it is announced as that.
    /// </summary>
    private static BaseMessage List(string kind, ulong code) => kind switch
    {
        nameof(MirrorPlayer) => new GS2U_MirroList { m_info_list = [new() { m_id = code, m_career = 1, m_typeFrom = 1, m_hp = 9, m_maxhp = 9 }] },
        nameof(SummonMonster) => new GS2U_SummonList { m_info_list = [new() { m_id = code, m_dataID = 31, m_hp = 9 }] },
        nameof(Npc) => new GS2U_NpcList { m_info_list = [new() { m_id = code, m_dataID = 60 }] },
        nameof(Collection) => new GS2U_CollectionList { m_collectionList = [new() { m_id = code, m_dataID = 6 }] },
        nameof(TransferDoor) => new GS2U_TeleporterList { m_teleporterList = [new() { m_id = code, m_dataID = 4 }] },
        nameof(DropBuff) => new GS2U_BuffObjectList { m_buffObjectList = [new() { m_id = code, m_dataID = 9 }] },
        nameof(BladeMachine) => new GS2U_MachineTrapList { m_info_list = [new() { m_id = code, m_dataID = 4 }] },
        _ => new GS2U_MultiCollectionList { m_mCollectionList = [new() { m_id = code, m_dataID = 6 }] },
    };

    [Theory]
    [InlineData(nameof(MirrorPlayer), ObjectType.Player)]
    [InlineData(nameof(SummonMonster), ObjectType.Monster)]
    [InlineData(nameof(Npc), ObjectType.Npc)]
    [InlineData(nameof(Collection), ObjectType.Collection)]
    [InlineData(nameof(MutilCollection), ObjectType.Collection)]
    [InlineData(nameof(TransferDoor), ObjectType.Teleporter)]
    [InlineData(nameof(DropBuff), ObjectType.BuffObject)]
    [InlineData(nameof(BladeMachine), ObjectType.MachineTrap)]
    public void What_is_announced_twice_is_there_once_until_it_goes(string kind, ObjectType type)
    {
        Fighter();
        var code = CharacterUtils.GenerateCode(50, type);
        Receive(List(kind, code));
        Fight(0.2);
        var first = Scene.FindEntity(code);
        Receive(List(kind, code));
        Fight(0.2);
        // Compares the exact class name, so an entity of a base or derived class would fail.
        Assert.Equal(kind, first?.GetType().Name);
        // Same compares references: the second announcement has to keep the entity and not replace
        // it with an equal one.
        Assert.Same(first, Scene.FindEntity(code));
        // No time passes between the two messages. The removal must not take along the entity that
        // is announced right after it, even if the old one is cleared away only in a later frame.
        Receive(new GS2U_ActorDisapearList { m_info_list = [code] });
        Receive(List(kind, code));
        Fight(0.3);
        Assert.NotNull(Scene.FindEntity(code));
        Receive(new GS2U_ActorDisapearList { m_info_list = [code] });
        Fight(0.3);
        Assert.Null(Scene.FindEntity(code));
    }

    /// <summary>
    /// The message carries the map's z in m_y. A place of 0, 0 counts as none given, and the player
    /// then stands at the start, (2, 2), and not where it died, at (15, 15).
    /// </summary>
    [Theory, InlineData(8, 9, 8, 9), InlineData(0, 0, 2, 2)]
    public void Who_is_revived_stands_where_the_server_says_or_at_the_start(float x, float z, float atX, float atZ)
    {
        var me = Fighter(15, 15);
        Receive(new GS2U_Dead { m_deadActorCode = me.code });
        Fight(1);
        // A result of 5 does not revive: the player has to be dead still. The next message leaves
        // m_result at 0 and does.
        Receive(new GS2U_PlayerRebornResult { m_playerID = me.code, m_result = 5 });
        Assert.True(me.IsDead());
        Receive(new GS2U_PlayerRebornResult { m_playerID = me.code, m_x = x, m_y = z });
        Fight(0.3);
        Assert.Equal((false, 1000, new Vector2(atX, atZ)), (me.IsDead(), me.BattleHp, me.position2d));
    }

    [Fact]
    public void The_server_sets_a_barrier_up_and_takes_it_down()
    {
        Map("field", Barrier(7, 5, 15));
        Fighter();
        // Operation 0 puts the barrier up and 1 takes it down. 13 does neither, which is tried
        // once while the barrier is down and once while it is up.
        foreach (var (operation, stands) in ((sbyte, bool)[])[(13, false), (0, true), (13, true), (1, false)])
        {
            Receive(new GS2U_Trigger { m_id = 7, m_op = operation });
            Fight(0.2);
            Assert.Equal(stands, Scene.navigator!.IsBlocked(5, 15, true));
        }
    }

    [Fact]
    public void The_machines_of_the_wild_stand_while_a_guild_holds_it()
    {
        Rules("TimeLimit", "0", EMapAI.WildMap);
        Map("field", Element(nameof(MachineTrap), "Flag", 6, 6, Number("m_id", 1) + Number("m_dataId", 4)));
        Fighter();
        Assert.Equal(0, Machines());
        // Guild 5 brings the machine. Passing to guild 6 must not add a second one, and 0, which
        // means no guild, takes it away.
        foreach (var (guild, machines) in ((ulong, int)[])[(5, 1), (6, 1), (0, 0)])
        {
            Receive(new GS2U_WildMapInfo { m_guildID = guild });
            Fight(0.5);
            // The guild is in both tuples only so that a failure shows which step it belongs to.
            Assert.Equal((guild, machines), (guild, Machines()));
        }

        // One is taken off for the player, who is an entity too.
        static int Machines() => Scene.entities!.GetAll().Count - 1;
    }

    [Fact]
    public void Another_map_on_the_same_level_is_entered_without_loading_the_level_again()
    {
        // Both maps name the same MapRes but a different MapInfo_Loc: the level can stay, while
        // the things on it have to be exchanged.
        Table("Mapsetting", $"""
            ID,MapRes,MapAi,PathGrid,WayPoint,MapInfo_Loc
            {Field},field,1,field_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml
            {Field + 1},field,1,field_PathGrid.bytes,field_wayPoint.bytes,town_MapInfo.xml
            """);
        Map("field", Barrier(7, 5, 15));
        Map("town", Barrier(8, 15, 5));
        Fighter();
        // Barrier 7 is raised before the change. Otherwise a free (5, 15) afterwards would not
        // show that the first map's barriers are gone.
        Scene.CloseOrOpenBlock(7, true);
        // The tree belongs to no map file, so if it outlives the next Enter, the level has not
        // been loaded anew.
        var tree = new Engine.GameObject("Tree");
        var me = Enter(Field + 1, 9, 9);
        Scene.CloseOrOpenBlock(8, true);
        Fight(2);
        Assert.Equal((true, false, true), (tree != null, Scene.navigator!.IsBlocked(5, 15, true), Scene.navigator.IsBlocked(15, 5, true)));
        Assert.Equal((LayerUtils.LocalPlayer, LayerUtils.Scene3DObjectMask),
            (me.transform!.GameObject.Layer, CameraManager.Instance.mainCamera!.CullingMask));
    }

    [Fact]
    public void A_skill_is_shown_again_and_again_until_its_panel_closes()
    {
        Table("MonsterBase", "ID,Model,ModelScal,DieEffect,AttrBase\n1101022,1,1,999,1 1000");
        Write("resources/Scenes/field.scene.xml", """
            <Scene><Node name="SceneRoot"><Node name="skill">
              <Camera name="Camera"/>
              <Node name="jinengyulan"><Node name="Character" pos="10 0 10"/><Node name="Near" pos="12 0 10"/><Node name="Far" pos="16 0 10"/></Node>
            </Node></Node></Scene>
            """);
        Engine.PackagedResources.Refresh();
        Fighter();
        var picture = Scene.TestPatternSkill(64, 32, Slash);
        var caster = Scene.entities!.FindAll<CreatePlayer>().Single();
        var (casts, casting) = (0, false);
        for (var frame = 0; frame < 80; frame++)
        {
            Fight(0.1);
            // Counts the moments at which a skill begins, not the frames it lasts. 80 frames of
            // 0.1 seconds make 8 seconds, in which the skill has to start twice.
            if (!casting && caster.CurrentSkill != null) casts++;
            casting = caster.CurrentSkill != null;
        }
        Assert.Equal((2, new Vector2(10, 10)), (casts, caster.position2d));
        // The preview plays on this client only, so no use of a skill may be sent to the server.
        Assert.Empty(Requests<U2GS_UseSkill>());

        // A panel goes on to its next skill within one frame.
        Scene.ClosePriviewWindow();
        picture = Scene.TestPatternSkill(64, 32, Bite);
        Fight(0.5);
        Assert.Equal((Bite, 1), (caster.CurrentSkill?.SkillID, Scene.entities.FindAll<CreateMonster>().Count));

        Scene.ClosePriviewWindow();
        Fight(0.3);
        // The test never clears picture itself. The comparison with null asks whether closing the
        // preview has disposed of it.
        Assert.True(picture == null && !caster.gameObject!.ActiveSelf && Scene.entities.FindAll<CreateMonster>().Count == 0);
    }

    [Fact]
    public void Two_rifts_of_one_kind_both_open()
    {
        Fighter();
        // Both rifts share one m_riftDataID and differ only in place, so whoever keeps them by
        // that id would lose one. The result is sorted because their order does not matter.
        Receive(new GS2U_ManorRiftList
        {
            m_riftList = [new() { m_riftDataID = 4, m_posX = 8, m_posY = 8 },
            new() { m_riftDataID = 4, m_posX = 12, m_posY = 8 }]
        });
        Fight(0.5);
        Assert.Equal([8f, 12f], Scene.PassiveDungeon.Select(rift => rift.position.x).Order());
    }

    [Fact]
    public void The_monsters_that_a_map_lists_are_loaded_with_it()
    {
        Write("resources/Prefabs/Monsters/wolf.tree.xml", "<Node name=\"wolf\"/>");
        Engine.PackagedResources.Refresh();
        Table("Model", "ID,Model\n1,Monsters/wolf");
        Rules("MapInfo_Sev", "field_7_MapInfo");
        // Three four-byte integers in the machine's own byte order. The file has to exist before
        // Fighter, which loads the map.
        Write("MapInfo/field_7_preloadInfo.bytes", [.. new[] { 2, 404, 31 }.SelectMany(BitConverter.GetBytes)]);
        Fighter();
        // No monster has been announced here, so a wolf below the root can only come from loading
        // the map.
        Assert.Single(Common.Root.ProgramRoot!.GetAllInChildren<Transform>(true), model => model.Name.Contains("wolf"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]    // the pool was filled before the first map
    public void The_server_hears_once_that_a_friend_stands(bool pooled)
    {
        Table("CampRelation", "Index,ID,DestCamp,Relation\n1_3,1,3,1\n3_1,3,1,1");
        Fighter();
        if (pooled) Scene.CreateEntitysPool();
        // The end of the birth is called by hand, so the test need not wait for it. Single then
        // fails both on a missing report and on a second one.
        Wolf(1, 6, 2, camp: 3).BirthEndAction!();
        Assert.Equal(MonsterCode(1), Assert.Single(Requests<U2GS_MonsterBornFinish>()).m_id);
    }
}
