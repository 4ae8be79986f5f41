/*
 * Feeds stage messages, damage and scores to the shared BattleManager and checks what reaches the
 * panels and the Lua scripts. Script functions append to calls, which the tests read back as text,
 * while spoken lines and ranking rows are read from the interface. Tables and scripts are set
 * before Enter loads the map that uses them. Two clocks matter: Pass advances the fight, and the
 * hand-driven wall clock moves when a test tells it to.
 */
using Network.Messages;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

/// <summary>Stages, timed talks and the rankings of the guide maps, as the panels and scripts get them.</summary>
public sealed class StageAndGuideTests : ActivityTest
{
    private const string Said = "BossTalkPanel/Back/GameObject";

    private readonly HandClock _clock = new();

    public StageAndGuideTests()
    {
        WallClock.Source = _clock;
        Table("AIPlayerBase", "ID,Prof,Name,AttrBase,POSITION\n21,1,MonWolf,1 500,400 400\n22,1,MonBoar,1 500,\n23,1,MonAshmane,1 500,");
        // Talks 11 and 13 share type 14 and second 3, so they compete for the same moment. Talk 12
        // depends on a stage and stays silent on a map that reaches none.
        Table("MonsterTalk",
            "ID,StringID,Time,PlayType,PlayParam\n11,Talk11,1000,14,3\n12,Talk12,1000,15,2 1\n13,Talk13,1000,14,3\n1528,Talk13,1000,1,");
    }

    private static BattleManager Battle => BattleManager.Instance;

    /// <summary>
    /// The companion is looked up after a short pass of time, and the cast and the null-forgiving
    /// mark require that it exists by then.
    /// </summary>
    private Character Companion(int id)
    {
        Battle.CreateGuidePlayer(id);
        Pass(0.2);
        return (Character)Scene.FindEntity(PlayerCode(id))!;
    }

    private static void HurtBoss(Character who, uint damage) => Battle.UpdateDamageInfo(who.code, hurt: damage, hurtBoss: damage);

    [Theory]
    [InlineData(EMapAI.Sprite, "sprite2 wave4")]
    [InlineData(EMapAI.SeaFight, "sea2")]
    [InlineData(EMapAI.LoversFB, "lovers4")]
    public void The_scripts_of_a_map_hear_of_harder_stages_and_of_kills(EMapAI kind, string heard)
    {
        Script("""
            local function note(name) return function(number) calls = calls .. name .. math.tointeger(number) .. " " end end
            SpriteDungeonManager = { StageDifficultyChange = note "sprite", WaveKillMonsterNumChange = note "wave" }
            SeaFightManager = { StageDifficultyChange = note "sea" }
            LoversManager = { WaveKillMonsterNumChange = note "lovers" }
            """);
        Enter(kind, "MonsterTalk=11 12");
        // One stage reached gives difficulty 2; one reached and one failed give real stage 3. The
        // empty message at the end must not undo either.
        Receive(new GS2U_CurReachStageList { m_stageList = [1] });
        Receive(new GS2U_CurReachStageList { m_stageList = [1], m_failedList = [2] });
        Receive(new GS2U_CurReachStageList());
        Battle.WaveKillMonsterNum = 4;

        // Just the end of the text is compared, since the scripts may have been told of earlier
        // values as well.
        Assert.EndsWith(heard, Calls);
        Assert.Equal((2, 3, true, false), (Battle.Difficulty, Battle.CurrRealStage, Battle.StageIsReach(1), Battle.StageIsReach(2)));
        Assert.Equal("Twelve", Line(Said));
    }

    [Theory]
    [InlineData(1, 1u, 2)]
    [InlineData(2, 2u, null)]
    [InlineData(404, 0u, null)]
    public void A_timed_stage_ends_after_its_whole_seconds(uint stage, uint current, int? seconds)
    {
        Table("MapStage", "ID,StageTarget\n1,1 5 2500\n2,2 5 2500");
        Enter(EMapAI.Sprite);
        Receive(new GS2U_CurMapStage { m_stage = stage });
        // The sum binds tighter than ??, so this reads (serverTime + seconds) ?? 0 and a null
        // gives a finish time of 0. The 2500 of stage 1 count as 2 seconds, and the unknown stage
        // 404 leaves the current stage at 0.
        Assert.Equal((current, LuaScriptManager.Instance!.serverTime + seconds ?? 0), (Battle.CurMapStage, Battle.StageFinishTime));
    }

    [Fact]
    public void Of_two_talks_for_one_second_the_first_is_said()
    {
        Enter(EMapAI.NormalMain, "MonsterTalk=12 11 13");
        // The set collects each different text seen in eight seconds. Talk 13, had it been said at
        // any time, would appear as a third entry.
        HashSet<string> heard = [];
        while (Battle.TotalCountDown < 8)
        {
            Pass(0.1);
            if (Battle.TotalCountDown < 3) Assert.Equal("", Line(Said));
            heard.Add(Line(Said));
        }
        Assert.Equal(["", "Eleven"], heard);
    }

