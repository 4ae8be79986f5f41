/*
 * Checks that the panels held by BattleUIManager open without errors, and the arithmetic behind
 * the boss health bars and the revival count. The first test needs a PanelWorld; the others work
 * on plain objects.
 */
using System.Reflection;
using HUD;
using HUD.NHUD;
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

[Collection("game")]
public sealed class BattlePanelTests
{
    [Fact]
    public void Panels_of_maps_find_their_children()
    {
        using var world = new PanelWorld();
        world.Start();
        // Reflection finds the panels in the private fields, so a newly added PanelRef field is
        // covered without changing the test.
        var panels = typeof(BattleUIManager).GetFields(BindingFlags.Instance | BindingFlags.NonPublic)
            .Select(field => field.GetValue(BattleUIManager.Instance)).OfType<PanelRef>().ToList();
        Assert.NotEmpty(panels);
        foreach (var panel in panels) Assert.True(panel.Open() != null, $"\"{panel.Name}\" has no template.");
        world.Step(2);

        Assert.Empty(world.Errors);
    }

    /// <summary>
    /// Health 600 of 1000 in four bars of 250 makes two full bars and 100 / 250 = 0.4 of the next.
    /// </summary>
    [Theory]
    [InlineData(1000, 1000, 4, 4, 0)]         // all four bars are full
    [InlineData(750, 1000, 4, 3, 0)]
    [InlineData(600, 1000, 4, 2, 0.4f)]
    [InlineData(0, 1000, 4, 0, 0)]
    [InlineData(20_000_000_000, 20_000_000_000, 2, 2, 0)]
    [InlineData(3, 3, 10, 3, 0)]              // more bars than health
    public void A_boss_shows_its_health_in_bars(long health, long max, int bars, int below, float fill)
    {
        var boss = new BossHealth();
        boss.Set(health, max, bars);
        Assert.Equal((below, fill), (boss.m_foldCount, MathF.Round(boss.Fill, 3)));
    }

    [Fact]
    public void Losing_several_bars_animates_through_all_of_them()
    {
        var boss = new BossHealth();
        boss.Set(1000, 1000, 4);
        boss.SetBossHP(900);
        Assert.Equal(0.6f, boss.Fill, 3);
        boss.SetBossHP(100);
        Move();
        // One move is not enough: the count goes from 3 to 0 over many moves, while 100 / 250
        // leaves a fill of 0.4.
        Assert.Equal(3, boss.m_foldCount);
        for (var i = 0; i < 100; i++) Move();
        Assert.Equal((0, 0.4f), (boss.m_foldCount, MathF.Round(boss.Fill, 3)));

        void Move()
        {
            boss.MoveNowBar();
            boss.MoveMiddleBar();
        }
    }

    [Fact]
    public void Deaths_are_counted_together_until_the_time_window_ends()
    {
        // The window starts with the first death: 1059 is still within 1000 + 60, but 1060 begins
        // a new count at 1.
        var deaths = default(ReviveCount).Died(1000, 60).Died(1010, 60).Died(1059, 60);
        Assert.Equal(3, deaths.num);
        Assert.Equal(1, deaths.Died(1060, 60).num);
    }
}
