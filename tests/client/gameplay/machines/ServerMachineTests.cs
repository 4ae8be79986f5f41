/*
 * Plays maps in which the server runs the fight and checks what the client asks of the server
 * about machines, drops, buffs, tombs and rifts. Each test writes its tables and map text before
 * it calls Fighter, since the player's arrival loads them. It then places things through Machine,
 * a loader or a received message, moves the player with StandAt or lets time pass with Fight, and
 * looks at the scene and at Requests. KeepInBundle holds a model back until Load, which opens the
 * gap in which late news can arrive.
 */
using Common;
using Mirad.Engine;
using Mirad.Maths;
using Network.Messages;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

/// <summary>Machines and other things in the map where the server runs the fight.</summary>
public sealed class ServerMachineTests() : MachineTest(clientRun: false)
{
    [Theory]
    [InlineData(MachineType.ManorFlag, 1)]
    [InlineData(MachineType.Spring, 1)]
    [InlineData(MachineType.Spring, 0)]   // comes spent
    public void The_server_hears_of_one_entry_until_it_arms_the_machine_again(MachineType type, sbyte state)
    {
        // The state doubles as the expected count: an armed machine (1) yields one request for two
        // entries, a spent one (0) yields none.
        Fighter();
        Machine(type, 10, 10, state);
        EnterTwice();
        Assert.Equal(state, Requests<U2GS_RequestMachineTrap>().Count);
        // The same machine code is told again without a state, which arms it. Exactly one request
        // is expected after this, so Requests must hand over only what was sent since it was last
        // read.
        Machine(type, 10, 10);
        EnterTwice();
        Assert.Equal(MachineCode, Assert.Single(Requests<U2GS_RequestMachineTrap>()).m_id);

        void EnterTwice()
        {
            // Each round goes in and out again, so the second round is a real new entry and not a
            // longer stay.
            for (var i = 0; i < 2; i++)
            {
                StandAt(10, 10.5f, 0.2);
                StandAt(2, 2, 0.8);
            }
        }
    }

    [Theory]
    [InlineData("used", 0)]
    [InlineData("gone", null)]
    public void A_machine_whose_model_comes_late_is_as_the_server_last_said(string news, int? requests)
    {
        // A null in requests means that the machine must not exist after Load; a 0 means that it
        // exists but is spent.
        Fighter();
        KeepInBundle("Something");
        Tell(1);
        if (news == "used") Tell(0);
        if (news == "gone") Receive(new GS2U_ActorDisapearList { m_info_list = [MachineCode] });
        // Shows that the model is still held back, so the second message really reached a machine
        // that was not in the scene yet.
        Assert.Null(Scene.FindEntity(MachineCode));
        Load();
        Assert.Equal(requests == null, Scene.FindEntity(MachineCode) == null);
        StandAt(10, 10.5f, 0.8);
        Assert.Equal(requests ?? 0, Requests<U2GS_RequestMachineTrap>().Count);

        static void Tell(sbyte state) => Receive(new GS2U_MachineTrapList
        {
            m_info_list = [new() { m_id = MachineCode, m_dataID = (int)MachineType.Spring, m_x = 10, m_y = 10, m_stat = state }],
        });
    }

    [Fact]
    public void A_machine_of_the_wild_manor_that_is_still_loading_goes_with_its_owner()
    {
        Rules("Success", "2", EMapAI.WildMap);
        Map("field", MapText.Element("MachineTrap", "Chest", 5, 5, MapText.Number("m_id", 3) + MapText.Number("m_dataId", (int)MachineType.Chest)));
        Fighter();
        KeepInBundle("Something");
        // The manor goes to guild 5 and then to 0 while the model is held back, so Load delivers a
        // machine whose owner is already gone.
        foreach (var guild in (ulong[])[5, 0])
        {
            Receive(new GS2U_WildMapInfo { m_guildID = guild });
            Fight(0.1);
        }
        Load();
        Assert.Empty(Scene.PassiveDungeon);
    }

    [Fact]
    public void An_author_hears_of_machines_with_the_same_number()
    {
        var lines = new List<string>();
        // The listener has to be attached before Fighter, because the line is logged while the map
        // is being loaded.
        Log.MessageAnyThread += (text, _, _) => lines.Add(text);
        var fields = MapText.Number("m_id", 3) + MapText.Number("m_dataId", (int)MachineType.Chest);
        Map("field", MapText.Element("MachineTrap", "Chest", 5, 5, fields) + MapText.Element("MachineTrap", "Trunk", 8, 5, fields));
        Fighter();
        Assert.Contains("field: only one of Chest, Trunk appears, since all have the number 3.", lines);
    }

