/*
 * Lets the player's own pets, relics and guards act in fights that the client runs itself, so
 * damage shows directly in the enemy's BattleHp. Tree gives followers their behaviour: tree 1
 * drives the pet, 2 the relic and 3 the guard, and its nodes run in order until one fails. Keeper
 * supplies the player at (6, 6) with the skills of the base class, and an enemy starts with 1000
 * life. The trees are written before the followers that use them are created.
 */
using CharacterBT;
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

public sealed class OwnFollowerTests() : FollowerFightTest(clientRun: true)
{
    /// <summary>
    /// The wolf is no boss, so WithBoss leaves the pet with Scratch: 1000 less 100 is 900. Normal
    /// adds Pounce with 300, which leaves 600. The player must not move, so the damage is the pet's
    /// own.
    /// </summary>
    [Theory]
    [InlineData(GameSettingManager.EHelpSkillSetting.WithBoss, 900)]
    [InlineData(GameSettingManager.EHelpSkillSetting.Normal, 600)]
    public void A_pet_fights_with_its_players_strength_and_helps_as_the_user_wishes(GameSettingManager.EHelpSkillSetting wish, long left)
    {
        GameSettingManager.Instance.HelpSkillSetting = wish;
        Tree(1, new Act_FindAttackTarget(), new Act_MoveToTargetPos(), new Act_AttackTarget());
        var player = Keeper();
        var wolf = Wolf(1, 12, 6);
        player.CreatePet(3);
        Fight(7);
        Assert.Equal(left, wolf.BattleHp);
        Assert.Equal(new Vector2(6, 6), player.position2d);
    }

    /// <summary>
    /// The tree finds a target but does not attack, so no skill is used up and the choice changes
    /// with time alone. The second pet must start with Scratch again, which shows that the wait
    /// belongs to the pet and not to the player.
    /// </summary>
    [Fact]
    public void Every_pet_waits_a_moment_before_it_helps_against_a_boss()
    {
        Table("MonsterBase", "ID,Name,MonsterType,Model,ModelScal,Camp,AttrBase\n32,bear,4,1,1,2,1 1000");
        Tree(1, new Act_FindAttackTarget());
        var player = Keeper();
        Wolf(1, 9, 6, kind: 32);
        for (var pet = 0; pet < 2; pet++)
        {
            player.CreatePet(3);
            Assert.Equal(Scratch, player.Pet!.GetAttackSkill());
            Fight(3.5);
            Assert.Equal(Pounce, player.Pet.GetAttackSkill());
        }
    }

    /// <summary>
    /// The same pet with the same wolf has a skill before the ride and 0 during it, so it is the
    /// car that stops it.
    /// </summary>
    [Fact]
    public void A_pet_rests_while_its_player_sits_in_a_car()
    {
        var player = Keeper();
        player.CreatePet(3);
        Wolf(1, 9, 6);
        Assert.NotEqual(0u, player.Pet!.GetAttackSkill());
        player.SetCruiseState(VeRazov.EMarryCruiseState.MarryCruiseIdel, null);
        Assert.Equal(0u, player.Pet.GetAttackSkill());
    }

    [Fact]
    public void A_pet_passes_over_a_skill_with_nobody_to_hit()
    {
        // Duel stands in a place of its own beside Scratch and differs in its targets, 2 1 0 1
        // against 2 0 0 1. With just a wolf near it has nobody to hit, and the choice must fall
        // back to Scratch.
        const uint Duel = 3003;
        Skills($"""
            {Scratch},2001,0 0 12,2 0 0 1,0 9000 0 1 0,0 2,1 10000 0,10000,1,1,,
            {Duel},2001,0 0 12,2 1 0 1,0 15000 0 1 0,0 2,1 10000 0,10000,1,1,,
            """);
        var player = Fighter(6, 6);
        player.InitSkillList([At(SkillIndex.PetBase, Scratch), At(SkillIndex.PetActive1, Duel)], []);
        player.CreatePet(3);
        Wolf(1, 9, 6);
        Assert.Equal(Scratch, player.Pet!.GetAttackSkill());
    }

    /// <summary>
    /// After 0.3 s the bolt is on its way and the wolf still has its 1000, so the harm comes with
    /// the hit and not with the cast. Later the bolt is gone and Scratch has taken 100 or Flame
    /// 200.
    /// </summary>
    [Theory, InlineData(true), InlineData(false)]
    public void The_missile_of_a_pet_or_a_relic_flies_to_its_enemy(bool isPet)
    {
        Write("resources/Prefabs/VFX/bolt.tree.xml", "<BoxCollider size=\"1 1 1\"/>");
        PackagedResources.Refresh();
        foreach (var action in (int[])[1001, 2001]) Action(action, "3 Missile 0\narea Rectangle 10 angle 1");
        Table("SkillActionnew", """
            ID,Animations,DurationTimes,FaceToTarget,CanMove,SkillType,SkillTypeEx,MissileSfxMode,MissileSfx,MissileSfxScale,MissileSpeed,Angle,Range
            1001,"attack,1,1",1,1,0,2,1,0,bolt,1,5,1,1
            2001,"attack,1,1",1,1,0,2,1,0,bolt,1,5,1,1
            """);
        for (var tree = 1; tree <= 2; tree++) Tree(tree, new Act_FindAttackTarget(), new Act_AttackTarget());
        var player = Keeper();
        if (isPet) player.CreatePet(3);
        else player.InitRelic([11], false);
        var wolf = Wolf(1, 8, 6);
        Fight(0.3);
        Assert.Equal((1, 1000L), (Effects("bolt").Count, wolf.BattleHp));
        Fight(2);
        Assert.Equal((0, isPet ? 900L : 800L), (Effects("bolt").Count, wolf.BattleHp));
    }

