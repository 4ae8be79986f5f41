/*
 * Plays fights in which the client itself works out hits, deaths, buffs and the result, with no
 * server to answer. The constructor loads the dice, a dungeon row and three buffs: a stun and two
 * shields. The tests cause an event through a skill, a buff or a direct call to CombatUtils, let
 * Fight advance the clock, and then read health, buffs or the state of BattleManager. One test
 * switches IsClientRun off to compare the clocks with those of a fight led by the server.
 */
using Common;
using Network.Messages;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

/// <summary>Fights that the client runs alone, from the first blow to the settlement.</summary>
public sealed class OwnFightTests : FightTest
{
    public OwnFightTests() : base(clientRun: true)
    {
        LoadDice();
        Table("DungeonBaseNew", $"""
            ID,Type
            {Field},1
            """);
        // Buff 1 stuns for 6000 ms. Buffs 2 and 3 are shields of 30 points each, which differ in
        // group and in priority, 5 against 2.
        Table("BuffBase", """
            ID,BuffType,EffectType,TimePara,BuffEffect,type,groupID,level,typeSubclass,typeMinSubclass,priority,TriggerPara
            1,0 0 0,1 0,6000 6000 1 1,0,1,1,1,6,10,1,
            2,0 0 0,0 0,6000 6000 1 1,3 0 30,0,2,1,9,3,5,0 1 0
            3,0 0 0,0 0,6000 6000 1 1,3 0 30,0,3,1,9,3,2,0 1 0
            """);
    }

    /// <summary>
    /// Each slash takes 100, so 150 health becomes 50 and then nothing. The far wolf keeps the
    /// fight in Playing after the first death. Its own death is triggered twice but counted once,
    /// and neither the player's death nor another check can change a Success already reached.
    /// </summary>
    [Fact]
    public void A_wolf_is_struck_dies_and_the_fight_is_settled_once()
    {
        var player = Fighter();
        var (wolf, far) = (Wolf(1, 4, 2), Wolf(2, 12, 2));
        wolf.SetBattleHP(150, HPUpdateType.Normal);
        Requests<U2GS_SkillHit>();

        player.UseSkill(Slash, null, 0);
        Fight(1.5);
        Assert.Equal(50, wolf.BattleHp);
        player.UseSkill(Slash, null, 0);
        Fight(1.5);
        Assert.True(wolf.IsDead());
        Assert.Equal(1, BattleManager.Instance.KillMonsterNum);
        Assert.Equal(BattleState.Playing, BattleManager.Instance.CurState);
        Assert.Empty(Requests<U2GS_SkillHit>());

        CombatUtils.TriggerDead(far, player);
        CombatUtils.TriggerDead(far, player);
        Fight(3);
        Assert.Equal(BattleState.Success, BattleManager.Instance.CurState);
        player.HandleDeadMsg(new GS2U_Dead { m_killerCode = wolf.code });
        BattleManager.Instance.CheckGameEnd(player);
        Assert.Equal((BattleState.Success, 2), (BattleManager.Instance.CurState, BattleManager.Instance.KillMonsterNum));
    }

    /// <summary>
    /// The stun lasts 6 s divided by its number in the series: 6 / 1, 6 / 2, 6 / 3. Deleting the
    /// buff ends the stun but not the count; it also leaves a single buff to measure in the next
    /// round.
    /// </summary>
    [Fact]
    public void Repeated_stuns_become_shorter()
    {
        var player = Fighter();
        var wolf = Wolf(1, 4, 2);
        var times = new List<float>();
        for (var i = 0; i < 3; i++)
        {
            BuffManager.Instance.AddLocalBuff(wolf.code, player.code, 1);
            times.Add(Assert.Single(wolf.BuffList).m_lifeTime);
            Assert.True(wolf.HasHardControl(EHardControlType.Dizzy));
            BuffManager.Instance.DeleteLocalBuff(wolf.code, 1);
            Assert.False(wolf.HasHardControl(EHardControlType.Dizzy));
        }
        Assert.Equal([6, 3, 2], times);
    }

