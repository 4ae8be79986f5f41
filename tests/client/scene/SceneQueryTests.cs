/*
 * Checks the scene's queries that depend on Lua globals or on the players around, from item lists
 * and sexes to buffs and rewards. Most tests first define the globals through Scripts, which
 * restarts the Lua side, so that each call replaces what an earlier one defined. They then ask the
 * scene and compare its answer, or read what the script noted.
 */
using VeRazov;
using Xunit;

namespace Mirad.Tests;

/// <summary>What the scene asks the scripts on behalf of others.</summary>
public sealed class SceneQueryTests() : FightTest(clientRun: false)
{
    [Fact]
    public void The_items_of_all_maps_are_listed_once()
    {
        // Covers a repeated id, an entry that is no table and an item without an id. The 7 is
        // listed once, the 3 and the empty item are skipped, and 9.5 becomes 9.
        Scripts("MapItemBaseData = { { { m_itemId = 7 }, { m_itemId = 9.5 } }, 3, { { m_itemId = 7 }, {} } }");
        Assert.Equal([7, 9], Scene.GetAllItemCfgId());
    }

    [Fact]
    public void A_player_of_a_sex_is_found_among_those_whom_the_scripts_know()
    {
        Scripts("FriendsManager = { GetFriendsSex = function(code) return ({ [7] = 0, [9] = 1 })[code & 0xffffffff] end }");
        var me = Fighter();
        var (unknown, known) = (Stranger(8, 3, 3), Stranger(9, 4, 4));
        // Sex 0 finds the own player and 1 finds player 9. Player 8, for whom the script returns
        // nil, is found under 2, and 3 matches nobody.
        Assert.Equal(new Player?[] { me, known, unknown, null }, Enumerable.Range(0, 4).Select(Scene.GetPlayerWithSex));
    }

    [Theory]
    [InlineData("", 0, false)]
    [InlineData("DragonGodPanelManager = { getBattleGodID = function() end }", 0, false)]
    [InlineData("DragonGodPanelManager = { getBattleGodID = function() return 12 end, LZDFuncIsOpenCSCall = function() return true end }", 12, true)]
    public void Without_an_answer_there_is_no_dragon(string script, int dragon, bool open)
    {
        Scripts(script);
        Assert.Equal((dragon, open), (Scene.BattleDragonId, Scene.SpiritDragonOpen));
    }

    [Fact]
    public void Each_character_keeps_its_own_choice()
    {
        Scripts("PlayerInfo = { id = 5 }");
        Scene.DNTGAutoSet = true;
        Scripts("PlayerInfo = { id = 6 }");
        Assert.False(Scene.DNTGAutoSet);
        Scripts("PlayerInfo = { id = 5 }");
        // The choice outlives two restarts of the scripts, so it cannot rest in their globals; it
        // follows the id in PlayerInfo.
        Assert.True(Scene.DNTGAutoSet);
    }

    [Theory, InlineData(9, true), InlineData(0, false)]
    public void Only_the_helpers_on_a_guide_map_get_its_buff(int type, bool buffed)
    {
        Table("BuffBase", "ID\n900");
        Rules("MapAi1_Type", $"{type}");
        Fighter();
        var helper = Stranger(8, 3, 3);
        Scene.YanmoGuideRobotAddBuff(900);
        Fight(0.1);
        Assert.Equal(buffed, helper.GetBuffWithConfig(900) != null);
    }

    [Fact]
    public void An_attacker_that_has_gone_cannot_be_struck_back_at()
    {
        var me = Fighter();
        var (first, second) = (Stranger(8, 3, 3), Stranger(9, 4, 4));
        me.FightBackShowList.AddRange([first.code, second.code]);
        Scene.PostRemove(first.code);
        Fight(0.3);
        // The list is checked after some fight time has passed; only the attacker that was removed
        // has left it.
        Assert.Equal([second.code], me.FightBackShowList);
        Enter(Field, 3, 3);
        Assert.Empty(me.FightBackShowList);
    }

    [Fact]
    public void The_scripts_get_a_reward_as_rows_and_nothing_for_an_empty_list()
    {
        Scripts("""
            CommonNotice = {
              Common_animNoticeNew = function(coins, items) note(tostring(items))(#coins * 100 + coins[2].m_type * coins[2].m_amount) end
            }
            """);
        Scene.ShowCommonReward([new(), new() { m_type = 3, m_amount = 7 }], []);
        // Two coins give 200, and the second, Lua's index 2, adds 3 * 7 = 21. The empty item list
        // arrives as nil, not as an empty table.
        Assert.Equal("nil221", Noted);
    }
}
