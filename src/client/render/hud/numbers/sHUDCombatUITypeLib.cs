/*
 * Finds the templates once, by the names of the library's children, for HUDCombatUnitManager to
 * clone. A name without a child, or a missing library, leaves null, and hits of that style then
 * show nothing.
 */
using Mirad;

namespace HUD.NHUD;

/// <summary>The panel's templates for numbers; null for missing ones.</summary>
internal sealed class sHUDCombatUITypeLib(Transform? library)
{
    public readonly Transform? hudCombatUIPlayerHit = library?.Find("PlayerHit");
    public readonly Transform? hudCombatUIHeroHit = library?.Find("HeroHit");
    public readonly Transform? hudCombatUIHalidomHit = library?.Find("HalidomHit");
    public readonly Transform? hudCombatUICritHit = library?.Find("CritHit");
    public readonly Transform? hudCombatUIDeadlyHit = library?.Find("DeadlyHit");
    public readonly Transform? hudCombatUIKnowingHit = library?.Find("KnowingHit");
    public readonly Transform? hudCombatUIExcellentHit = library?.Find("ExcellentHit");
    public readonly Transform? hudCombatUIBloodHit = library?.Find("BloodHit");
    public readonly Transform? hudCombatUIHurt = library?.Find("Hurt");
    /// <summary>
    /// The name has to match the panel's child letter by letter, so correcting the spelling only
    /// here would make healing numbers disappear.
    /// </summary>
    public readonly Transform? hudCombatUICure = library?.Find("Recove");

    // The trailing space is part of the name.
    public readonly Transform? hudCombatUIShield = library?.Find("ShieldWithstand ");
}
