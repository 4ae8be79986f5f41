/*
 * Ties the Vip type and VIP element to the shared icon behaviour.
 */
namespace HUD.NHUD;

public sealed class HUDUnitVIP() : HUDUnitIcon(eHUDUnitType.Vip, eHUDElementType.VIP);
