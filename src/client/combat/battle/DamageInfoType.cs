/*
 * Names the kinds of amount that DamageSaveInfo totals for each participant.
 */
namespace Mirad;

public enum DamageInfoType { Hurt = 0, HurtBoss = 1, Bruise = 2, Treat = 3, HurtPlayer = 4 }
