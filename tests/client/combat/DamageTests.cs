/*
 * Checks the damage that CombatUtils.FinalDamage works out, with numbers that can be followed by
 * hand. Both tests put a player and a wolf on the field, set their battle properties and read kind
 * and value from the Object_Damage that the call fills in. Chance is taken out by replacing the
 * static CombatUtils.Roll, which Dispose of FightTest puts back. Rates are in ten-thousandths, so
 * 10000 is the whole.
 */
using Mirad.Maths;
using Network.Messages;
using VeRazov;
using Xunit;

using static Mirad.CharacterBattleAttribute;

namespace Mirad.Tests;

/// <summary>What a hit does where the client runs the fight.</summary>
public sealed class DamageTests : FightTest
{
    /// <summary>
    /// Own is set on the attacker and Their on the target, after the defaults of the loop, so a
    /// case can override those. Base is what the roll for the spread returns, and Index picks the
    /// entry of the skill's DamageArray.
    /// </summary>
    private readonly record struct Case(string Name, (CharacterBattleAttribute, int)[] Own, (CharacterBattleAttribute, int)[] Their, DamageType Kind,
        uint Value, int Base = 100, int Index = 0);

    public DamageTests() : base(clientRun: true)
    {
        // The expected values rest on these numbers. A critical hit takes 15000, so 100 becomes
        // 150; with AmpCrit 5000 and RedCrit 2500 it is 17500, hence 175. A block takes off 2000
        // and leaves 80; AmpBlock 3000 raises that to 5000, which halves a critical 150 to 75.
        Table("globalSetup", """
            Index,Param
            DodgeCoeff,5000
            HitBaseMin,2000
            ToughCoeff,5000
            CritBaseMax,6000
            ChuShiZhiMingDamage,50000
            ChuShiZhuoYueDamage,40000
            ChuShiHuiXinDamage,30000
            ChuShiCritDamage,15000
            ChuShiBlockamplify,2000
            """);
        // Writes Slash again with two entries in DamageArray, so that the hit with index 1 does
        // 5000, half of the attack.
        Skills("1001,1001,0 0 1,2 0 0 3,0 500 0 1 0,0 3,1 10000 0,10000 5000,1,1,,");
    }

    // All have an attack of 100 and certain hits, unless the case says otherwise. Every roll gives the highest number, so that only what is certain
    // happens; only the roll for the spread gives the base of the case.
    private static readonly Case[] Cases =
    [
        new("plain", [], [], DamageType.Hit, 100),
        new("the dice", [], [], DamageType.Hit, 95, Base: 95),
        // 100 * 100 / (100 + 300)
        new("defence", [], [(Defence, 300)], DamageType.Hit, 25),
        // A tenth of the attack is left.
        new("much defence", [], [(Defence, 9900)], DamageType.Hit, 10),
        new("armour", [(BreakArmor, 30)], [(Armor, 10)], DamageType.Hit, 120),
        new("armour that holds", [(BreakArmor, 30)], [(Armor, 40)], DamageType.Hit, 100),
        new("elements", [(EleAttack1, 40), (EleAttack3, 5)], [(EleDefence1, 15), (EleDefence3, 50)], DamageType.Hit, 125),
        new("the second hit", [], [], DamageType.Hit, 50, Index: 1),
        new("amplified and reduced", [(AmpDamage, 6000)], [(RedDamage, 1000)], DamageType.Hit, 150),
        new("against monsters", [(PVEAmpDamage, 1000), (PVPAmpDamage, 7000)], [], DamageType.Hit, 110),
        new("fixed", [(SkillDamage, 40)], [(SkillInjury, 15)], DamageType.Hit, 125),
        new("finally", [], [(FinalRedDamage, 7500)], DamageType.Hit, 25),
        new("missed", [], [(DodgeRate, 1)], DamageType.Miss, 0),
        new("dodged", [], [(JueShanW, 10000)], DamageType.AbsolutMiss, 0),
        new("critical", [(CritRate, 10000)], [], DamageType.Crit, 150),
        // Nothing against nothing is no chance at all.
        new("never critical", [(CritRate, 10000), (CritValue, 0)], [], DamageType.Hit, 100),
        new("more critical", [(CritRate, 10000), (AmpCrit, 5000)], [(RedCrit, 2500)], DamageType.Crit, 175),
        new("never less than plain", [(CritRate, 10000)], [(RedCrit, 9000)], DamageType.Crit, 100),
        new("knowing", [(Knowing, 10000), (CritRate, 10000)], [], DamageType.Knowing, 300),
        new("excellent", [(Excellent, 10000), (Knowing, 10000)], [], DamageType.Excellent, 400),
        new("deadly", [(Deadly, 10000), (Excellent, 10000)], [], DamageType.Deadly, 500),
        new("blocked", [], [(Block, 10000)], DamageType.Parry, 80),
        new("critical and blocked", [(CritRate, 10000)], [(Block, 10000), (AmpBlock, 3000)], DamageType.Crit, 75),
        new("a thump", [(ThumpCorr, 10000)], [], DamageType.Hit, 300),
        // It does something all the same.
        new("weakness", [], [(WeakCorr, 10000)], DamageType.Hit, 1),
    ];

