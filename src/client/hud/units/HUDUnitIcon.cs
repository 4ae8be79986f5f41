/*
 * Base for units that show one picture and report where their left edge lies.
 */
using Mirad;

namespace HUD.NHUD;

/// <summary>A small picture.</summary>
public abstract class HUDUnitIcon(eHUDUnitType type, eHUDElementType element, eHUDUnitLocationType place = eHUDUnitLocationType.OnLeftOfLast)
    : HUDUnit(type, element, place)
{
    private const float Gap = 2;

    /// <summary>
    /// Offset 0 and a width of 20 give x = -22; a missing place counts as width 0.
    /// </summary>
    public override Vector3 LocalLeftPos => new(UnitOffset.x - (Place.OrNull()?.Rect.Width ?? 0) - Gap, UnitOffset.y, 0);

    protected Image? Picture => hudUnitSaved?.image0;

    public override void SetSprite(Sprite sprite)
    {
        if (Picture.OrNull() is not { } image) return;
        image.Sprite = sprite;
        image.SetNativeSize();
    }
}