    /// <summary>
    /// Of 40 damage, shield 3 with the lower priority takes its full 30 and shield 2 the other 10,
    /// which leaves it 20. The return value is the damage that gets through: 0 at first, then 100 -
    /// 20 = 80. The empty shield is gone only after some time has passed.
    /// </summary>
    [Fact]
    public void Shields_take_damage_on_themselves_the_least_important_first()
    {
        var player = Fighter();
        var buffs = BuffManager.Instance;
        buffs.AddLocalBuff(player.code, player.code, 2);
        buffs.AddLocalBuff(player.code, player.code, 3);
        Assert.Equal(0u, buffs.DeductShieldValue(player, 40));
        Assert.Equal((20ul, 0ul), (player.GetBuffWithConfig(2)!.m_shieldValue, player.GetBuffWithConfig(3)!.m_shieldValue));
        Fight(0.2);
        Assert.Null(player.GetBuffWithConfig(3));
        Assert.Equal(80u, buffs.DeductShieldValue(player, 100));
    }

    /// <summary>
    /// The deadly blow leaves 1 point, and the skill then heals 50, hence 51. Without a cooldown
    /// the second blow ends the same way; with 60000 ms the skill isn't ready again and the player
    /// dies. A further trigger 1006, before or after 202, makes no difference.
    /// </summary>
    [Theory]
    // A skill for the moment of death comes after the last point of health, as often as it can be used.
    [InlineData(0, "202 0", false, 51)]
    [InlineData(60000, "202 0", true, 0)]
    [InlineData(0, "202 0; 1006 0", false, 51)]
    [InlineData(0, "1006 0; 202 0", false, 51)]
    public void A_skill_saves_from_death(int coolDown, string triggers, bool dies, long left)
    {
        Skills($"3001,1001,0 0 3,0 0 0 1,0 {coolDown} 0 1 0,0 3,2 0 50,10000,1,1,,{triggers}");
        var player = Fighter();
        Learn(player, 3001);
        var wolf = Wolf(1, 4, 2);
        for (var i = 0; i < 2; i++)
        {
            CombatUtils.CalcHP(wolf, player, new Object_Damage { m_objectId = player.code, m_value = 5000, m_type = (byte)DamageType.Hit }, false,
                false);
            if (i == 0) Assert.Equal((1L, false), (player.BattleHp, player.IsDead()));
            Fight(1);
        }
        Assert.Equal((left, dies), (player.BattleHp, player.IsDead()));
        Assert.False(player.HasHardControl(EHardControlType.LimitDead));
    }

    /// <summary>
    /// Reset takes the skill away between the blow and the healing. LimitDead, which holds the
    /// player at the edge of death, must end all the same.
    /// </summary>
    [Fact]
    public void A_skill_that_saves_from_death_holds_nobody_when_it_is_lost_first()
    {
        Skills("3001,1001,0 0 3,0 0 0 1,0 0 0 1 0,0 3,2 0 50,10000,1,1,,202 0");
        var player = Fighter();
        Learn(player, 3001);
        var damage = new Object_Damage { m_objectId = player.code, m_value = 5000, m_type = (byte)DamageType.Hit };
        CombatUtils.CalcHP(Wolf(1, 4, 2), player, damage, false, false);
        // As when another shape ends at the same moment.
        player.skillComponent!.Reset();
        Fight(0.5);
        Assert.False(player.HasHardControl(EHardControlType.LimitDead));
    }

