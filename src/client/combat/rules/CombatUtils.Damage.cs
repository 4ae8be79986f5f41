using Network.Messages;
using VeRazov;
using ZuzOzidi;

using Attribute = Mirad.CharacterBattleAttribute;

namespace Mirad;

// What a hit does, on maps that the client runs alone. Chances, shares and factors are in ten thousandths. The server computes the same, so
// that it matters which steps are taken in single and which in double precision.
public static partial class CombatUtils
{
    private const int Whole = 10000;

    /// <summary>The dice of all formulas, without the upper end. Tests bring their own.</summary>
    internal static Func<int, int, int> Roll { get; set; } = Dice.Range;

    private static BattleManager Battle => BattleManager.Instance;

    /// <summary>What hits: a skill, or a buff that hurts now and then.</summary>
    private readonly record struct Blow(Character Attacker, Character Target, List<List<int>>? Corrections, SkillProtoClient? Skill, BuffBaseData? Buff)
    {
        public bool IsPursuit => Skill?.m_showType == SkillShowType.Pursuit;
        public long Own(Attribute type) => Attacker.GetBattleProp(type, AttributeParamType.Attacter, Corrections);
        public long Their(Attribute type) => Target.GetBattleProp(type, AttributeParamType.Target, Corrections);
    }

    /// <param name="index">Which of the skill's hits, from 0.</param>
    public static void FinalDamage(Character attacker, Character target, SkillProtoClient proto, Object_Damage damage, int index)
    {
        var blow = new Blow(attacker, target, proto.AttrPara, proto, null);
        FinalDamage(blow, damage, Share(proto, index));
        if (Scene.IsBattleFieldGuide && attacker.IsMonsterBoss() && proto.m_bossEarly) damage.m_value = 999999999;
    }

    public static void FinalDamage(Character attacker, Character target, BuffBaseData buff, Object_Damage damage, List<List<int>>? corrections) =>
        FinalDamage(new Blow(attacker, target, corrections, null, buff), damage, 1);

    private static float Share(SkillProtoClient proto, int index) =>
        index < proto.m_damageArray?.Count ? proto.m_damageArray[index] / (float)Whole : 1;

    private static void FinalDamage(in Blow blow, Object_Damage damage, float share)
    {
        var kind = !HitRevise(blow) ? DamageType.Miss : AbsolutelyDodgeRevise(blow) ? DamageType.AbsolutMiss : DamageType.Hit;
        if (blow.Target.HasFlag(ECharacterFlag.Invincible)) kind = DamageType.Immune;
        damage.m_value = kind == DamageType.Hit ? Land(blow, share, ref kind) : 0;
        SetDamageResultType(ref damage.m_type, kind);
        InspireOnGuideMap(blow.Attacker, damage);
    }

    private static uint Land(in Blow blow, float share, ref DamageType kind)
    {
        float critical = MultiplierRevise(blow, ref kind) / (float)Whole;
        float block = BlockRevise(blow, ref kind) / (float)Whole;
        double revise = blow.Skill != null ? SkillRevise(blow) : BuffRevise(blow.Attacker, blow.Buff!);
        double strength = BaseDamage(blow);
        double @fixed = SkillFixedDamage(blow);
        double added = AddedValue(blow.Attacker, blow.Target, blow.Skill?.OtherEffect ?? blow.Buff?.OtherEffect,
            blow.Skill?.OthEffLimit ?? blow.Buff?.OthEffLimit);
        double value = share * (added + critical * block * (revise * strength + @fixed)) * FinalRevise(blow)
            * (Whole + blow.Own(Attribute.JZSHXiuZheng)) / Whole + share * blow.Their(Attribute.CSGuDingGj);
        if (blow.Skill != null)
        {
            value = Math.Max(value, 1);
            // Players that practise against each other don't always hit alike.
            if (Scene.IsPvPGuide) value += value * (Roll(0, 2) == 0 ? -0.05f : 0.05f);
        }
        return Shields(blow, ToDamage(value));
    }

    private static bool HitRevise(in Blow blow)
    {
        long hit = blow.Own(Attribute.HitValue);
        float against = hit + (float)(blow.Their(Attribute.DodgeValue) * Battle.m_dodgeCoeff) / Whole;
        float rate = Math.Max(against == 0 ? 0 : hit / against, Battle.m_hitBaseMin / (float)Whole);
        return Wins((double)(rate * Whole) + blow.Own(Attribute.HitRate) - blow.Their(Attribute.DodgeRate));
    }

    private static bool AbsolutelyDodgeRevise(in Blow blow) => Wins(blow.Their(Attribute.JueShanW));

    private static bool Wins(double chance) => Roll(0, Whole) < chance;

