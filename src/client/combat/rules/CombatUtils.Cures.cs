/*
 * Fills in the amount and result type of a heal, for a skill hit or a buff. Both public overloads
 * wrap their source in a Blow and pass it to the private one, which shares the value helpers and
 * Roll with the damage formula but runs none of its hit, critical, block or shield steps.
 */
using Network.Messages;
using VeRazov;

namespace Mirad;

// The formula for healing, on maps run by the client. Healing can't be dodged or blocked.
public static partial class CombatUtils
{
    /// <param name="index">Index of the hit within the skill, from 0.</param>
    public static void FinalCure(Character attacker, Character target, SkillProtoClient proto, Object_Damage cure, int index) =>
        FinalCure(new Blow(attacker, target, proto.AttrPara, proto, null), cure, GetSkillRatio(proto), Share(proto, index));

    public static void FinalCure(Character attacker, Character target, BuffBaseData buff, Object_Damage cure, List<List<int>>? corrections) =>
        FinalCure(new Blow(attacker, target, corrections, null, buff), cure, BuffRevise(attacker, buff), 1);

    private static void FinalCure(in Blow blow, Object_Damage cure, double ratio, float share)
    {
        SetCureResultType(ref cure.m_type, DamageType.Hit);
        // The ratio scales just the rolled attack, while the hit's share scales the whole sum.
        // With 50 added, a skill value of 200, a base of 1000, ratio 1.5 and share 0.5, this gives
        // (50 + 200 + 1500) * 0.5 = 875.
        var value = (SkillAddDamage(blow) + (GetSkillValue(blow) + BaseCure(blow) * ratio)) * share;
        cure.m_value = ToDamage(FinalCureRevise(blow) * value * (Whole + blow.Own(CharacterBattleAttribute.JZSHXiuZheng)) / Whole);
    }

    private static double BaseCure(in Blow blow)
    {
        var attack = blow.Own(CharacterBattleAttribute.Attack);
        return Roll(MinPercent, MaxPercent + 1) / 100f * Math.Max(attack, attack * 0.1f);
    }

    private static double FinalCureRevise(in Blow blow) => Math.Max((blow.Own(CharacterBattleAttribute.FinalTreat) + Whole) / (float)Whole, 0);
}
