/*
 * Shows a flag image together with a text. SetSprite fills the one and SetString the other, and
 * each returns false on its own if its component or the element is missing.
 */
using Mirad;

namespace HUD.NHUD;

/// <summary>The flag of a player's country, to the left of its name. It keeps the template's size.</summary>
public sealed class HUDUnitVIP(HUDObject owner) : HUDUnit(owner, eHUDUnitType.Vip, eHUDElementType.VIP, eHUDUnitLocationType.OnLeftOfLast)
{
    private const float Margin = 2;

    private Text? hudVip => hudUnitSaved?.text;
    private Image? hudVipBG => hudUnitSaved?.image0;

    public override bool SetSprite(Sprite? sprite, eHUDElementType element)
    {
        if (hudVipBG == null || !HasElement(element)) return false;
        hudVipBG.Sprite = sprite;
        return true;
    }

    public override bool SetString(string text, Color color, eHUDElementType element)
    {
        if (hudVip == null || !HasElement(element)) return false;
        (hudVip.Value, hudVip.Color) = (text, color);
        // PreferredWidth has to be read after the new text is set. A text 30 wide at size 12 gets
        // a box of 30 by 14.
        hudVip.RectTransform.SizeDelta = new Vector2(hudVip.PreferredWidth, hudVip.Size + Margin);
        return true;
    }

    public override void RefreshSelf()
    {
        Measure();
        unitWidth += Margin;
        ReachLeft(hudVip != null ? hudVip.PreferredWidth : 0);
    }
}