    // At most one of the four, the rarest first.
    private static int MultiplierRevise(in Blow blow, ref DamageType kind)
    {
        bool skill = blow.Skill != null;
        if (Wins(blow.Own(Attribute.Deadly) - blow.Their(Attribute.NoDeadly)))
        {
            kind = DamageType.Deadly;
            return skill ? Battle.m_chushizhimingDamage : 50000;
        }
        if (Wins(blow.Own(Attribute.Excellent) - blow.Their(Attribute.NoExcellent)))
        {
            kind = DamageType.Excellent;
            return skill ? Battle.m_chushizhuoyueDamage : 40000;
        }
        if (Wins(blow.Own(Attribute.Knowing) - blow.Their(Attribute.NoKnow)))
        {
            kind = DamageType.Knowing;
            return AtLeastWhole((skill ? Battle.m_chushihuixinDamage : 0) + blow.Own(Attribute.AmpKnowing) - blow.Their(Attribute.RedKnowing));
        }
        if (CritRevise(blow))
        {
            kind = DamageType.Crit;
            return AtLeastWhole((skill ? Battle.m_chushicritDamage : 0) + blow.Own(Attribute.AmpCrit) - blow.Their(Attribute.RedCrit));
        }
        return Whole;

        static int AtLeastWhole(long factor) => (int)Math.Clamp(factor, Whole, int.MaxValue);
    }

    private static bool CritRevise(in Blow blow)
    {
        long crit = blow.Own(Attribute.CritValue);
        float against = crit + (float)(blow.Their(Attribute.Toughness) * Battle.m_toughCoeff) / Whole;
        float rate = Math.Min(crit / against, Battle.m_critBaseMax / (float)Whole);
        double chance = (double)(rate * Whole) + blow.Own(Attribute.CritRate) - blow.Their(Attribute.ToughnessRate);
        // Nobody crits with nothing against nothing. The comparison with not-a-number is false, but the die is cast all the same.
        return Wins(chance);
    }

    private static int BlockRevise(in Blow blow, ref DamageType kind)
    {
        if (!Wins(blow.Their(Attribute.Block) - blow.Own(Attribute.NoBlock))) return Whole;
        if (kind == DamageType.Hit) kind = DamageType.Parry;
        long left = Whole - (blow.Skill != null ? Battle.m_chushiblockAmplify : 0) - blow.Their(Attribute.AmpBlock) + blow.Own(Attribute.RedBlock);
        return (int)Math.Clamp(left, 0, Whole);
    }

    private static double SkillRevise(in Blow blow)
    {
        // The same attribute counts on both sides.
        var type = blow.IsPursuit ? Attribute.SkillAmpSwim : Attribute.SkillAmpDamage;
        long sum = Whole + blow.Own(type) - blow.Their(type);
        double thump = Wins(blow.Own(Attribute.ThumpCorr)) ? 2 * Whole : 0;
        double weak = Wins(blow.Their(Attribute.WeakCorr)) ? 2 * Whole : 0;
        return Math.Max((thump + sum - weak) / Whole, 0) * GetSkillRatio(blow.Skill!);
    }

    private static double GetSkillRatio(SkillProtoClient proto) => Math.Max(proto.m_skillRatio / (float)Whole, 0);

    private static double BuffRevise(Character attacker, BuffBaseData buff)
    {
        int layers = attacker.GetBuffWithConfig(buff.ID)?.m_layoutNum ?? 1;
        return buff.BuffEffect is [_, var rate, ..] ? (float)(layers * rate) / Whole : 0;
    }

    private static double BaseDamage(in Blow blow)
    {
        long attack = blow.Own(Attribute.Attack);
        long physical = Math.Max(attack * attack / Math.Max(attack + blow.Their(Attribute.Defence), 1), 0);
        long armour = Math.Max(blow.Own(Attribute.BreakArmor) - blow.Their(Attribute.Armor), 0);
        long elements = 0;
        for (int i = 0; i < 4; i++) elements += Math.Max(blow.Own(Attribute.EleAttack1 + i) - blow.Their(Attribute.EleDefence1 + i), 0);
        long sum = Whole + blow.Own(Attribute.AmpDamage) - blow.Their(Attribute.RedDamage);
        double factor = Math.Max((GetAmpForCharacterType(blow) - GetRedForCharacterType(blow) + sum) / (double)Whole, 0);
        int roll = Roll(95, 106);
        float least = (float)((attack + blow.Their(Attribute.BreakArmor)) * 10) / 100;
        return roll * Math.Max((physical + armour + elements) * factor, least) / 100;
    }

    private static long GetAmpForCharacterType(in Blow blow) => !blow.Target.IsMonster() ? blow.Own(Attribute.PVPAmpDamage)
        : blow.Own(Attribute.PVEAmpDamage) + blow.Own(IsElite(blow.Target) ? Attribute.EliAmpDamage : Attribute.MonAmpDamage);

    private static long GetRedForCharacterType(in Blow blow) => !blow.Attacker.IsMonster() ? blow.Their(Attribute.PVPRedDamage)
        : blow.Their(Attribute.PVERedDamage) + blow.Their(IsElite(blow.Attacker) ? Attribute.EliRedDamage : Attribute.MonRedDamage);

    private static bool IsElite(Character monster) => monster is Monster { IsMonsterGoblin: true };