    [Fact]
    public void Two_rifts_of_one_kind_both_open_though_they_load()
    {
        Fighter();
        KeepInBundle("Something");
        // Two messages name the same kind, so only the place can tell the rifts apart; a check by
        // kind alone would swallow the second while the first is loading.
        foreach (var x in (float[])[8, 12])
            Receive(new GS2U_ManorRiftList { m_riftList = [new() { m_riftDataID = (uint)MachineType.Spring, m_posX = x, m_posY = 8 }] });
        Load();
        Assert.Equal([8f, 12f], Scene.PassiveDungeon.Select(rift => rift.position.x).Order());
    }

    [Theory]
    [InlineData("rise", 0)]
    [InlineData("glow", 1)]     // nothing in it has an end
    [InlineData("nowhere", 1)]  // it hasn't been downloaded yet
    public void A_machine_works_once_its_birth_effect_has_ended(string effect, int atOnce)
    {
        // The burst comes at the start and its particle lives 0.5 seconds, so the effect outlasts
        // the first visit of 0.2 seconds and is over after the 1.5 seconds away.
        Write("resources/Prefabs/VFX/machine/rise.tree.xml",
            "<Node><ParticleSystem looping=\"0\" duration=\"0.5\" burst=\"1\" lifetime=\"0.5\"/></Node>");
        PackagedResources.Refresh();
        Table("Dungeon_machine", $"ID,Type,Camp,Range,Model,Scale,Hp,BornEffect\n2,2,2,1,Something,10000,10,{effect}");
        Fighter();
        Machine(MachineType.Spring, 10, 10);
        // With rise the two visits give 0 and then 1 request. With an endless or absent effect
        // they give 1 and then 0, since the machine has already been used.
        foreach (var requests in (int[])[atOnce, 1 - atOnce])
        {
            StandAt(10, 10.5f, 0.2);
            Assert.Equal(requests, Requests<U2GS_RequestMachineTrap>().Count);
            StandAt(2, 2, 1.5);
        }
    }

    [Fact]
    public void A_drop_that_is_touched_is_walked_to_and_asked_for()
    {
        var player = Fighter();
        var code = CharacterUtils.GenerateCode(1, ObjectType.MonsterDrop);
        Scene.LoadDropItem(new CharacterUtils.DropItemInitInfo(new Network.Messages.DropItem
        {
            m_uid = code, m_id = 1001, m_num = 1, m_x = 6,
            m_y = 2
        }));
        Fight(0.2);
        // Touching only starts the walk; the request is looked for after two more seconds, and the
        // drop stays until the server's notice removes it.
        Assert.Single(Scene.dropItems).OnSelect(false);
        Fight(2);
        Assert.Equal(code, Requests<U2GS_GetDropItem>()[0].m_uid);
        Receive(new GS2U_DropItemCleanNotify { m_uid = [code], m_playerid = player.code });
        Fight(1);
        Assert.Empty(Scene.dropItems);
    }

    [Fact]
    public void A_rift_creates_no_machine()
    {
        Fighter();
        Assert.Null(Machine(MachineType.Fissure, 5, 5));
    }

    [Theory]
    [InlineData(EMapAI.Expedition, "01:02")]       // the last line of the boss
    [InlineData(EMapAI.ExorcismTheOmen, "00:10")]  // by its group
    [InlineData(EMapAI.TheSeaOfDemons, null)]
    [InlineData(EMapAI.WildBoss, null)]
    public void A_tomb_counts_down_where_the_activity_knows_the_time(EMapAI kind, string? shown)
    {
        Table("Mapsetting", $"""
            ID,MapRes,MapAi,PathGrid,WayPoint,MapInfo_Loc
            {Field},field,{(int)kind},field_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml
            """);
        // Boss 31 has two lines, 60 and 3725 seconds. The last one counts: 3725 seconds are
        // 01:02:05, of which the test compares 01:02.
        Table("Demon", $"ID,MonsterBorn\n{Field},1 31 0 0 0 60 0; 1 31 0 0 0 3725 0; 1 32 0 0 0 7 0");
        // Boss 31 belongs to group 4, and group 4 has 630 seconds, which is 00:10:30. The 5
        // seconds of group 3 must not be taken.
        Table("DemonLimit", $"ID,MonsterBorn,ResuTime\n{Field},4 31,3 5 0; 4 630 0");
        Fighter();
        var now = (uint)LuaScriptManager.Instance!.serverTime;
        var tomb = Machine(MachineType.BossCemetery, 5, 5, tomb: new MapTombInfo { m_bossID = 31, m_killerName = "Ann", m_deadTime = now })!;
        // Cutting off the seconds keeps the test steady if the clock ticks on; a tomb without a
        // countdown has null here and stays null.
        Assert.Equal(shown, tomb.HUDExtInfo?[..5]);
    }

