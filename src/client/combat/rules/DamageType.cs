namespace Mirad;

/// <summary>The outcome of a hit: the low four bits of a result's type.</summary>
public enum DamageType
{
    Default = -1, Miss = 0, Hit = 1, Deadly = 2, Excellent = 3, Knowing = 4, Crit = 5, Parry = 6, Immune = 7, PursueImmune = 8, Blood = 9,
    AbsolutMiss = 10, DamageAbsorb = 11, HolyShieldWithstand = 12,
}

public enum DamageBaseType { Attack = 0, Cure = 1 }

public enum DamageExType { None = 0, Thump = 1, Weak = 2, ThumpAndWeak = 3 }
