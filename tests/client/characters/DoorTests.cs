/*
 * Places a player within reach of a door and checks what the door does, mostly by the requests
 * sent to the server. StandIn sets the kind of map, writes the table of doors and creates player
 * and door; a test then changes level, score or manor data, and Fight lets the door act. Scripts
 * that a door asks are replaced by small stubs before the door is created.
 */
using Mirad.Engine;
using Mirad.Maths;
using Network.Messages;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

public sealed class DoorTests() : FightTest(clientRun: false)
{
    private const int Asks = 4, ToTown = 5, Back = 6, Upward = 7, ToCity = 8, ToBorder = 9, Across = 10, Heaven = 2,
        Gate = GameSceneManager.FirstBorderGate;

    /// <summary>
    /// Player and door are 1 apart and the range is 2, so the door can act as soon as time passes.
    /// Conditions that it checks must be set before the first Fight.
    /// </summary>
    private LocalPlayer StandIn(int door, EMapAI kind = EMapAI.NormalMain)
    {
        Rules("Name", "field", kind);
        Table("Dungeon_Teleport", $"""
            ID,Type,Range,Scale,TargetMap,LVmin,TeleportPosition
            {Asks},1,2,10000,,,
            {ToTown},4,2,10000,{Town},10,
            {Back},4,2,10000,0,,
            {Upward},4,2,10000,{Heaven},,
            {ToCity},4,2,10000,{GameSceneManager.StormDCMapId},,
            {ToBorder},4,2,10000,{GameSceneManager.BorderMapId},,
            {Across},3,2,10000,,,4 16
            {Gate},5,2,10000,{Town},,
            """);
        var player = Fighter(10, 10);
        var code = CharacterUtils.GenerateCode(1, ObjectType.Teleporter);
        // The kind of door is found by m_dataId in the table above, while the code only identifies
        // this one entity in the scene.
        Scene.LoadEntity<TransferDoor>(new CharacterUtils.TransferDoorInitInfo { m_id = code, m_dataId = door, m_x = 11, m_z = 10 }, null);
        return player;
    }

    [Fact]
    public void A_door_acts_every_five_seconds_of_the_player_s_life()
    {
        var player = StandIn(Asks);
        Fight(1);
        Assert.Single(Requests<U2GS_UseTeleporter>());
        // The 6 s spent about to die don't count. Afterwards 1 + 3.5 = 4.5 s have been lived since
        // the start, which is too few for a second request; one more second passes the five.
        player.SetFlag(ECharacterFlag.WillDead, true);
        Fight(6);
        player.SetFlag(ECharacterFlag.WillDead, false);
        Fight(3.5);
        Assert.Empty(Requests<U2GS_UseTeleporter>());
        Fight(1);
        Assert.Single(Requests<U2GS_UseTeleporter>());
    }

    /// <summary>
    /// LVmin is 10 and inclusive: 9 sends nothing, 10 sends one request.
    /// </summary>
    [Theory]
    [InlineData(9, 0)]
    [InlineData(10, 1)]
    public void Another_map_opens_from_a_level_on(int level, int requests)
    {
        StandIn(ToTown).Level = level;
        Fight(1);
        Assert.Equal(requests, Requests<U2GS_RequestEnterMap>().Count);
    }

    [Fact]
    public void A_gate_to_two_borders_offers_the_choice_once_for_each_step_into_it()
    {
        Scripts("StormDCManager = { OpenStormDragonCityTransferPanel = function() note 'choice' () end }");
        var player = StandIn(Gate);
        Receive(new GS2U_dragon_city_info
        {
            m_border_list = [.. Enumerable.Range(1, 9)
            .Select(id => new dragon_city_border { m_server_id = (ushort)id })]
        });
        // The player stands at x = 10 within reach, leaves to x = 3 and returns. Each stay lasts 6
        // s, longer than the five after which a door acts again, so a second "choice" without a
        // new step would be noticed.
        foreach (var (x, offers) in (ReadOnlySpan<(float, string)>)[(10, "choice"), (3, "choice"), (10, "choice choice")])
        {
            player.SetPosition(new Vector3(x, 0, 10), true);
            Fight(6);
            Assert.Equal(offers, Noted);
        }
    }

