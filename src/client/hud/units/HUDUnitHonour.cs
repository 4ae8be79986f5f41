/*
 * Ties the Honour type and element to the shared icon behaviour.
 */
namespace HUD.NHUD;

public sealed class HUDUnitHonour() : HUDUnitIcon(eHUDUnitType.Honour, eHUDElementType.Honour);
