/*
 * Turns the outcome of a hit or heal into the text that flies up over the target. SetCombatMsg
 * splits the encoded outcome through CombatUtils, builds the text, picks the matching
 * eHUDCombatType and passes both to HUDSys. GetDamageFormat joins words and number for damage,
 * while a heal gets just a plus sign and its amount. Nothing is kept between calls.
 */
using Mirad;
using VeRazov;

namespace HUD;

// Hits as numbers and words.
public static partial class HUDHelper
{
    /// <summary>Shows a result over its target.</summary>
    /// <param name="damageType">The outcome, in the encoding of results.</param>
    public static void SetCombatMsg(Character? userEntity, Character? targetEntity, byte damageType, uint damageHp)
    {
        if (userEntity == null || targetEntity == null) return;
        string text;
        eHUDCombatType type;
        if (CombatUtils.GetDamageBaseType(damageType) == DamageBaseType.Cure)
        {
            // A heal of zero, or one on a target whose health equals its maximum, shows nothing.
            // Leaving here also skips EnableHUD, so such a heal doesn't reveal a monster's
            // display.
            if (damageHp == 0 || targetEntity.MaxHP == targetEntity.BattleHp) return;
            (text, type) = ($"+{damageHp}", eHUDCombatType.Recover);
        }
        else
        {
            var how = CombatUtils.GetDamageType(damageType);
            (text, type) = (GetDamageFormat(userEntity, how, CombatUtils.GetDamageExType(damageType), damageHp), CombatTypeOf(how));
        }
        // The displays of most monsters are hidden until they are hit.
        if (targetEntity.IsMonster()) HUDSys.EnableHUD(targetEntity, true);
        HUDSys.RefrashCombatUI(targetEntity, userEntity, text, type);
    }

    /// <summary>The outcome as a text, then the number. Damage by others has a minus sign.</summary>
    public static string GetDamageFormat(Character user, DamageType type, DamageExType exType, uint value)
    {
        var extra = exType switch
        {
            DamageExType.Thump => Word("Multilingualism_Text0024"),
            DamageExType.Weak => Word("Multilingualism_Text0025"),
            _ => "",
        };
        // Types not listed give no word. A new outcome needs an entry both here and in
        // CombatTypeOf, or it appears without a word or in the style of Hit.
        var how = type switch
        {
            DamageType.Miss => Word("Multilingualism_Text0030"),
            DamageType.Deadly => Word("Multilingualism_Text0031"),
            DamageType.Excellent => Word("Multilingualism_Text0023"),
            DamageType.Knowing => Word("Multilingualism_Text0032"),
            DamageType.Crit => Word("Multilingualism_Text0027"),
            DamageType.Parry => Word("Multilingualism_Text0026"),
            DamageType.Immune => Word("Multilingualism_Text0028"),
            DamageType.PursueImmune => Word("Multilingualism_Text0036"),
            DamageType.Blood => Word("Multilingualism_Text0033"),
            DamageType.AbsolutMiss => Word("Multilingualism_Text0034"),
            DamageType.DamageAbsorb => Word("Multilingualism_Text0035"),
            DamageType.HolyShieldWithstand => Word("Multilingualism_Text0037"),
            _ => "",
        };
        // Without damage just the words remain, so a miss isn't followed by a 0. A type without a
        // word then gives an empty text, which HUDObject.SetString drops.
        if (value == 0) return extra + how;
        // A Crit of 250 ends in "250" if the user is the local player or the followed character,
        // and in "-250" for others. Absorbed and withstood damage has no sign, whoever the user
        // is.
        var own = user.IsLocalPlayer() || user.IsFollowObject() || type is DamageType.DamageAbsorb or DamageType.HolyShieldWithstand;
        return $"{extra}{how}{(own ? "" : "-")}{value}";
    }

    private static string Word(string key) => TextManager.Instance.GetStringByName(key);

    private static eHUDCombatType CombatTypeOf(DamageType type) => type switch
    {
        DamageType.Miss => eHUDCombatType.Miss,
        DamageType.Deadly => eHUDCombatType.Deadly,
        DamageType.Excellent => eHUDCombatType.Excellent,
        DamageType.Knowing => eHUDCombatType.Knowing,
        DamageType.Crit => eHUDCombatType.Crit,
        DamageType.Parry => eHUDCombatType.Parry,
        DamageType.Immune => eHUDCombatType.Immune,
        DamageType.PursueImmune => eHUDCombatType.PursueImmune,
        DamageType.Blood => eHUDCombatType.Blood,
        DamageType.AbsolutMiss => eHUDCombatType.AbsolutMiss,
        DamageType.DamageAbsorb => eHUDCombatType.DamageAbsorb,
        DamageType.HolyShieldWithstand => eHUDCombatType.HolyShieldWithstand,
        _ => eHUDCombatType.Hit,
    };
}
