/*
 * Checks that a caster can walk during a skill, that the skill strikes from where the caster has
 * got to, and what breaks both off. The constructor sets up two skills, a wolf and a player whose
 * body and attack clip are ready; CastAndWalk then starts the skill and the walk in that order.
 * Tests read the player's state through State and tell a hit by the wolf's health, which starts at
 * 1000.
 */
using Mirad.Engine;
using Mirad.Maths;
using Network.Messages;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

/// <summary>A skill of one second that lets its caster walk.</summary>
public sealed class WalkingCastTests : FightTest
{
    private const uint Whirl = 1002, Roll = 1003;
    private readonly LocalPlayer _player;
    private readonly Monster _wolf;

    public WalkingCastTests() : base(clientRun: true)
    {
        LoadDice();
        Rules("TimeLimit", "300");
        Skills($"{Whirl},{Whirl},0 0 2,2 0 0 3,2 0 0 1 0,0 3,1 10000 0,10000,1,1,,\n{Roll},{Slash},0 0 6,0 0 0 1,3 0 0 1 0,0 3,0 0 0,10000,1,1,,");
        Action((int)Whirl, "25 Hit\narea Circle 2 ahead 0");
        // Whirl has CanMove 1 and Slash 0. Roll uses the Slash action, so it holds its caster in
        // place of the walk.
        Table("SkillActionnew", $"ID,SkillType,Animations,DurationTimes,CanMove\n{Whirl},1,\"attack,1,1\",1,1\n{Slash},1,\"attack,1,1\",1,0");
        Write("resources/Prefabs/Hero.tree.xml", "<Node/>");
        PackagedResources.Refresh();
        Table("Model", "ID,Model,ModelLow\n11,Hero,Hero");
        (_player, _wolf) = (Fighter(), Wolf(1, 7, 2));
        _player.SetBaseProp(CharacterBaseAttribute.EquipmentBody, 11f);
        // Gives the new body time to load, because the clip below is added to its animation.
        Fight(1);
        var clip = new Clip { Name = "attack" };
        clip.AddCurve("nothing", "x", Curve.Linear((0f, 0f), (1f, 1f)));
        _player.animation!.AddAnimationClip(clip);
        Learn(_player, Whirl, Roll);
        _player.Speed = 500;
    }

    private void CastAndWalk()
    {
        _player.UseSkill(Whirl);
        Fight(0.2);
        Assert.True(_player.IsCanMove());
        _player.MoveTo(new Vector3(14, 0, 2), 0);
        Fight(0.3);
    }

    private EntityState State => (EntityState)_player.stateAutomat!.currentState!.stateID();

    [Fact]
    public void A_skill_hits_where_its_walking_caster_is_and_the_caster_walks_on()
    {
        CastAndWalk();
        // The player starts at x = 2, five units from the wolf, and the circle has a radius of 2.
        // The wolf's loss of 100 below therefore proves that the hit was measured from the walking
        // caster.
        Assert.Equal((EntityState.MoveWithSkill, Whirl), (State, _player.CurrentSkill?.SkillID));
        Fight(1);
        Assert.Equal((EntityState.Move, 900), (State, _wolf.BattleHp));
        Fight(2);
        Assert.Equal((EntityState.Idle, new Vector2(14, 2)), (State, _player.position2d));
    }

    [Theory]
    [InlineData(EntityState.Dead)]
    [InlineData(EntityState.HardControl)]
    [InlineData(EntityState.UseSkill)]
    public void Death_a_stun_and_a_roll_end_both_the_walk_and_the_skill(EntityState cause)
    {
        CastAndWalk();
        if (cause == EntityState.Dead) _player.HandleDeadMsg(new GS2U_Dead());
        else if (cause == EntityState.HardControl) _player.SetHardControl(EHardControlType.Dizzy, true);
        else _player.UseSkill(Roll, _wolf);
        var stopsAt = _player.position.x;
        // Half a second of the skill has passed without a hit when the cause strikes. The state is
        // read after 0.4 s, while the one-second roll still runs.
        Fight(0.4);
        Assert.Equal(cause, State);
        Fight(2);
        Assert.Equal(1000, _wolf.BattleHp);
        Assert.Equal(stopsAt, _player.position.x, 0.6f);
    }

    [Fact]
    public void The_stick_steers_the_caster_without_ending_its_skill()
    {
        _player.UseSkill(Whirl);
        Fight(0.2);
        for (var frame = 0; frame < 4; frame++)
        {
            // The command is written again before each step, as a held stick would. Speed 500 is 5
            // units per second, so 0.4 s leads from z = 2 to about 4 while x stays put.
            PlayerControlManager.Instance.Write_JoystickCmd(Vector2.Up, false);
            Fight(0.1);
        }
        Assert.Equal((EntityState.MoveWithSkill, Whirl, 2), (State, _player.CurrentSkill?.SkillID, _player.position.x));
        Assert.InRange(_player.position.z, 3.4f, 4.1f);
    }
}
