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
        var panels = typeof(BattleUIManager).GetFields(BindingFlags.Instance | BindingFlags.NonPublic)
            .Select(field => field.GetValue(BattleUIManager.Instance)).OfType<PanelRef>().ToList();
        Assert.NotEmpty(panels);
        foreach (var panel in panels) Assert.True(panel.Open() != null, $"\"{panel.Name}\" has no template.");
        world.Step(2);

        Assert.Empty(world.Errors);
    }

    [Fact]
    public void Displays_over_heads_have_all_their_templates()
    {
        using var world = new PanelWorld();
        var panel = world.Start().OpenScene<TextFollowPanel>("TextFollowPanel")!;
        var library = panel.Transform.Find("HUDUnitTypeLib")!;

        Assert.All(HUDBaseUnitManager.Templates, name => Assert.NotNull(library.Find(name)));
        Assert.All(HUDCombatUnitManager.Templates, name => Assert.NotNull(library.Find("BattleDataUnit")!.Find(name)!.GameObject.Get<Text>()));
    }

    [Fact]
    public void A_line_without_text_lets_the_ones_above_come_down()
    {
        using var world = new PanelWorld();
        world.Start();
        HUDSys.Create();
        world.Step();
        UIManager.Instance.OpenScene<TextFollowPanel>("TextFollowPanel");
        world.Step(2);
        var display = HUDWarehouse.Instance.BorrowHUDObject(eHUDHostType.NPC, new([eHUDUnitType.Name, eHUDUnitType.Title]))!;
        display.SetVisible(true);
        display.SetString("Wen", Color.White, eHUDElementType.Name);
        display.SetString("Keeper", Color.White, eHUDElementType.Title);
        display.SetLocation(new Vector3(100, 100, 0));
        var canvas = UIManager.Instance.FindUISceneByName("TextFollowPanel")!.Transform.Find("Anchor/TextCanvas")!;
        var title = canvas.GameObject.GetAllInChildren<Text>().Single(text => text.Value == "Keeper");
        var above = title.Transform.LocalPosition.y;

        display.SetString("", Color.White, eHUDElementType.Name);
        display.SetLocation(new Vector3(100, 100, 0));

        Assert.True(above > 100);
        Assert.Equal(100, title.Transform.LocalPosition.y);
        Assert.Equal(1, display.GetHUDCount());
        HUDSys.Destroy();
    }

    [Theory]
    [InlineData(eHUDCombatUIType.PlayerDamage, eHUDCombatType.Crit, "CritHit")]
    [InlineData(eHUDCombatUIType.PlayerHurt, eHUDCombatType.Crit, "Hurt")]
    [InlineData(eHUDCombatUIType.PlayerHurt, eHUDCombatType.Miss, "PlayerHit")]
    [InlineData(eHUDCombatUIType.PlayerHurt, eHUDCombatType.Blood, "Hurt")]
    [InlineData(eHUDCombatUIType.PlayerHurt, eHUDCombatType.AbsolutMiss, "BloodHit")]
    [InlineData(eHUDCombatUIType.HeroDamage, eHUDCombatType.Hit, "HeroHit")]
    [InlineData(eHUDCombatUIType.Recover, eHUDCombatType.Recover, "Recove")]
    [InlineData(eHUDCombatUIType.UnDefine, eHUDCombatType.Hit, null)]
    public void A_hit_looks_like_what_it_was(eHUDCombatUIType kind, eHUDCombatType type, string? look) =>
        Assert.Equal(look, HUDCombatUnitManager.TemplateOf(type, kind));

    [Theory]
    [InlineData(1000, 1000, 4, 4, 0)]         // all four bars are full, and none lies on them
    [InlineData(750, 1000, 4, 3, 0)]
    [InlineData(600, 1000, 4, 2, 0.4f)]
    [InlineData(0, 1000, 4, 0, 0)]
    [InlineData(20_000_000_000, 20_000_000_000, 2, 2, 0)]
    [InlineData(3, 3, 10, 3, 0)]              // more bars than health
    public void A_boss_shows_its_health_in_bars(long health, long max, int bars, int below, float fill)
    {
        var boss = new BossHealth();
        boss.Set(health, max, bars);
        Assert.Equal((below, fill), (boss.Folds, MathF.Round(boss.Fill, 3)));
    }

    [Fact]
    public void A_boss_that_loses_several_bars_runs_through_them()
    {
        var boss = new BossHealth();
        boss.Set(1000, 1000, 4);
        boss.Change(900);
        Assert.Equal(0.6f, boss.Fill, 3);
        boss.Change(100);
        boss.Move();
        Assert.Equal(3, boss.Folds);
        for (var i = 0; i < 100; i++) boss.Move();
        Assert.Equal((0, 0.4f), (boss.Folds, MathF.Round(boss.Fill, 3)));
    }

    [Fact]
    public void Deaths_count_together_until_their_time_is_over()
    {
        var deaths = default(ReviveCount).Died(1000, 60).Died(1010, 60).Died(1059, 60);
        Assert.Equal(3, deaths.num);
        Assert.Equal(1, deaths.Died(1060, 60).num);
    }
}
