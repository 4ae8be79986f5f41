/*
 * Follows the three-heaven activity from its countdown to its settlement by sending the server's
 * messages with chosen times. The start time decides the phase, so most tests call StartedAgo
 * after entering the map and then let the clock run on. The timetable, the chest notices, the
 * gates, the score and the final panel are read as text. Buttons that lead to scripts are checked
 * with small script stubs that record the call.
 */
using Network.Messages;
using Xunit;

namespace Mirad.Tests;

/// <summary>The fight begins 10 seconds after the start, the second heaven opens 30 seconds later, and the boss comes after 90.</summary>
public sealed class HeavenPanelTests : ActivityTest
{
    private const string Timetable = "TripleHeavenActivePanel/Prompt", Settle = "HeavySettlePanel/Panel/Panel/";

    /// <summary>
    /// The message carries a point in time and not a duration, so subtracting from Now puts the
    /// client at any moment of the activity.
    /// </summary>
    private static void StartedAgo(uint seconds) => Receive(new GS2U_ThreeHeavenActivityStartTime { m_time = Now - seconds });

    /// <summary>
    /// At 41 s the second heaven has been open for a second (10 + 30) and the boss is 59 s away (10
    /// + 90 - 41). At 101 s the boss is there and the end is counted: 499 s are left, so the
    /// activity ends 600 s after its start.
    /// </summary>
    [Theory]
    [InlineData(5, "")]
    [InlineData(10, "The boss comes in | 01:30 | Second heaven in | 00:30")]
    [InlineData(41, "The boss comes in | 00:59 | The second heaven is open")]
    [InlineData(101, "Ends in | 08:19 | The second heaven is open")]
    public void The_timetable_shows_what_comes_next(uint seconds, string expected)
    {
        Enter(EMapAI.Heavy);
        StartedAgo(seconds);
        Assert.Equal(expected, Line(Timetable));
        // The button for the rules is there just as long as the timetable is empty, that is before
        // the fight.
        Assert.Equal(expected == "", Shows("TripleHeavenActivePanel/Rule"));
    }

    [Fact]
    public void Chests_are_announced_and_counted_with_a_warning_before_they_disappear()
    {
        Enter(EMapAI.Heavy);
        StartedAgo(10);
        Receive(new GS2U_ThreeHeavenObjectRefreshTime { m_time = Now + 3 });
        Assert.Equal(["Chests appear in 3 s"], Notices);
        Assert.EndsWith("Chests in | 00:03", Line(Timetable));

        Pass(3);
        Receive(new GS2U_ThreeHeavenObjectRestNumber { m_number = 8 });
        Pass(2);
        Assert.Empty(Notices);
        Assert.EndsWith("Chests left | 8", Line(Timetable));
        // Seventeen seconds have gone by since the chests came, and 3 or 4 remain, so the client
        // gives them about twenty. The quiet check after 2 s shows that the warning is kept for
        // the end.
        Pass(15);
        Assert.Matches("The chests vanish in [34] s", Assert.Single(Notices));
    }

    [Fact]
    public void The_gates_to_other_heavens_are_offered_when_the_fight_begins()
    {
        const string Gates = "BattleGuidePanel/Panel/Heavy/ObjectGroup";
        Map("field", Element("Trigger", 1, 10, 10, """
            <m_inMessageId type="String" valueType="System.String" value="Teleport"/>
            <m_inArgs type="List" valueType="System.Collections.Generic.List`1[System.String]" count="1">
              <item type="String" valueType="System.String" value="2,0"/>
            </m_inArgs>
            """));
        Enter(EMapAI.Heavy);
        // Eight seconds plus one leaves about one until the fight at 10, so the gates are not yet
        // listed. Two seconds later they are.
        StartedAgo(8);
        Pass(1);
        Assert.Matches("The fight begins in [12] s", Assert.Single(Notices));
        Assert.Empty(Texts(Gates));
        Pass(2);
        Assert.Equal("To the second heaven", Line(Gates));
        // At this speed the walk started by the tap needs no further wait. The check asks for
        // progress on both axes towards the gate at 10, 10, not for arrival.
        Me.Speed = 500;
        Tap(Rows(Gates)[0].At("Object"));
        Assert.True(Me.position2d is { x: > 2.5f, y: > 2.5f });
    }