    [Fact]
    public void A_door_within_the_map_puts_the_player_at_its_other_end()
    {
        var player = StandIn(Across);
        Fight(2);
        Assert.Equal(new Vector2(4, 16), player.position2d);
    }

    /// <summary>
    /// An ordinary gate takes the only border in the list, 12. The door to the border takes the
    /// stored ServerID, 34, and ignores that list, but works only while the city is open. The index
    /// sent is the id of the door.
    /// </summary>
    [Theory]
    [InlineData(Gate, false, 12)]
    [InlineData(ToBorder, true, 34)]   // the own server's
    [InlineData(ToBorder, false, null)]
    public void A_gate_to_one_border_leads_there_unasked(int door, bool isOpen, int? server)
    {
        OpenCity(isOpen);
        StoredSettings.SetInt("ServerID", 34);
        StandIn(door);
        Receive(new GS2U_dragon_city_info { m_border_list = [new dragon_city_border { m_server_id = 12 }] });
        Fight(1);
        Assert.Equal(server is { } id ? [(id, door)]
            : [], Requests<U2GS_dragon_city_border_enter>().Select(way => ((int)way.m_server_id, (int)way.m_index)));
    }

    [Theory, InlineData(true), InlineData(false)]
    public void The_shared_city_is_a_map_like_any_other_until_it_opens(bool isOpen)
    {
        OpenCity(isOpen);
        StandIn(ToCity);
        Fight(1);
        // Open, the city has a request of its own; closed, the door falls back to the one for
        // ordinary maps.
        Assert.Equal(1, isOpen ? Requests<U2GS_dragon_city_enter>().Count : Requests<U2GS_RequestEnterMap>().Count);
    }

    /// <summary>
    /// The stub answers true only if it is called with an argument that isn't nil or false, so a
    /// caller that forgets it sees a closed city.
    /// </summary>
    private void OpenCity(bool isOpen) =>
        Scripts($"StormDCManager = {{ isOpen = function(asked) return asked and {(isOpen ? "true" : "false")} end }}");

    /// <summary>
    /// The door to Town opens to the attacker of Town. The way back, whose target is 0, leads to
    /// the manor that the player defends and to none if he defends none.
    /// </summary>
    [Theory]
    [InlineData(ToTown, Town, 0, Town)]
    [InlineData(ToTown, Field, Town, null)]   // only its attackers get into another manor
    [InlineData(Back, 0, Town, Town)]
    [InlineData(Back, Town, 0, null)]
    public void A_manor_opens_to_who_attacks_or_defends_it(int door, uint attacks, uint defends, int? enters)
    {
        // Level 10 meets the LVmin of the door to Town, so that only the manor data can decide.
        StandIn(door, EMapAI.Manor).Level = 10;
        BattleManager.Instance.SetManorData(Field, attacks, defends);
        Fight(1);
        Assert.Equal(enters, (int?)Requests<U2GS_EnterManorWar>().SingleOrDefault()?.m_manor_id);
    }

    [Theory]
    [InlineData(49, 0)]
    [InlineData(50, 1)]
    public void A_higher_heaven_opens_from_a_score_on(int score, int requests)
    {
        // The row is found by its Stage, which equals the door's target map. Its condition "1 50"
        // asks for a score of 50, and exactly 50 is enough.
        Table("HeavenBase", $"ID,Stage,EntryCond\n1,{Heaven},1 50");
        StandIn(Upward, EMapAI.Heavy);
        BattleManager.Instance.HeavyScore = score;
        Fight(1);
        Assert.Equal(requests, Requests<U2GS_ThreeHeavenEnterMap>().Count);
    }
}
