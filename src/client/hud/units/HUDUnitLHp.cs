/*
 * Pairs the LBar type with the LHP element; the caller picks the sprite.
 */
using Mirad;

namespace HUD.NHUD;

public sealed class HUDUnitLHp(Sprite? sprite) : HUDUnitBar(eHUDUnitType.LBar, eHUDElementType.LHP, sprite);
