/*
 * Ties the shared bar behaviour to the HolyShield piece and element.
 */
namespace HUD.NHUD;

public sealed class HUDUnitHolyShield(HUDObject owner) : HUDUnitBar(owner, eHUDUnitType.HolyShield, eHUDElementType.HolyShield);
