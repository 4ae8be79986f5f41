/*
 * Ties the HP element to a bar whose sprite the caller picks.
 */
using Mirad;

namespace HUD.NHUD;

public sealed class HUDUnitHp(Sprite? sprite) : HUDUnitBar(eHUDUnitType.Bar, eHUDElementType.HP, sprite);
