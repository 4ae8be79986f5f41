/*
 * Turns one hit by a skill or a periodic buff into an amount and a result type, both written to
 * the caller's Object_Damage. FinalDamage first settles whether the hit lands; if it does, Land
 * rolls for critical and block, builds up the value and lets Shields deduct from it. A Blow
 * carries both characters and either the skill or the buff through these steps, which test for
 * null where the two differ. Chances go through Wins to Roll, so the order of the calls decides
 * which random number each step receives. CheckBlowRevise is a separate step on a result that
 * already has its type.
 */
using Network.Messages;
using VeRazov;
using ZuzOzidi;

using Attribute = Mirad.CharacterBattleAttribute;

namespace Mirad;

// The damage formula, on maps run by the client. Chances and factors are in ten-thousandths. The server uses the same formula, so
// it matters which steps use single and which double precision.
public static partial class CombatUtils
{
    internal const int Whole = 10000;
    /// <summary>
    /// Buffs use these fixed factors of 5 and 4, where a skill takes its factor from the
    /// BattleManager. The percentages bound the random spread of the base value.
    /// </summary>
    private const int BuffDeadly = 5 * Whole, BuffExcellent = 4 * Whole, MinPercent = 95, MaxPercent = 105;
    private const uint SureKill = 999999999;

    /// <summary>The random numbers for all formulas; the upper limit is exclusive. Tests replace them.</summary>
    internal static Func<int, int, int> Roll { get; set; } = Dice.Range;

    private static BattleManager Battle => BattleManager.Instance;

    /// <summary>A hit by a skill, or by a buff with periodic damage.</summary>
    private readonly record struct Blow(Character Attacker, Character Target, List<List<int>>? Corrections, SkillProtoClient? Skill,
        BuffBaseData? Buff)
    {
        /// <summary>
        /// Passes on the corrections of this hit, which a direct call to GetBattleProp on the
        /// character leaves out.
        /// </summary>
        public long Own(Attribute type) => Attacker.GetBattleProp(type, AttributeParamType.Attacter, Corrections);
        public long Their(Attribute type) => Target.GetBattleProp(type, AttributeParamType.Target, Corrections);
    }

    /// <summary>Whether a roll succeeded, and the resulting factor and type of the hit.</summary>
    private readonly record struct ReviseResult(bool m_sucess, int m_result, DamageType m_type)
    {
        /// <summary>
        /// A failed roll has the factor 1, so callers can multiply by the result without checking
        /// whether it succeeded.
        /// </summary>
        public static ReviseResult Plain => new(false, Whole, DamageType.Hit);

        /// <summary>
        /// The factor is capped while still a long, as an unchecked cast of a larger number would
        /// wrap around.
        /// </summary>
        public static ReviseResult Won(long factor, DamageType kind) => new(true, (int)Math.Min(factor, int.MaxValue), kind);
    }

    /// <param name="index">Index of the hit within the skill, from 0.</param>
    public static void FinalDamage(Character attacker, Character target, SkillProtoClient proto, Object_Damage damage, int index)
    {
        var blow = new Blow(attacker, target, proto.AttrPara, proto, null);
        FinalDamage(blow, damage, Share(proto, index));
        // Comes after the whole calculation, so it replaces even the 0 of a miss. The result type
        // stays as it was.
        if (Scene.IsBattleFieldGuide && attacker.IsMonsterBoss() && proto.m_bossEarly) damage.m_value = SureKill;
    }

    public static void FinalDamage(Character attacker, Character target, BuffBaseData buff, Object_Damage damage, List<List<int>>? corrections) =>
        FinalDamage(new Blow(attacker, target, corrections, null, buff), damage, 1);

    /// <summary>
    /// A missing list or an index past its end counts as a full share, because a comparison with
    /// null is false. With [3000, 7000], index 1 gives 0.7 and index 2 gives 1.
    /// </summary>
    private static float Share(SkillProtoClient proto, int index) =>
        index < proto.m_damageArray?.Count ? proto.m_damageArray[index] / (float)Whole : 1;

    private static void FinalDamage(in Blow blow, Object_Damage damage, float share)
    {
        // The absolute dodge is rolled after a successful hit roll, so a plain miss uses one
        // random number and any other outcome two. Invincibility is checked afterwards and
        // overrides the outcome without saving a roll.
        var kind = !HitRevise(blow) ? DamageType.Miss : AbsolutelyDodgeRevise(blow) ? DamageType.AbsolutMiss : DamageType.Hit;
        if (blow.Target.HasFlag(ECharacterFlag.Invincible)) kind = DamageType.Immune;
        // Land may change the kind to a critical hit or a parry, so the type must be stored after
        // this call. A hit that doesn't land skips it and leaves the shields untouched.
        damage.m_value = kind == DamageType.Hit ? Land(blow, share, ref kind) : 0;
        SetDamageResultType(ref damage.m_type, kind);
        // Follows the shields, so the bonus raises what got through and doesn't drain them
        // further.
        InspireOnGuideMap(blow.Attacker, damage);
    }

