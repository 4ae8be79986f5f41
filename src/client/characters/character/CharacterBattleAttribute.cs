/*
 * Supplies the integer keys of a character's battle values, which RolePropertyComponent keeps
 * apart from the base values. Its long setter notifies the owner of a change, while its other
 * setters only store. Ids in the gaps have no name here but can be reached through the overloads
 * that take an int.
 */
namespace Mirad;

/// <summary>
/// The values that count in a fight. Every id below <see cref="AllCount"/> is a property; those that the game addresses by name have one.
/// </summary>
public enum CharacterBattleAttribute
{
    Hp = 1, MaxHpCorr = 2, Attack = 3, Defence = 4, BreakArmor = 5, Armor = 6, EleAttack1 = 7, EleAttack2 = 8,
    EleAttack3 = 9, EleAttack4 = 10, EleDefence1 = 11, EleDefence2 = 12, EleDefence3 = 13, EleDefence4 = 14,
    HitValue = 15, DodgeValue = 16, HitRate = 17, DodgeRate = 18, CritValue = 19, Toughness = 20, CritRate = 21,
    ToughnessRate = 22, AmpCrit = 23, RedCrit = 24, Knowing = 25, NoKnow = 26, AmpKnowing = 27, RedKnowing = 28,
    Excellent = 29, NoExcellent = 30, Deadly = 31, NoDeadly = 32, Block = 33, NoBlock = 34, AmpBlock = 35,
    RedBlock = 36, AmpDamage = 37, RedDamage = 38, PVPAmpDamage = 39, PVPRedDamage = 40, PVEAmpDamage = 41,
    PVERedDamage = 42, MonAmpDamage = 43, MonRedDamage = 44, EliAmpDamage = 45, EliRedDamage = 46, SkillAmpDamage = 47,
    SkillAmpSwim = 49, SkillDamage = 55, SkillInjury = 56, SkillAmpSwimDamage = 57, SkillRedSwimDamage = 58,
    FinalAmpDamage = 63, FinalRedDamage = 64, CSGuDingGj = 82, JZSHXiuZheng = 83, FinalTreat = 84, Speed = 86,
    ThumpCorr = 113, WeakCorr = 114, Rage = 131, BeAttackRestRage = 133, BeAttackAddRage = 134, SkillAddRage = 135,
    ChiXuQH = 136, BossLeiQH = 137, WeiYiQH = 138, RuanKongQH = 139, YingKongQH = 140, ChiXuDK = 141, BossLeiDK = 142,
    WeiYiDK = 143, RuanKongDK = 144, YingKongDK = 145, ZhuiMingW = 152, JueShanW = 153, ShengDunXSB = 160,
    /// <summary>
    /// MaxHp limits the base attribute Hp, id 1036, which is a different entry from Hp = 1 above.
    /// </summary>
    ShengDunCSB = 161, ShengDunSHJM = 162, ShengDunSHJC = 163, AllQDExpAddCorr = 300, MaxHp = 318, CurrentHP = 319,
    /// <summary>
    /// AllCount is an exclusive bound: the float, ulong and string setters store id 323 but ignore
    /// 324, so it has to stay above the last property.
    /// </summary>
    CurrentRage = 320, FoldCount = 321, MaxHolyShield = 322, CurrentHolyShield = 323, AllCount = 324,
}
