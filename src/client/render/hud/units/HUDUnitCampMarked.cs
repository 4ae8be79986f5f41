/*
 * Shows a side's sprite with a text, and adapts its pivot to where the unit is placed. The sprite
 * is shown at its own size, so the unit is measured again after each change.
 */
using Mirad;

namespace HUD.NHUD;

/// <summary>The player's side: beside its name, or above its bar if there are no names.</summary>
public sealed class HUDUnitCampMarked(HUDObject owner) : HUDUnit(owner, eHUDUnitType.CampMarked, eHUDElementType.CampMarked)
{
    public override bool SetSpriteWithText(Sprite? sprite, string text, eHUDElementType element)
    {
        if (hudUnitSaved?.image0 is not { } campMarked || !Takes(sprite, element)) return false;
        ShowAtOwnSize(campMarked, sprite);
        if (hudUnitSaved.text.OrNull() is { } campText) campText.Value = text;
        Measure();
        return true;
    }

    public override void SetLocationType(eHUDUnitLocationType type)
    {
        base.SetLocationType(type);
        if (unitSelf == null) return;
        // The pivot is the right edge here, so a wider sprite grows away from the name; below it
        // is the bottom centre, so it grows upwards.
        if (type == eHUDUnitLocationType.OnLeftOfLast) unitSelf.Pivot = new Vector2(1, 0.5f);
        if (type == eHUDUnitLocationType.Strict) unitSelf.Pivot = new Vector2(0.5f, 0);
    }
}
