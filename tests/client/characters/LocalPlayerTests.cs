using Network.Messages;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

public sealed class LocalPlayerTests() : FightTest(clientRun: false)
{
    [Theory]
    [InlineData(EMapAI.WildMap, true)]
    [InlineData(EMapAI.SeaFight, false)]
    [InlineData(EMapAI.XORoom, false)]
    public void The_map_decides_whether_the_player_stays_armed_after_a_fight(EMapAI kind, bool stays)
    {
        Rules("TimeLimit", "300", kind);
        var player = Fighter();
        player.IsBattleState = true;
        Fight(4.5);
        Assert.True(player.IsBattleState);
        Fight(1);
        Assert.Equal(stays, player.IsBattleState);
    }

    [Theory]
    [InlineData(EMapAI.WildBoss, 31, 12)]
    [InlineData(EMapAI.WildBoss, 0, 2)]
    [InlineData(EMapAI.WildMap, 31, 2)]
    public void The_revived_player_walks_back_to_the_wild_boss_that_it_chose(EMapAI kind, int chosen, float endsAt)
    {
        Rules("TimeLimit", "300", kind);
        Table("MapAutoMove", $"ID,MapAutoMove\n{Field},\"{{1,31,12,2,1,1}}\"");
        Scripts($"TheOmenManager = {{ curSelectMonster = {chosen} }}");
        var player = Fighter();
        player.OnRevive();
        Fight(5);
        Assert.Equal(endsAt, player.position2d.x, 0.1f);
    }

    [Theory]
    [InlineData("404", 0)]
    [InlineData("1", 2)]       // its own, and a minute more fits
    [InlineData("1, 2", 1)]
    [InlineData("2", 3)]
    [InlineData("3", 4)]
    [InlineData("4", 0)]
    public void A_script_asks_what_a_buff_would_do_beside_the_one_that_the_player_has(string arguments, long answer)
    {
        Table("BuffBase", "ID,TimePara,groupID,level,Replace\n1,60000 150000 1 1,5,1,1\n2,1000 1000 1 1,5,2,1\n3,1000 1000 1 1,5,1,1\n4,1000 1000 1 1,6,1,1");
        Scripts($"Shop = {{ ask = function(player) return player:CheckAdd({arguments}) end }}");
        var player = Fighter();
        BuffManager.Instance.AddLocalBuff(player.code, player.code, 1);
        Assert.Equal(answer, LuaConfigManager.Instance.GetCfg("Shop")!.Get<LuaFunction>("ask")!.Call(player)![0]);
    }

    [Fact]
    public void Who_attacked_is_an_enemy_for_as_long_as_the_server_says()
    {
        Table("Character_Ambit", "Index,ID,SpeedWalk\n1_0,1,200");
        Rules("TimeLimit", "300", EMapAI.WildMap);
        var (player, other) = (Fighter(), Stranger(8, 5, 2));
        foreach (byte status in (byte[])[1, 0])
        {
            Receive(new GS2U_fight_back_status { m_target_player_id = other.code, m_status = status });
            Assert.Equal(status == 1, player.GetRelation(other, (int)Force.Enemy));
        }
    }
}
