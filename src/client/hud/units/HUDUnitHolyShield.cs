/*
 * Ties the HolyShield type and element to the bar base, without a sprite.
 */
namespace HUD.NHUD;

public sealed class HUDUnitHolyShield() : HUDUnitBar(eHUDUnitType.HolyShield, eHUDElementType.HolyShield, null);