    private static double SkillFixedDamage(in Blow blow)
    {
        long value = blow.Skill?.m_skillValue ?? (blow.Buff!.BuffEffect is [_, _, var amount, ..] ? amount : 0);
        return Math.Max(value + blow.Own(blow.IsPursuit ? Attribute.SkillAmpSwimDamage : Attribute.SkillDamage)
            - blow.Their(blow.IsPursuit ? Attribute.SkillRedSwimDamage : Attribute.SkillInjury), 0);
    }

    /// <summary>What a skill or a buff adds from somebody's health.</summary>
    /// <param name="effect">Kind, whose health, and the amount or its share.</param>
    /// <param name="limit">The same for the most that it adds.</param>
    internal static float AddedValue(Character attacker, Character target, List<int>? effect, List<short>? limit)
    {
        const int Amount = 1, ShareOfHealth = 6;
        if (effect is not [var kind, var source, var value, ..]) return 0;
        float added = kind == Amount ? value : kind == ShareOfHealth ? value * Health(source) / Whole : 0;
        if (limit is not [Amount, var most, var part, ..]) return added;
        float cap = part * Health(most) / Whole;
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

    // First the shields that buffs have given, then the holy one.
    private static uint Shields(in Blow blow, uint damage)
    {
        var (attacker, target) = (blow.Attacker, blow.Target);
        var shown = blow.Skill != null ? attacker : target;
        uint left = BuffManager.Instance.DeductShieldValue(target, damage);
        if (left != damage && target.IsLocalPlayer()) HUDHelper.SetCombatMsg(shown, target, (byte)DamageType.DamageAbsorb, damage - left);

        float cover = Math.Clamp((target.GetBattleProp(Attribute.ShengDunXSB) - attacker.GetBattleProp(Attribute.ShengDunCSB)) / (float)Whole, 0, 1);
        float rate = Math.Clamp((Whole - target.GetBattleProp(Attribute.ShengDunSHJM) + attacker.GetBattleProp(Attribute.ShengDunSHJC)) / (float)Whole, 0, 1);
        long shield = target.BattleHolyShield;
        float taken = Math.Min(left * cover * rate, shield);
        target.SetBattleHolyShield(Math.Max(shield - (long)taken, 0));
        float withstood = rate == 0 ? 0 : taken / rate;
        if (withstood > 0) HUDHelper.SetCombatMsg(shown, target, (byte)DamageType.HolyShieldWithstand, (uint)withstood);
        return ToDamage(left - withstood);
    }

    private static void InspireOnGuideMap(Character attacker, Object_Damage damage)
    {
        if (!Scene.IsYanMoGuide || damage.m_value == 0) return;
        if (attacker.IsLocalPlayer())
        {
            long percent = LuaScriptManager.Instance.OrNull()?.CallPushBInt("LocalModeInspireManager.GetAddDamage") ?? 100;
            damage.m_value = ToDamage(percent * damage.m_value / 100);
        }
        else if (attacker is GuidePlayer { m_aiPlayerBaseData: { } companion })
        {
            damage.m_value = ToDamage(companion.Aiguwu * damage.m_value);
        }
    }

    /// <summary>Does the same hit strike a second time? Then the result is marked so.</summary>
    public static bool CheckBlowRevise(Character attacker, Character target, SkillProtoClient proto, Object_Damage damage)
    {
        if (GetDamageType(damage.m_type) is DamageType.Miss or DamageType.Immune or DamageType.AbsolutMiss) return false;
        if (!Wins(attacker.GetBattleProp(Attribute.ZhuiMingW, AttributeParamType.Attacter, proto.AttrPara))) return false;
        SetDamageResultType(ref damage.m_type, DamageType.Blood);
        return true;
    }

    /// <param name="index">Which of the skill's hits, from 0.</param>
    public static void FinalCure(Character attacker, Character target, SkillProtoClient proto, Object_Damage cure, int index)
    {
        var blow = new Blow(attacker, target, proto.AttrPara, proto, null);
        FinalCure(blow, cure, proto.m_skillValue, GetSkillRatio(proto), Share(proto, index));
    }

    public static void FinalCure(Character attacker, Character target, BuffBaseData buff, Object_Damage cure, List<List<int>>? corrections) =>
        FinalCure(new Blow(attacker, target, corrections, null, buff), cure,
            buff.BuffEffect is [_, _, var value, ..] ? value : 0, BuffRevise(attacker, buff), 1);

    private static void FinalCure(in Blow blow, Object_Damage cure, double value, double ratio, float share)
    {
        SetCureResultType(ref cure.m_type, DamageType.Hit);
        long attack = blow.Own(Attribute.Attack);
        float strength = Roll(95, 106) / 100f * Math.Max(attack, attack * 0.1f);
        double added = AddedValue(blow.Attacker, blow.Target, blow.Skill?.OtherEffect ?? blow.Buff?.OtherEffect,
            blow.Skill?.OthEffLimit ?? blow.Buff?.OthEffLimit);
        double factor = Math.Max((blow.Own(Attribute.FinalTreat) + Whole) / (float)Whole, 0);
        cure.m_value = ToDamage(factor * ((added + (value + strength * ratio)) * share) * (Whole + blow.Own(Attribute.JZSHXiuZheng)) / Whole);
    }
}
