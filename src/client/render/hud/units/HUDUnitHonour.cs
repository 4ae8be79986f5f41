/*
 * Shows a rank's sprite with its name and tells the next unit on the left where to go. The setter
 * fills in both, and RefreshSelf then derives the width from the text.
 */
using Mirad;

namespace HUD.NHUD;

/// <summary>The badge of a rank, to the left of a name.</summary>
public sealed class HUDUnitHonour : HUDUnit
{
    private const float TextMargin = 10;

    private readonly Image? honourSprite;
    private readonly Text? text;

    public HUDUnitHonour(HUDObject owner) : base(owner, eHUDUnitType.Honour, eHUDElementType.Honour, eHUDUnitLocationType.OnLeftOfLast)
    {
        honourSprite = hudUnitSaved?.image0;
        text = unitSelf.OrNull()?.GetInChildren<Text>(true);
    }

    public override bool SetSpriteWithMaterialParam(Sprite? sprite, int effectType, eHUDElementType element, string name, string outlineColor)
    {
        if (honourSprite == null || !Takes(sprite, element)) return false;
        ShowAtOwnSize(honourSprite, sprite);
        // Unlike in HUDUnitAchiTitle, the returned height is unused and effectType has no
        // influence.
        LuaCallCS.SetTitleTextName(honourSprite, name, outlineColor);
        return true;
    }

    public override void RefreshSelf()
    {
        Measure();
        if (text != null) unitWidth = text.RectTransform.Rect.Width + TextMargin;
        // Counts from the unit's own offset instead of the centre: with a text width of 80 and an
        // offset of -100, the next unit is at -190, at the same height.
        unitLocationLeft = unitOffset - new Vector3(unitWidth, 0, 0);
    }
}
