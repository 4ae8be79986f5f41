/*
 * Ties the Name type and element to the shared text behaviour.
 */
namespace HUD.NHUD;

public sealed class HUDUnitName() : HUDUnitText(eHUDUnitType.Name, eHUDElementType.Name);