    [Theory]
    [InlineData(0)]    // before the panel exists
    [InlineData(60)]   // sixty frames of this length are less than a second, so no check is made between 60 and 61
    public void A_line_is_said_in_its_second(int second)
    {
        Table("MonsterTalk", $"ID,StringID,Time,PlayType,PlayParam\n11,Talk11,1000,14,{second}");
        // The map is driven by steps of 1/60 second until half a second past the end of the wanted
        // one, so the line must still be on the panel then.
        Enter(EMapAI.NormalMain, "MonsterTalk=11");
        while (Battle.TotalCountDown < second + 1.5f) Battle.OnUpdate(1 / 60f);
        Assert.Equal("Eleven", Line(Said));
    }

    [Fact]
    public void On_the_guide_map_of_the_world_boss_the_hardest_hitter_leads_and_the_dead_leave_the_ranking()
    {
        Enter(EMapAI.NormalMain, "MapAi1_Type=6", "OnClient=1");
        var rival = Companion(21);
        // The rival's blow alone does not open the ranking; it appears with the player's first
        // one. The player's 300 then rank below 500, and a second 300 makes 600 and the lead.
        HurtBoss(rival, 500);
        Assert.False(Shows("TheOmenRankPanel/Panel"));
        HurtBoss(Me, 300);
        Assert.Equal([rival.Name, "Ilka"], Ranked());
        HurtBoss(Me, 300);
        Assert.Equal(["Ilka", rival.Name], Ranked());

        CombatUtils.TriggerDead(rival, Me);
        Pass(0.3);
        // The reply is tied to the wall clock: 1500 is too early and 2000 is enough. The passes of
        // 1.1 seconds give the fight time to notice.
        _clock.Pass(1500);
        Pass(1.1);
        Assert.Equal("", Line(Said));
        _clock.Pass(500);
        Pass(1.1);
        HurtBoss(Me, 1);
        Assert.Equal(["Ilka"], Ranked());
        Assert.Equal("The answer", Line(Said));

        // The query is lazy and reads the panel anew whenever an assertion enumerates it.
        static IEnumerable<string?> Ranked() => Rows("TheOmenRankPanel/Panel/Panel/grid").Select(row => row.At<Engine.Text>("Name").Value);
    }

    [Fact]
    public void On_the_guide_map_of_the_fire_demon_the_player_is_ranked_before_its_first_blow()
    {
        Script("""
            YanMoGuideManager = {}
            function YanMoGuideManager.SetRankInfo(damage, rank, list)
              calls = calls .. string.format("%d:%d of %d, best %d; ", rank, damage, list.Count, list[0].m_damage)
            end
            """);
        Enter(EMapAI.NormalMain, "MapAi1_Type=9", "OnClient=1");
        HurtBoss(Companion(21), 500);
        HurtBoss(Me, 600);
        // After the companion's blow the list already holds two entries and the player is second
        // with 0. The player's 600 then puts it first.
        Assert.Equal("2:0 of 2, best 500; 1:600 of 2, best 600;", Calls);
    }

    [Fact]
    public void On_the_guide_map_of_the_battlefield_whoever_falls_behind_the_third_begins_anew()
    {
        Script("""
            BattleFieldGuidPanel = {}
            function BattleFieldGuidPanel.ShowScoreRank(list, mine)
              calls = ""
              for i = 0, list.Count - 1 do calls = calls .. string.format("%d ", list[i].m_value) end
              calls = calls .. string.format("(%d)", mine)
            end
            """);
        Enter(EMapAI.NormalMain, "MapAi1_Type=8", "OnClient=1");
        // The array is built in full before the loop starts, so all three companions exist when
        // the first score is entered. The script clears calls each time, which leaves the last
        // ranking to compare.
        foreach (var (who, score) in new[] { (Companion(21), 30), (Companion(22), 20), (Me, 10), (Companion(23), 25) })
            Battle.FillBattleFieldRank(who.code, score);
        Assert.Equal("30 25 20 (10)", Calls);
        // The player's 10 had fallen behind the third place, so 22 replaces it. Added up it would
        // be 32 and lead the list; as it is, it takes third place from the 20.
        Battle.FillBattleFieldRank(Me.code, 22);
        Assert.Equal("30 25 22 (22)", Calls);
    }

    public override void Dispose()
    {
        // The clock source is static and would otherwise stay in force for the tests that run
        // afterwards.
        WallClock.Source = TimeProvider.System;
        base.Dispose();
    }
}
