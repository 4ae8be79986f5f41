/*
 * Separates a running fight from its two outcomes; local clocks advance only while Playing.
 */
namespace Mirad;

public enum BattleState { Playing = 0, Success = 1, Failed = 2 }