    [Theory]
    [InlineData(0, 0, "None | Your score | 1350")]
    [InlineData(7, 200, "7 | Your score | 1350 (with 200 for rank 2 at the boss)")]
    public void The_end_shows_rank_and_rewards_and_leaves_automatically(int rank, int bossScore, string expected)
    {
        Enter(EMapAI.Heavy);
        // Rank 0 means no rank and is shown as None, and the bracket for the boss is left out when
        // its score is 0. The best players are sent out of order on purpose: A has to come first.
        Receive(new GS2U_ThreeHeavenActivityEnd
        {
            m_rank = (ushort)rank, m_score = 1350, m_bossRank = 2, m_bossScore = (ushort)bossScore,
            m_coinList = [new() { m_type = 11, m_amount = 300 }], m_itemList = [new() { m_itemID = 501, m_count = 3 }],
            m_topinfo = [new() { m_rank = 4, m_name = "D" }, new() { m_rank = 1, m_name = "A" }],
        });
        Assert.Contains($"Your rank | {expected} | Rewards | x3 | x300 | The best | A |", Line(Settle + "Info"));
        Pass(1);
        Assert.Equal("Leave (2)", Line(Settle + "Continue"));
        Pass(5);
        // The waiting time goes well past the end of the countdown, so a request repeated on later
        // ticks would be noticed.
        Assert.Single(Requests<U2GS_RequestEnterMap>());
    }

    [Fact]
    public void The_score_rolls_up_and_the_last_five_seconds_are_counted()
    {
        Enter(EMapAI.Heavy);
        StartedAgo(10);
        Receive(new GS2U_ThreeHeavenPlayerScore { m_currScore = 120 });
        Receive(new GS2U_ThreeHeavenTimeUp());
        Assert.Contains("5", Assert.Single(Notices));
        Pass(2);
        // The manager has the full score, and after 2 s the rolling number on the panel has caught
        // up with it.
        Assert.Equal(("120", 120), (Line("TripleHeavenActivePanel/Score/MyScore/Count"), BattleManager.Instance.HeavyScore));
        Assert.Contains("3", Assert.Single(Notices));
        Pass(4);
        Assert.Empty(Notices);
    }

    [Fact]
    public void The_next_heaven_is_offered_once_with_the_points_for_it()
    {
        Enter(EMapAI.Heavy);
        StartedAgo(10);
        // The offer comes when 100 points are reached, not at 99, and 110 does not bring it back.
        foreach (var (score, isSaid) in new[] { (99, false), (100, true), (110, false) })
        {
            Receive(new GS2U_ThreeHeavenPlayerScore { m_currScore = (uint)score });
            Pass(0.5);
            Assert.Equal(isSaid, Shows("BossTalkPanel/Back/Button") && Line("BossTalkPanel/Back") != "");
            // Long enough for the talk to close, so that the next step doesn't see the text of
            // this one.
            Pass(15);
        }
    }

    [Fact]
    public void The_rules_are_offered_before_the_fight_and_the_ranks_during_it()
    {
        // The stubs leave a trace in calls, which shows which script function a button reached and
        // with which text.
        Script("""
            CommonNotice = { ShowHelpByContent = function(text) calls = text end }
            TripleHeavenManager = { openRankPanel = function() calls = "ranks" end }
            """);
        Enter(EMapAI.Heavy);
        Tap("TripleHeavenActivePanel/Rule");
        Assert.Equal(LuaCallCS.String0("Heaven_Desc1"), Calls);
        StartedAgo(10);
        Tap("TripleHeavenActivePanel/Rank");
        Assert.Equal("ranks", Calls);
    }
}
