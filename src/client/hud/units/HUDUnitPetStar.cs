/*
 * Ties the PetStar type and element to the shared icon behaviour.
 */
namespace HUD.NHUD;

public sealed class HUDUnitPetStar() : HUDUnitIcon(eHUDUnitType.PetStar, eHUDElementType.PetStar);