    private static uint Land(in Blow blow, float share, ref DamageType kind)
    {
        // Both are rolled in this order even when the first succeeds. A critical hit that is also
        // blocked has both factors multiplied, but is reported as critical: 15000 and 6000 give
        // 1.5 * 0.6 = 0.9.
        var (critical, block) = (MultiplierRevise(blow), BlockRevise(blow));
        kind = critical.m_sucess ? critical.m_type : block.m_type;
        var factor = critical.m_result / (float)Whole * (block.m_result / (float)Whole);
        var revise = blow.Skill != null ? SkillRevise(blow, blow.Skill) : BuffRevise(blow.Attacker, blow.Buff!);
        // The health-based addition escapes the critical and block factor, while the fixed skill
        // damage does not. With share 1, 50 added, factor 1.5, revise 2, base 400 and fixed damage
        // 100, the sum is 50 + 1.5 * (800 + 100) = 1400, before the two final corrections.
        var value = share * (SkillAddDamage(blow) + factor * (revise * BaseDamage(blow) + SkillFixedDamage(blow))) * FinalRevise(blow)
            * (Whole + blow.Own(Attribute.JZSHXiuZheng)) / Whole;
        if (blow.Skill == null) return Shields(blow, ToDamage(value + blow.Their(Attribute.CSGuDingGj)));
        // This fixed amount is added after the factors, so neither criticals nor reductions change
        // it. The minimum of 1 holds for each skill hit before variation and shields; periodic
        // damage has returned above without it.
        value = Math.Max(value + share * blow.Their(Attribute.CSGuDingGj), 1);
        // Adds some variation when players train against each other.
        if (Scene.IsPvPGuide) value += value * (Roll(0, 2) == 0 ? -0.05f : 0.05f);
        return Shields(blow, ToDamage(value));
    }

    private static bool HitRevise(in Blow blow)
    {
        var hit = blow.Own(Attribute.HitValue);
        // With hit 3000, dodge 1000 and a coefficient of 10000, the rate is 3000 / 4000 = 0.75. If
        // both sides are 0, the rate is set to 0 to avoid a division by zero, and the configured
        // minimum takes over.
        var against = hit + (float)(blow.Their(Attribute.DodgeValue) * Battle.m_dodgeCoeff) / Whole;
        var rate = Math.Max(against == 0 ? 0 : hit / against, Battle.m_hitBaseMin / (float)Whole);
        // The flat rates come after the minimum, so they can still push the chance below it. The
        // product is rounded to single precision before the cast; moving the cast inside could
        // change a close result.
        return Wins((double)(rate * Whole) + blow.Own(Attribute.HitRate) - blow.Their(Attribute.DodgeRate));
    }

    private static bool AbsolutelyDodgeRevise(in Blow blow) => Wins(blow.Their(Attribute.JueShanW));

    /// <summary>
    /// The roll is 0 to 9999, so a chance of 2500 wins on 0 to 2499, one of 0 or less can't win and
    /// one of 10000 or more can't lose. The die is rolled in those cases too, which keeps the
    /// sequence of random numbers independent of the chance.
    /// </summary>
    private static bool Wins(double chance) => Roll(0, Whole) < chance;

    // At most one of the four applies; the rarest is tried first.
    private static ReviseResult MultiplierRevise(in Blow blow)
    {
        // A success skips the remaining rolls, so this method uses between one and four random
        // numbers.
        var result = DeadlyRevise(blow);
        if (!result.m_sucess) result = ExcellentRevise(blow);
        if (!result.m_sucess) result = KnowingRevise(blow);
        return result.m_sucess ? result : CritRevise(blow);
    }

    private static ReviseResult DeadlyRevise(in Blow blow) => Wins(blow.Own(Attribute.Deadly) - blow.Their(Attribute.NoDeadly))
        ? ReviseResult.Won(blow.Skill != null ? Battle.m_chushizhimingDamage : BuffDeadly, DamageType.Deadly) : ReviseResult.Plain;

