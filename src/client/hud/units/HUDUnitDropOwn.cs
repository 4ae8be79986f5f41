/*
 * Only fixes the type, element and location type; HUDUnitIcon does the rest.
 */
namespace HUD.NHUD;

public sealed class HUDUnitDropOwn() : HUDUnitIcon(eHUDUnitType.DropOwn, eHUDElementType.DropOwn, eHUDUnitLocationType.Strict);
