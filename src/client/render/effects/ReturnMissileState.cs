/*
 * Four states with fixed numbers; a field starts as Normal, 0.
 */
namespace Mirad;

public enum ReturnMissileState { Normal = 0, Deceleration = 1, Stay = 2, Return = 3 }