    private static ReviseResult ExcellentRevise(in Blow blow) => Wins(blow.Own(Attribute.Excellent) - blow.Their(Attribute.NoExcellent))
        ? ReviseResult.Won(blow.Skill != null ? Battle.m_chushizhuoyueDamage : BuffExcellent, DamageType.Excellent) : ReviseResult.Plain;

    private static ReviseResult KnowingRevise(in Blow blow)
    {
        if (!Wins(blow.Own(Attribute.Knowing) - blow.Their(Attribute.NoKnow))) return ReviseResult.Plain;
        // A buff starts from 0 instead of the base factor. With AmpKnowing 12000 and RedKnowing
        // 1000 it gets 11000, or 1.1 times the damage; a result below 10000 is raised to that, so
        // reductions can't make the hit weaker than a normal one.
        var factor = (blow.Skill != null ? Battle.m_chushihuixinDamage : 0) + blow.Own(Attribute.AmpKnowing) - blow.Their(Attribute.RedKnowing);
        return ReviseResult.Won(Math.Max(factor, Whole), DamageType.Knowing);
    }

    private static ReviseResult CritRevise(in Blow blow)
    {
        var crit = blow.Own(Attribute.CritValue);
        var against = crit + (float)(blow.Their(Attribute.Toughness) * Battle.m_toughCoeff) / Whole;
        // The cap limits the ratio of the two values, not the final chance: with a cap of 6000, a
        // CritRate of 1000 against a ToughnessRate of 0 can still bring it to 7000.
        var rate = Math.Min(crit / against, Battle.m_critBaseMax / (float)Whole);
        // With 0 against 0 the rate is NaN and the comparison false, so there is no critical hit. The die is still rolled.
        if (!Wins((double)(rate * Whole) + blow.Own(Attribute.CritRate) - blow.Their(Attribute.ToughnessRate)))
            return ReviseResult.Plain;
        var factor = (blow.Skill != null ? Battle.m_chushicritDamage : 0) + blow.Own(Attribute.AmpCrit) - blow.Their(Attribute.RedCrit);
        return ReviseResult.Won(Math.Max(factor, Whole), DamageType.Crit);
    }

    private static ReviseResult BlockRevise(in Blow blow)
    {
        if (!Wins(blow.Their(Attribute.Block) - blow.Own(Attribute.NoBlock))) return ReviseResult.Plain;
        // This is the part of the damage that remains. A base of 4000, AmpBlock 1000 and RedBlock
        // 500 leave 5500, or 0.55. The limits keep a block from healing the target or increasing
        // the damage.
        var left = Whole - (blow.Skill != null ? Battle.m_chushiblockAmplify : 0) - blow.Their(Attribute.AmpBlock) + blow.Own(Attribute.RedBlock);
        return ReviseResult.Won(Math.Clamp(left, 0, Whole), DamageType.Parry);
    }

    private static double SkillRevise(in Blow blow, SkillProtoClient proto)
    {
        var sum = Whole + blow.Own(GetAmpForSkillType(proto)) - blow.Their(GetRedForSkillType(proto));
        // Thump adds 2 to the factor and weak takes 2 away, each on its own roll, and both
        // together cancel out. With a sum of 10500, thump gives 3.05, while weak alone would give
        // -0.95 and is raised to 0, leaving the hit without its base damage.
        return Math.Max((SkillThumpRevise(blow) + sum - SkillWeakRevise(blow)) / Whole, 0) * GetSkillRatio(proto);
    }

    private static double SkillThumpRevise(in Blow blow) => Wins(blow.Own(Attribute.ThumpCorr)) ? 2 * Whole : 0;
    private static double SkillWeakRevise(in Blow blow) => Wins(blow.Their(Attribute.WeakCorr)) ? 2 * Whole : 0;

    private static bool IsPursuit(SkillProtoClient? proto) => proto?.m_showType == SkillShowType.Pursuit;
    private static Attribute GetAmpForSkillType(SkillProtoClient proto) => IsPursuit(proto) ? Attribute.SkillAmpSwim : Attribute.SkillAmpDamage;
    // The same attribute counts on both sides.
    private static Attribute GetRedForSkillType(SkillProtoClient proto) => GetAmpForSkillType(proto);
    /// <summary>
    /// Null stands for a buff here, which therefore uses the attributes of a skill that isn't a
    /// pursuit.
    /// </summary>
    private static Attribute GetAmpDamageForSkillType(SkillProtoClient? proto) =>
        IsPursuit(proto) ? Attribute.SkillAmpSwimDamage : Attribute.SkillDamage;
    private static Attribute GetRedDamageForSkillType(SkillProtoClient? proto) =>
        IsPursuit(proto) ? Attribute.SkillRedSwimDamage : Attribute.SkillInjury;

