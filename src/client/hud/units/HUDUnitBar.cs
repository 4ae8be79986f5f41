/*
 * Shared by the units that show a share as a bar. It passes values to an HUDImageBar, which is set
 * up with the two images while the unit is visible and reset when it is hidden.
 */
using Mirad;

namespace HUD.NHUD;

public abstract class HUDUnitBar : HUDUnit
{
    private readonly HUDImageBar hudBarHp = new();
    private bool _running;

    protected HUDUnitBar(eHUDUnitType type, eHUDElementType element, Sprite? sprite) : base(type, element)
    {
        // Without a sprite in the scheme, the image is left as it is.
        if (sprite != null && hudUnitSaved?.image0 is { } image) image.Sprite = sprite;
        SetVisible(true);
    }

    /// <summary>
    /// The left edge at half height: 120 wide, 10 high and an offset y of 30 give (-60, 35, 0).
    /// </summary>
    public override Vector3 LocalLeftPos => new(-(Place.OrNull()?.Rect.Width ?? 0) / 2, RowHeight / 2 + UnitOffset.y, 0);

    public override void SetFloat(float value)
    {
        // A value outside 0 to 1, NaN included, is ignored and the bar keeps what it had.
        if (value is >= 0 and <= 1) hudBarHp.SetFloat(value);
    }

    public sealed override void SetVisible(bool visible)
    {
        base.SetVisible(visible);
        // Only a change gets through, so showing a visible bar again doesn't set it up anew.
        if (visible == _running) return;
        _running = visible;
        if (visible) hudBarHp.Init(hudUnitSaved?.image0, hudUnitSaved?.image1);
        else hudBarHp.Reset();
    }
}
