/*
 * Checks what machines do to the player, monsters and the way when the client itself runs the
 * fight. The base class writes the tables before the player is made; each test then loads a
 * machine, walks the player in or strikes it, and reads health, buffs, drops or the scene's lists.
 * Waiting times are chosen to fall just before or after a delay from the table, so a change there
 * can shift the results.
 */
using VeRazov;
using Xunit;
using ZuzOzidi;

namespace Mirad.Tests;

/// <summary>Machines where the client runs the fight.</summary>
public sealed class OwnMachineTests : MachineTest
{
    private readonly LocalPlayer _player;

    public OwnMachineTests() : base(clientRun: true) => _player = Fighter();

    private void Strike()
    {
        _player.UseSkill(Slash, null, 0);
        Fight(1.2);
    }

    [Fact]
    public void Blades_cut_at_each_entry_and_only_the_player()
    {
        Machine(MachineType.Blade, 10, 10);
        var wolf = Wolf(1, 10, 10);
        StandAt(10, 10.5f, 4);
        // Four seconds on the blades cost a single cut of 19, 1000 - 19 = 981; only stepping off
        // and on again brings the next, 962.
        Assert.Equal((981L, 1000L), (_player.BattleHp, wolf.BattleHp));
        StandAt(2, 2, 0.2);
        StandAt(10, 10.5f, 1);
        Assert.Equal(962, _player.BattleHp);
    }

    [Fact]
    public void A_mine_goes_off_once_and_leaves()
    {
        Machine(MachineType.LandMine, 10, 10);
        StandAt(10, 10.5f, 1.5);
        // The loss is 105 or 95, five to either side of the damage of 100 in the table.
        Assert.Contains(_player.BattleHp, (long[])[895, 905]);
        Assert.Single(Scene.PassiveDungeon);
        Fight(2);
        Assert.Empty(Scene.PassiveDungeon);
    }

    [Fact]
    public void A_fire_burns_only_while_it_is_seen()
    {
        LookAt(80, 80);
        Machine(MachineType.Fire, 3, 2);
        Fight(3);
        LookAt(3, 2);
        // The earlier three seconds do not count, as the fire was out of view; its delay begins
        // when the camera turns to it.
        Fight(0.8);
        Assert.Equal(1000, _player.BattleHp);
        Fight(1);
        Assert.Equal(981, _player.BattleHp);
    }

    [Fact]
    public void A_chest_opens_once_and_not_for_the_dead()
    {
        Machine(MachineType.Chest, 10, 10);
        _player.SetFlag(ECharacterFlag.WillDead, true);
        StandAt(10, 10.5f, 1);
        Assert.Empty(Scene.dropItems);
        _player.SetFlag(ECharacterFlag.WillDead, false);
        StandAt(2, 2, 0.2);
        StandAt(10, 10.5f, 1);
        var coins = Scene.dropItems.Count;
        Assert.InRange(coins, 3, 5);
        // A direct call, past the check of who stands near, must not drop coins a second time.
        Scene.OpenTheChest(1);
        Fight(0.3);
        Assert.Equal(coins, Scene.dropItems.Count);
    }

    [Fact]
    public void A_spring_blesses_after_its_delay_and_fills_again()
    {
        Machine(MachineType.Spring, 10, 10);
        StandAt(10, 10.5f, 0.4);
        Assert.Null(_player.GetBuffWithConfig(Blessing));
        Fight(0.4);
        Assert.NotNull(_player.GetBuffWithConfig(Blessing));
        Assert.Equal(0, VFXManager.Instance.ActiveCount);
        // The spring gives its blessing 0.5 seconds after the entry and needs 3 more to refill. At
        // 3.3 its glow is still missing, at 4.0 it is back.
        StandAt(2, 2, 2.5);
        Assert.Equal(0, VFXManager.Instance.ActiveCount);
        Fight(0.7);
        Assert.Equal(1, VFXManager.Instance.ActiveCount);
    }

    [Fact]
    public void A_pot_blocks_the_way_until_one_hit_breaks_it()
    {
        Machine(MachineType.Pot, 5, 2);
        // The body at 5, 2 reaches to x 7 and z 5, so 6.7, 4.7 is inside and x 7.7 is outside.
        Assert.True(Scene.navigator!.IsBlocked(6.7f, 4.7f, true));
        Assert.False(Scene.navigator.IsBlocked(7.7f, 2, true));
        Strike();
        Assert.Single(Scene.dropItems);
        Assert.Empty(Scene.attackableObjects);
        Assert.False(Scene.navigator.IsBlocked(6.7f, 4.7f, true));
    }

    [Theory]
    [InlineData(MachineType.Pillar, 10, true)]
    [InlineData(MachineType.CemeteryFlag, 0, false)]
    public void Pillars_and_flags_stay_in_the_scene(MachineType type, long health, bool shown)
    {
        var machine = Machine(type, 4, 2)!;
        Strike();
        Assert.Equal((health, shown, 1), (machine.BattleHp, machine.HasFlag(ECharacterFlag.Render), Scene.attackableObjects.Count));
    }

    [Fact]
    public void A_glory_blesses_its_own_within_its_range_and_dissolves_when_broken()
    {
        LookAt(4, 2);
        // With a range of 5, the wolf 4.9 away is blessed and the one 5.1 away is not.
        var (near, far) = (Wolf(1, 8.9f, 2), Wolf(2, 4, 7.1f));
        Machine(MachineType.Glory, 4, 2);
        Assert.Equal((1, 0, 0), (near.BuffList.Count, far.BuffList.Count, _player.BuffList.Count));
        Strike();
        Strike();
        // Dissolving begins after 1 second and takes 2. At most 2.7 have passed since the breaking
        // hit here, so the dead machine is still listed; 1.2 more exceed the 3.
        Fight(1.5);
        Assert.True(Assert.Single(Scene.attackableObjects).IsDead());
        Fight(1.2);
        Assert.Empty(Scene.attackableObjects);
    }

    [Fact]
    public void A_broken_cage_frees_its_captive_where_it_stood()
    {
        Machine(MachineType.Helper, 4, 2);
        Strike();
        Assert.Empty(Scene.attackableObjects);
        Assert.Equal(4, Assert.Single(Scene.monsters).position.x, 1.5);
    }
}
