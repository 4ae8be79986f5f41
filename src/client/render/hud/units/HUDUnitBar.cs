/*
 * Connects a borrowed piece to a HUDImageBar, which animates its two images. The bar is registered
 * for animation on construction and whenever the unit is shown again, and removed when it is
 * hidden.
 */
using Mirad;

namespace HUD.NHUD;

/// <summary>A bar with the scheme's look for its element.</summary>
public abstract class HUDUnitBar : HUDUnit
{
    private readonly HUDImageBar hudBarHp = new();

    protected HUDUnitBar(HUDObject owner, eHUDUnitType type, eHUDElementType element) : base(owner, type, element)
    {
        if (SchemeSprite() is { } sprite && hudUnitSaved?.image0 is { } image) image.Sprite = sprite;
        hudBarHp.Init(hudUnitSaved?.image0, hudUnitSaved?.image1);
    }

    public override bool SetFloat(float value, eHUDElementType element)
    {
        if (!base.SetFloat(value, element)) return false;
        hudBarHp.SetFloat(value);
        return true;
    }

    public override void SetVisible(bool visible)
    {
        // Repeated calls must not run Init again, as that would refill the bar.
        if (visible == IsVisible) return;
        if (visible) hudBarHp.Init(hudUnitSaved?.image0, hudUnitSaved?.image1);
        else hudBarHp.Reset();
        base.SetVisible(visible);
    }
}