    /// <summary>
    /// A buff has its fixed amount in the third entry of BuffEffect; a shorter or missing list
    /// counts as 0.
    /// </summary>
    private static long GetSkillValue(in Blow blow) => blow.Skill?.m_skillValue ?? (blow.Buff!.BuffEffect is [_, _, var amount, ..] ? amount : 0);

    private static double GetSkillRatio(SkillProtoClient proto) => Math.Max(proto.m_skillRatio / (float)Whole, 0);

    private static double BuffRevise(Character attacker, BuffBaseData buff)
    {
        // Layers are counted on the attacker, and a buff not found there counts as one layer.
        // Three layers at a rate of 2000 give 0.6.
        var layers = attacker.GetBuffWithConfig(buff.ID)?.m_layoutNum ?? 1;
        return buff.BuffEffect is [_, var rate, ..] ? (float)(layers * rate) / Whole : 0;
    }

    private static double BaseDamage(in Blow blow)
    {
        var attack = blow.Own(Attribute.Attack);
        // Whole-number division drops the fraction: attack 1000 against defence 500 gives 1000000
        // / 1500 = 666. The divisor is at least 1, so two zeros don't divide by zero.
        var physical = Math.Max(attack * attack / Math.Max(attack + blow.Their(Attribute.Defence), 1), 0);
        var armour = Math.Max(blow.Own(Attribute.BreakArmor) - blow.Their(Attribute.Armor), 0);
        long elements = 0;
        // Relies on the four attack and the four defence attributes being numbered consecutively.
        // Each element is limited to 0 by itself, so surplus defence against one doesn't reduce
        // another.
        for (var i = 0; i < 4; i++)
            elements += Math.Max(blow.Own(Attribute.EleAttack1 + i) - blow.Their(Attribute.EleDefence1 + i), 0);
        var sum = Whole + blow.Own(Attribute.AmpDamage) - blow.Their(Attribute.RedDamage);
        var factor = Math.Max((GetAmpForCharacterType(blow) - GetRedForCharacterType(blow) + sum) / (double)Whole, 0);
        var roll = Roll(MinPercent, MaxPercent + 1);
        var least = (float)((attack + blow.Their(Attribute.BreakArmor)) * 10) / 100;
        // The random percentage applies after the lower limit, so the limit varies too: 100
        // becomes 95 to 105.
        return roll * Math.Max((physical + armour + elements) * factor, least) / 100;
    }

    private static long GetAmpForCharacterType(in Blow blow) => !blow.Target.IsMonster() ? blow.Own(Attribute.PVPAmpDamage)
        : blow.Own(Attribute.PVEAmpDamage) + blow.Own(IsElite(blow.Target) ? Attribute.EliAmpDamage : Attribute.MonAmpDamage);

    /// <summary>
    /// Depends on what the attacker is, whereas the amplification depends on the target. When a
    /// monster hits a player, its PVPAmpDamage is thus set against the player's PVERedDamage.
    /// </summary>
    private static long GetRedForCharacterType(in Blow blow) => !blow.Attacker.IsMonster() ? blow.Their(Attribute.PVPRedDamage)
        : blow.Their(Attribute.PVERedDamage) + blow.Their(IsElite(blow.Attacker) ? Attribute.EliRedDamage : Attribute.MonRedDamage);

    private static bool IsElite(Character monster) => monster is Monster { IsMonsterGoblin: true };

    /// <summary>
    /// Held at 0, so a large reduction can't eat into the base damage.
    /// </summary>
    private static double SkillFixedDamage(in Blow blow) =>
        Math.Max(GetSkillValue(blow) + blow.Own(GetAmpDamageForSkillType(blow.Skill)) - blow.Their(GetRedDamageForSkillType(blow.Skill)), 0);

    private static double SkillAddDamage(in Blow blow) =>
        AddedValue(blow.Attacker, blow.Target, blow.Skill?.OtherEffect ?? blow.Buff?.OtherEffect, blow.Skill?.OthEffLimit ?? blow.Buff?.OthEffLimit);

