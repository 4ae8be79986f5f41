/*
 * Numbers the kinds consecutively, so unlike the values of eHUDCombatType they are no bits and
 * can't be combined.
 */
namespace HUD.NHUD;

/// <summary>The kinds of attacker and target.</summary>
public enum eHUDCombatUIType
{
    UnDefine = 0, PlayerDamage = 1, HeroDamage = 2, HalidomDamage = 3, FriendMonsterDamage = 4, CritDamage = 5, DeadlyDamage = 6, KnowingDamage = 7,
    ExcellentDamage = 8, BloodDamage = 9, ShieldAbsorb = 10, Hurt = 11, PlayerHurt = 12, FriendMonsterHurt = 13, Recover = 14,
}
