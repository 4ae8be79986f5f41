/*
 * Names positions in arrays indexed by attribute id, like those of
 * PropertiesCalculator.GetAttributeS, whose last index is 46, RedFinal.
 */
namespace Mirad;

/// <summary>Indices of the combat attributes in attribute arrays.</summary>
public static class _Property
{
    public const int Hp = 2, HpCorr = 3;
    public const int Attack = 14, Defence = 15, AmpDamage = 16, DamageRed = 17, TrueDamage = 18, TrueDefence = 19;
    public const int Crit = 26, ResCrit = 27, CritDamage = 28, Block = 29, ResBlock = 30, BlockDefence = 31;
    public const int AmpFinal = 45, RedFinal = 46;
}