    /// <summary>The value that a skill or a buff adds, depending on a character's health.</summary>
    /// <param name="effect">The type, whose health it uses, and a fixed amount or a fraction.</param>
    /// <param name="limit">The same for the upper limit.</param>
    internal static float AddedValue(Character attacker, Character target, List<int>? effect, List<short>? limit)
    {
        const int Amount = 1, ShareOfHealth = 6;
        if (effect is not [var kind, var source, var value, ..]) return 0;
        // With effect [6, 8, 500] and a target missing 20000 health, this adds 500 * 20000 / 10000
        // = 1000. A limit of [1, 1, 200] with an attacker of 30000 maximum health then caps it at
        // 600. Other kinds of effect add 0, and a limit that starts with another number, or comes
        // to 0 or less, doesn't apply.
        var added = kind == Amount ? value : kind == ShareOfHealth ? value * Health(source) / Whole : 0;
        if (limit is not [Amount, var most, var part, ..]) return added;
        var cap = part * Health(most) / Whole;
        return cap > 0 ? Math.Min(added, cap) : added;

        float Health(int of) => of switch
        {
            1 or 3 => attacker.MaxHP,
            2 or 4 => target.MaxHP,
            5 => attacker.BattleHp,
            6 => target.BattleHp,
            7 => attacker.MaxHP - attacker.BattleHp,
            8 => target.MaxHP - target.BattleHp,
            _ => 0,
        };
    }

    private static double FinalRevise(in Blow blow) =>
        (float)Math.Max(Whole + blow.Own(Attribute.FinalAmpDamage) - blow.Their(Attribute.FinalRedDamage), 0) / Whole;

    // Shields from buffs absorb damage first, then the holy shield.
    private static uint Shields(in Blow blow, uint damage)
    {
        var (attacker, target) = (blow.Attacker, blow.Target);
        // Messages about periodic damage name the target on both sides, those about skills the
        // attacker.
        var shown = blow.Skill != null ? attacker : target;
        var left = BuffManager.Instance.DeductShieldValue(target, damage);
        if (left != damage && target.IsLocalPlayer())
            HUDHelper.SetCombatMsg(shown, target, (byte)DamageType.DamageAbsorb, damage - left);

        // The cover is the part of the damage that the holy shield takes on, the rate what it pays
        // per point. With 1000 damage, cover 0.5 and rate 0.8, the shield loses 400 and withstands
        // 500. With just 200 left in it, it loses 200 and withstands 250, so 750 get through.
        var cover = Math.Clamp((target.GetBattleProp(Attribute.ShengDunXSB) - attacker.GetBattleProp(Attribute.ShengDunCSB)) / (float)Whole, 0, 1);
        var rate = Math.Clamp((Whole - target.GetBattleProp(Attribute.ShengDunSHJM) + attacker.GetBattleProp(Attribute.ShengDunSHJC))
            / (float)Whole, 0, 1);
        var shield = target.BattleHolyShield;
        var taken = Math.Min(left * cover * rate, shield);
        target.SetBattleHolyShield(Math.Max(shield - (long)taken, 0));
        // Converts shield points back into damage; a rate of 0 is handled apart because it would
        // divide by zero.
        var withstood = rate == 0 ? 0 : taken / rate;
        if (withstood > 0) HUDHelper.SetCombatMsg(shown, target, (byte)DamageType.HolyShieldWithstand, (uint)withstood);
        return ToDamage(left - withstood);
    }

    private static void InspireOnGuideMap(Character attacker, Object_Damage damage)
    {
        if (!Scene.IsYanMoGuide || damage.m_value == 0) return;
        if (attacker.IsLocalPlayer())
        {
            // A percentage: 120 turns 500 into 600, and 100 changes nothing when there is no
            // script manager. As a long it keeps the product from overflowing 32 bits.
            long percent = LuaScriptManager.Instance.OrNull()?.CallPushBInt("LocalModeInspireManager.GetAddDamage") ?? 100;
            damage.m_value = ToDamage(percent * damage.m_value / 100);
        }
        else if (attacker is GuidePlayer { m_aiPlayerBaseData: { } companion })
        {
            // Multiplies directly, not as a percentage as for the local player.
            damage.m_value = ToDamage(companion.Aiguwu * damage.m_value);
        }
    }

    /// <summary>Does the hit strike twice? If so, the result is marked.</summary>
    public static bool CheckBlowRevise(Character attacker, Character target, SkillProtoClient proto, Object_Damage damage)
    {
        // Needs the type that FinalDamage stored, so it must run afterwards. The amount is left
        // alone; the caller learns of the second strike from the return value.
        if (GetDamageType(damage.m_type) is DamageType.Miss or DamageType.Immune or DamageType.AbsolutMiss)
            return false;
        if (!StrikeBlowRevise(new Blow(attacker, target, proto.AttrPara, proto, null))) return false;
        SetDamageResultType(ref damage.m_type, DamageType.Blood);
        return true;
    }

    private static bool StrikeBlowRevise(in Blow blow) => Wins(blow.Own(Attribute.ZhuiMingW));
}
