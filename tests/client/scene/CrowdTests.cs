/*
 * Checks which remote players are drawn when many stand together. Meet announces players at one
 * spot, Play gives the scene time to choose, and Shown reads the choice from the layer of their
 * objects: whoever is not chosen stays in the scene on the hidden layer. The tests vary guild,
 * position and map, and check that pets, shadows and a revival follow the same choice.
 */
using Network.Messages;
using VeRazov;
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

/// <summary>Of a crowd only four are shown here, which is what a player's settings begin with.</summary>
public sealed class CrowdTests : SceneTest
{
    private const ulong OurGuild = 5;

    public CrowdTests()
    {
        Table("globalSetup", """
            Index,Param
            PlayerWeightGuild,10
            """);
        Table("Character_Ambit", """
            Index,ID,Quality,SpeedWalk
            1,1,0,100
            """);
    }

    /// <summary>
    /// Guild members are announced last, after eight strangers at the same spot, so neither order
    /// nor distance can bring them among the four; only the guild's weight does. When one leaves,
    /// nine remain and the count must return to four.
    /// </summary>
    [Fact]
    public void The_player_sees_first_who_matters_to_it()
    {
        Enter(Town, 10, 2).GuildId = OurGuild;
        Meet(Enumerable.Range(100, 8), 0);
        Meet([108, 109], OurGuild);
        Play(20);
        Assert.Equal(4, Shown().Count);
        Assert.Contains(Code(108), Shown());
        Assert.Contains(Code(109), Shown());

        // Whoever leaves makes room for another.
        Receive(new GS2U_ActorDisapearList { m_info_list = [Code(108)] });
        Play(20);
        Assert.Equal(4, Shown().Count);
        Assert.DoesNotContain(Code(108), Shown());
    }

    [Fact]
    public void Who_is_not_shown_has_neither_a_pet_nor_a_shadow_to_see()
    {
        Table("Mapsetting", $"""
            ID,MapRes,MapAi,PathGrid,WayPoint,MapInfo_Loc,Show,CorpseRemain
            {Town},town,999,town_PathGrid.bytes,town_wayPoint.bytes,town_MapInfo.xml,1 1 1 1,1
            """);
        Enter(Town, 10, 2);
        Meet(Enumerable.Range(100, 8), 0, pet: 9);
        Play(20);
        // Pets are kept by their owner's code, so that those visible can be compared directly with
        // the players shown.
        var pets = Scene.entities!.GetAll().OfType<RemotePlayer>().ToDictionary(player => player.code, player => player.Pet!);
        Assert.Equal(8, pets.Count);
        Assert.Equal(Shown(), pets.Where(pet => pet.Value.Layer != LayerUtils.Hide).Select(pet => pet.Key));

        // Switching the shadows off and on again goes over all players; those not shown must not
        // get theirs back.
        GameSettingManager.Instance.HideFastShadow = true;
        GameSettingManager.Instance.HideFastShadow = false;
        Assert.Equal(Shown(), Scene.entities.GetAll().OfType<RemotePlayer>().Where(player => player.characterSkin!.ShadowSimple!.Enabled)
            .Select(player => player.code));

        var shown = Shown();
        // Death and revival must not bring a hidden player into view, so the choice is compared
        // with the one noted before.
        foreach (var hidden in pets.Keys.Except(shown))
        {
            Receive(new GS2U_Dead { m_deadActorCode = hidden });
            Play(2);
            Receive(new GS2U_PlayerRebornResult { m_playerID = hidden, m_x = 10, m_y = 5 });
        }
        Assert.Equal(shown, Shown());
    }

    /// <summary>
    /// The other player stands at 5 along the map's depth. From 18 it is out of view, from 2 it is
    /// ahead; the middle value of SetPosition is the height.
    /// </summary>
    [Fact]
    public void Who_stands_behind_the_player_is_not_shown()
    {
        Enter(Town, 10, 18);
        Meet([100], 0);
        Play(20);
        Assert.Empty(Shown());
        Scene.localPlayer!.SetPosition(new(10, 0, 2), true);
        Play(20);
        Assert.Equal([Code(100)], Shown());
    }

    [Fact]
    public void A_map_on_which_the_player_looks_far_ahead_leaves_the_next_one_as_it_is()
    {
        Table("Mapsetting", $"""
            ID,MapRes,MapAi,PathGrid,WayPoint,MapInfo_Loc
            {Town},town,999,town_PathGrid.bytes,town_wayPoint.bytes,town_MapInfo.xml
            {Field},field,{(int)EMapAI.GuildCamp},field_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml
            """);
        Table("globalSetupText", $"Index,Param2\nMapAI_Show_Scale,{(int)EMapAI.GuildCamp} 10000 20");
        // Town comes twice: the second visit shows that the wider view of the field does not
        // linger. The same player, 3 ahead, is shown in town and not on the field.
        foreach (var map in (int[])[Town, Field, Town])
        {
            Enter(map, 10, 2);
            Meet([100], 0);
            Play(20);
            Assert.Equal(map == Town ? 1 : 0, Shown().Count);
        }
    }

    /// <summary>
    /// Eight is twice the limit that holds in town, so a limit applied here would show.
    /// </summary>
    [Fact]
    public void Outside_of_cities_and_battles_all_are_shown()
    {
        Enter(Field, 10, 2);
        Meet(Enumerable.Range(100, 8), 0);
        Play(20);
        Assert.Equal(8, Shown().Count);
    }

    private static ulong Code(int id) => CharacterUtils.GenerateCode(id, ObjectType.Player);

    /// <summary>
    /// All stand at (10, 5), which leaves guild and pet as the only differences between calls.
    /// </summary>
    private static void Meet(IEnumerable<int> ids, ulong guild, uint pet = 0) => Receive(new GS2U_PlayerList
    {
        m_info_list = [.. ids.Select(id => new LookInfoPlayer { m_id = Code(id), m_career = 1, m_x = 10, m_y = 5, m_hp = 1, m_maxhp = 1,
            m_vehicle_state = 1, m_move_speed = 10, m_guildID = guild, m_pet_id = pet })],
    });

    private static List<ulong> Shown() =>
        [.. Scene.entities!.GetAll().OfType<RemotePlayer>().Where(player => player.transform!.GameObject.Layer != LayerUtils.Hide)
            .Select(player => player.code)];
}