    [Fact]
    public void A_guard_keeps_to_the_place_that_its_players_career_has_for_it()
    {
        // The four figures are right, up, forward and scale. A player at (10, 0, 6) who looks
        // along x has its right at lower z, so 1 0.5 -0.5 leads to (9.5, 0.5, 5).
        Table("GuardBaseNew", "ID,Model,BaseModel,TranformInfo2\n5,1,1,1 0.5 -0.5 1.2");
        Tree(3, new Act_MoveToOwnerPos());
        var player = Keeper();
        player.SetBaseProp(CharacterBaseAttribute.Career, 1005u);
        player.SetDirection(Vector3.Right);
        player.CreateGuard(5);
        player.SetPosition(new Vector3(10, 0, 6), true);
        player.Speed = 500;
        Fight(3);
        Assert.True(Vector3.Distance(new Vector3(9.5f, 0.5f, 5), player.Guard!.position) < 0.1f, player.Guard.position.ToString());
        Assert.Equal(1.2f, player.Guard.BodyScale);
    }

    /// <summary>
    /// Three relics share four turns, so the fourth shows nothing. The first look is at 0.5 s and
    /// the others a second apart, in the middle of each turn. After the last look relic 13 would be
    /// next, yet the return starts again with 11.
    /// </summary>
    [Fact]
    public void Relics_take_turns_in_four_places_and_come_back_with_their_player()
    {
        var player = Keeper();
        player.InitRelic([11, 12, 13], false);
        var seen = new List<int>();
        Fight(0.5);
        for (var i = 0; i < 6; i++)
        {
            seen.Add(player.Relics!.Shown?.dataId ?? 0);
            Fight(1);
        }
        Assert.Equal([11, 12, 13, 0, 11, 12], seen);
        player.UnloadFollowObject();
        Assert.Null(player.Relics!.Shown);
        player.ReCreateFollowObject();
        Assert.Equal(11, player.Relics.Shown?.dataId);
    }

    /// <summary>
    /// Lifting the setting does not bring relic 11 back within its turn. After 1.2 s the second
    /// turn has begun, and 12 appears.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_relic_that_the_user_hides_rests_until_the_next_turn(bool beforehand)
    {
        var player = Keeper();
        GameSettingManager.Instance.HideSelfRelic = beforehand;
        player.InitRelic([11, 12], false);
        if (!beforehand) GameSettingManager.Instance.HideSelfRelic = true;
        Assert.Null(player.Relics!.Shown);
        GameSettingManager.Instance.HideSelfRelic = false;
        Fight(1.2);
        Assert.Equal(12, player.Relics.Shown?.dataId);
    }

    [Fact]
    public void A_relic_casts_the_skill_of_its_element_and_keeps_its_turn_meanwhile()
    {
        Tree(2, new Act_FindAttackTarget(), new Act_AttackTarget());
        var player = Keeper();
        player.InitRelic([11, 12], false);
        Fight(0.5);
        var wolf = Wolf(1, 8, 6);
        // 1.1 s have passed since the relics came, so 11 would have given way by now if its cast
        // did not hold the turn. At 1.9 s it has, and the life stays at 800 because 12 has no
        // skill.
        Fight(0.6);
        Assert.Equal((800, 11), (wolf.BattleHp, player.Relics!.Shown?.dataId));
        Fight(0.8);
        Assert.Equal((800, 12), (wolf.BattleHp, player.Relics.Shown?.dataId));
    }

    /// <summary>
    /// The wolf is 2 from the player and the boss 8, yet the boss is chosen. With a distance of 9
    /// the condition holds and the pet goes on to move and attack; with 0.1 it fails, and the nodes
    /// after it are not reached. Without help skills the one Scratch leaves 900.
    /// </summary>
    [Theory]
    [InlineData(9, 900)]
    [InlineData(0.1f, 1000)]   // does not stand where it would attack from
    public void A_pet_can_go_for_the_boss_before_nearer_enemies(float near, long left)
    {
        Table("MonsterBase", "ID,Name,Type,MonsterType,Model,ModelScal,AttrBase\n31,wolf,0 0,1,1,1,1 1000\n32,boss,0 0,3,1,1,1 1000");
        GameSettingManager.Instance.HelpSkillSetting = GameSettingManager.EHelpSkillSetting.None;
        Tree(1, new Act_FindAttackTarget_FirstBoss(), new Con_TargetDis { Dis = near }, new Act_MoveToTargetPos(), new Act_AttackTarget());
        var player = Keeper();
        var (wolf, boss) = (Wolf(1, 4, 6), Wolf(2, 14, 6, kind: 32));
        player.CreatePet(3);
        Fight(7);
        Assert.Equal((1000, left), (wolf.BattleHp, boss.BattleHp));
    }
}
