/*
 * Names a target's reaction to a hit, as BeAttackData carries it.
 */
namespace Mirad;

public enum BeAttackType { Normal = 0, Dizzy = 1, Float = 2, LieDown = 3 }
