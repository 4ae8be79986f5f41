/*
 * Shares the Name element with HUDUnitName but has its own unit type.
 */
namespace HUD.NHUD;

public sealed class HUDUnitNameEx() : HUDUnitText(eHUDUnitType.NameEx, eHUDElementType.Name);