    [Theory, InlineData(1), InlineData(0)]   // without a body it has no clips
    public void A_wolf_comes_and_bites(int clipSeconds)
    {
        Table("SkillActionnew", $"ID,SkillType,Animations,DurationTimes\n2001,1,\"attack,{clipSeconds},{clipSeconds}\",1");
        var player = Fighter();
        var wolf = Wolf(1, 8, 2, fights: true);
        wolf.SetBattleProp(CharacterBattleAttribute.HitValue, 100L);
        Fight(8);
        // The upper bound of 999 asks for a bite that has landed, the lower bound of 1 for a
        // player who survives it.
        Assert.InRange(wolf.GetDistance2d(player.position), 0, 3);
        Assert.InRange(player.BattleHp, 1, 999);
    }

    /// <summary>
    /// Buff_hp counts in ten-thousandths, so 5000 is half of the 1000 health from AttrBase: 500
    /// sets the buff off, 501 doesn't. MonsterType 4 makes the monster a boss.
    /// </summary>
    [Theory]
    [InlineData(501, false)]
    [InlineData(500, true)]
    public void A_boss_strengthens_itself_at_half_of_its_health(long health, bool stronger)
    {
        Table("MonsterBase", """
            ID,Name,Type,MonsterType,Model,ModelScal,SpeedRadius,Speed,Camp,ActiveSkills,WatchRadius,DieEffect,AttrBase
            31,chief,0 0,4,1,1,300,300,2,2001,8,999,1 1000; 3 0; 86 300
            """);
        Table("BossAi", """
            ID,BuffAI,Buff_hp,BuffID,Buff_cd
            31,1,5000,1,60000
            """);
        Fighter();
        var chief = Wolf(1, 4, 2, fights: true);
        chief.SetBattleHP(health, HPUpdateType.Normal);
        Fight(1);
        Assert.Equal((true, stronger), (chief.IsMonsterBoss(), chief.GetBuffWithConfig(1) != null));
    }

    [Fact]
    public void The_clocks_stand_still_in_a_pause()
    {
        Fighter();
        var battle = BattleManager.Instance;
        var left = battle.CountDown;
        battle.Pause = true;
        Fight(2);
        Assert.Equal(left, battle.CountDown);
        battle.Pause = false;
        Fight(2);
        Assert.Equal(left - 2, battle.CountDown, 0.01f);
    }

    [Theory]
    [InlineData(true, true, 0)]
    [InlineData(true, false, 2)]   // as after a boss of the tutorial, where the fight goes on
    [InlineData(false, true, 2)]   // the server's clock tells when the player has to leave
    public void The_clocks_stand_still_once_the_client_has_decided_its_fight(bool isClientRun, bool isWon, float passed)
    {
        IsClientRun = isClientRun;
        Rules("Success,Failed,TimeLimit", "2,4,300");
        var player = Fighter();
        var battle = BattleManager.Instance;
        if (isWon) Wolf(1, 4, 2).HandleDeadMsg(new GS2U_Dead { m_killerCode = player.code });
        else Scene.StartSettleFlow();
        // Both ways lead to settling, but only the death of the last wolf gives Success;
        // StartSettleFlow alone leaves the result open, and the clocks run on.
        Assert.Equal((isWon, true), (battle.CurState == BattleState.Success, Scene.IsSettling));
        var (left, total) = (battle.CountDown, battle.TotalCountDown);
        Fight(2);
        Assert.Equal(left - passed, battle.CountDown, 0.01f);
        Assert.Equal(total + passed, battle.TotalCountDown, 0.01f);
    }

    /// <summary>
    /// The second life matters here: the new wolf must turn towards the player again, although the
    /// one before it already looked that way.
    /// </summary>
    [Fact]
    public void A_wolf_that_is_made_anew_turns_to_where_it_looked_in_its_last_life()
    {
        var player = Fighter();
        for (var life = 1; life <= 2; life++)
        {
            var wolf = Wolf(life, 4, 2);
            wolf.UseSkill(Bite, [player.code], 0);
            Fight(0.3);
            Assert.Equal(-1, wolf.GetFacingDirection2d().x, 0.01f);
            Scene.UnloadMonster(true);
        }
    }
}
