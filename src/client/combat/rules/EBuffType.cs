/*
 * Sorts buffs into two kinds; an unset value reads as Buff.
 */
namespace Mirad;

public enum EBuffType { Buff = 0, DeBuff = 1 }
