/*
 * Sends server messages about experience, waves and merged runs to the client during a fight, then
 * reads back the notice text, the counters and the calls that reached the scripts.
 */
using Network.Messages;
using Xunit;

namespace Mirad.Tests;

public sealed class DungeonMessageTests() : FightTest(clientRun: false)
{
    [Theory]
    [InlineData(1, "+50 (200%)", 50, "kill50")]
    [InlineData(2, "+50", 50, "total")]
    [InlineData(3, "+50", 0, "")]
    [InlineData(4, "+50 (125%)", 0, "")]
    public void Experience_is_told_with_what_made_it_more(byte reason, string ending, ulong counted, string heard)
    {
        Scripts("""
            FBProg = { KillMonsterExpAddBack = note "kill", OnTotalExpChange = note "total" }
            GuildStationManager = { GetTotalAddExp = function() return 2000 end }
            """);
        var player = Fighter();
        player.SetBattleProp((CharacterBattleAttribute)313, 500L);
        var gain = new GS2U_AddExp { m_exp = 50, m_reason = reason, m_add_multi = 1 };
        Receive(gain);
        // The experience is zero here, so nothing may be added and no script called: for reason 1
        // the total stays 50 and Noted stays "kill50".
        Receive(new GS2U_AddExp { m_reason = reason });

        Assert.EndsWith(ending, ExperienceNotice.TextOf(gain));
        Assert.Equal((counted, heard), (BattleManager.Instance.TotalGainExp, Noted));
    }

    [Theory]
    [InlineData(EMapAI.HomeMine, 3, 4)]
    [InlineData(EMapAI.YanMoBoss, 0, 0)]
    public void Waves_and_merged_runs_count_only_on_maps_that_have_them(EMapAI kind, int wave, int merged)
    {
        Fighter();
        Scene.currentMapAI = kind;
        Receive(new GS2U_MirrorTotalWave { m_wave = 5 });
        Receive(new GS2U_MirrorDeadWave { m_wave = 2 });
        Receive(new GS2U_syncDungeonMergeTimes { m_dungeonID = Field, m_mergeTimes = 4 });
        // This later message names another dungeon and must not replace the 4 of Field with 9; on
        // YanMoBoss neither message about merged runs counts.
        Receive(new GS2U_syncDungeonMergeTimes { m_dungeonID = Town, m_mergeTimes = 9 });

        Assert.Equal((wave, merged), (Scene.CurWave, BattleManager.Instance.MergeTimes));
    }
}