    [Fact]
    public void Damage_depends_on_attacker_and_target()
    {
        var player = Fighter();
        var wolf = Wolf(1, 4, 2);
        var skill = player.skillComponent!.GetSkillProto(Slash, 1)!;
        foreach (var each in Cases)
        {
            // The same two fighters serve every case, so what an earlier case set must go first.
            foreach (var type in Enum.GetValues<CharacterBattleAttribute>())
            {
                player.SetBattleProp(type, 0L);
                wolf.SetBattleProp(type, 0L);
            }
            player.SetBattleProp(Attack, 100L);
            player.SetBattleProp(HitValue, 100L);
            // Without this a CritRate of 10000 comes to nothing, as the case that sets it back to
            // 0 shows.
            player.SetBattleProp(CritValue, 1L);
            foreach (var (type, value) in each.Own) player.SetBattleProp(type, (long)value);
            foreach (var (type, value) in each.Their) wolf.SetBattleProp(type, (long)value);
            // A roll of end - 1 still passes a rate of 10000 and fails a small one, so a case
            // turns an effect on by giving its full rate.
            CombatUtils.Roll = (_, end) => end == 106 ? each.Base : end - 1;
            var damage = new Object_Damage();
            CombatUtils.FinalDamage(player, wolf, skill, damage, each.Index);
            Assert.Equal((each.Name, each.Kind, each.Value), (each.Name, CombatUtils.GetDamageType(damage.m_type), damage.m_value));
        }
    }

    [Theory]
    // 100 / (100 + 300 * a half) is 4 in 10, and 100 / (100 + 9900 / 2) less than the least.
    [InlineData(300, 3999, true)]
    [InlineData(300, 4000, false)]
    [InlineData(9900, 1999, true)]
    [InlineData(9900, 2000, false)]
    public void Dodging_has_its_limits(int dodge, int dice, bool hits)
    {
        var player = Fighter();
        var wolf = Wolf(1, 4, 2);
        player.SetBattleProp(HitValue, 100L);
        wolf.SetBattleProp(DodgeValue, (long)dodge);
        // The spread takes its lowest number, other rolls the dice of the case. A hit needs a roll
        // below the chance: 100 / (100 + 150) is 4000, so 3999 hits and 4000 misses. For a dodge
        // of 9900 the formula gives only 198, and HitBaseMin lifts it to 2000.
        CombatUtils.Roll = (start, end) => end == 106 ? start : dice;
        var damage = new Object_Damage();
        CombatUtils.FinalDamage(player, wolf, player.skillComponent!.GetSkillProto(Slash, 1)!, damage, 0);
        Assert.Equal(hits, CombatUtils.GetDamageType(damage.m_type) != DamageType.Miss);
    }
}