    [Fact]
    public void The_server_and_the_maps_own_file_each_keep_what_they_have_placed()
    {
        Table("Collection", "ID,Model,Scale\n6,1,10000");
        Map("field", MapText.Element("MachineTrap", "Chest", 5, 5, MapText.Number("m_id", 3) + MapText.Number("m_dataId", (int)MachineType.Chest))
            + MapText.Element("CollectionStub", "Herb", 6, 8, MapText.Number("m_id", 4) + MapText.Number("m_dataId", 6)));
        Fighter();
        var tomb = Machine(MachineType.BossCemetery, 9, 9);
        // The map's own things are refreshed while the server's tomb stands. The tomb must remain
        // the very same object, and the chest and the herb of the map join it.
        Scene.UpdateMachineTrap();
        Fight(0.5);
        Assert.Same(tomb, Scene.FindEntity(MachineCode));
        Assert.Equal((2, 1), (Scene.PassiveDungeon.Count, Scene.collections.Count));
        // The resumed connection clears what the server had placed, so the tomb goes and the count
        // falls from 2 to 1, while the chest and the herb stay.
        LuaCallCS.HeartResume();
        Fight(0.5);
        Assert.Equal((1, 1), (Scene.PassiveDungeon.Count, Scene.collections.Count));
    }

    [Theory]
    [InlineData("Something")]
    [InlineData("")] // only its effect is seen
    public void A_buff_on_the_ground_is_asked_for_while_the_player_touches_it(string model)
    {
        Table("BuffObject", $"ID,model,Distance\n3,{model},2");
        Fighter();
        Assert.NotNull(Scene.LoadDropBuff(new CharacterUtils.DropBuffInitInfo(new LookInfoBuffObject
        {
            m_id = 77, m_dataID = 3, m_x = 10,
            m_y = 2
        })));
        // The buff lies at x = 10. At 7.3 the player is 2.7 away and out of reach, at 7.5 it is
        // 2.5 away and within it, so the reach goes beyond the Distance of 2 in the table.
        StandAt(7.3f, 2, 0.3);
        Assert.Empty(Requests<U2GS_UseBuffObject>());
        StandAt(7.5f, 2, 0.3);
        // Three requests in 0.3 seconds show that the client keeps asking for as long as the touch
        // lasts.
        Assert.Equal(3, Requests<U2GS_UseBuffObject>().Count);
    }

    [Fact]
    public void A_soul_ball_carries_its_player_and_ends_once()
    {
        Table("globalSetupText", "Index,Param,Param2\nCar_soulball,Prefabs/VFX/machine/glow,10");
        var player = Fighter();
        var ball = new CarrierSoulball(player);
        var arrived = 0;
        // The way is 50 long (30 and 40 at a right angle) and the table's speed is 10, so it takes
        // 5 seconds. After 2.5 the player is halfway, carried 0.5 above the ground.
        ball.Set(Vector3.Zero, new Vector3(30, 0, 40), () => arrived++);
        ball.Update(2.5f);
        Assert.Equal((new Vector3(15, 0.5f, 20), 0), (player.position, arrived));
        ball.Update(2.5f);
        // One more update after the arrival must not call the callback a second time.
        ball.Update(1);
        Assert.Equal(1, arrived);
    }

    [Theory]
    [InlineData(MachineType.CemeteryFlag, true)]
    [InlineData(MachineType.Glory, true)]
    [InlineData(MachineType.Helper, true)]
    [InlineData(MachineType.Pillar, false)]
    [InlineData(MachineType.Pot, false)]
    public void The_server_hears_of_hits_on_the_machines_that_it_counts_for(MachineType type, bool reported)
    {
        var player = Fighter();
        Machine(type, 5, 2);
        // The slash is given no target, so the machine is hit only because it stands within the
        // blow.
        player.UseSkill(Slash, null, 0);
        Fight(1);
        Assert.Equal(reported, Requests<U2GS_SkillHit>().Count == 1);
    }
}
