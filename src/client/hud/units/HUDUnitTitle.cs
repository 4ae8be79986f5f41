/*
 * Ties the Title type and element to the shared text behaviour.
 */
namespace HUD.NHUD;

public sealed class HUDUnitTitle() : HUDUnitText(eHUDUnitType.Title, eHUDElementType.Title);
