namespace HUD.NHUD;

/// <summary>The outcome of a hit, as far as the numbers over heads distinguish it.</summary>
public enum eHUDCombatType
{
    Default = 0, Knowing = 1, Excellent = 2, Dodge = 4, Crit = 8, Hit = 16, Parry = 32, Deadly = 64, Recover = 128, TurnTheBlade = 256, Immune = 512,
    PursueImmune = 1024, Miss = 2048, Blood = 4096, AbsolutMiss = 8192, DamageAbsorb = 16384, HolyShieldWithstand = 32768,
}
