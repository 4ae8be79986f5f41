/*
 * Tells damage from healing in bits 6 and 7 of a result's type.
 */
namespace Mirad;

public enum DamageBaseType { Attack = 0, Cure = 1 }
