/*
 * Sorts buffs finely; the numbers don't match those of EBuffTypeSubclass, where DeBuffAttribute is
 * 3 and not 2, so never cast between them.
 */
namespace Mirad;

public enum EBuffTypeMinSubclass
{
    None = 0, BuffAttribute = 1, DeBuffAttribute = 2, AbsorbShield = 3, ThornsShield = 4, TreatShield = 5, Invincible = 6, Firing = 7,
    Poisoning = 8, Bleed = 9, Dizzy = 10, Immobilized = 11, SlowDown = 12, Silent = 13, Disarm = 14, Emptiness = 15, Charm = 16, Fear = 17,
    ClearBuff = 18, ClearDeBuff = 19, Hot = 20, Taunt = 21, Govern = 22, Blind = 23, Other = 24,
}
