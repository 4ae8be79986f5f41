/*
 * Extras in bits 4 and 5 of a result's type; 3 is 1 and 2 combined.
 */
namespace Mirad;

public enum DamageExType { None = 0, Thump = 1, Weak = 2, ThumpAndWeak = 3 }
