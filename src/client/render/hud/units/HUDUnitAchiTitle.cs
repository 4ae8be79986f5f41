/*
 * Shows a title badge with a name on it and, on request, a special material.
 * SetSpriteWithMaterialParam fills everything in one pass: sprite, text, text position, then
 * material. The material belongs to the MaterialManager, so OnRepay frees it both before a new
 * title is set and when the unit is given back.
 */
using Mirad;

namespace HUD.NHUD;

/// <summary>An achievement title, with its name on a badge.</summary>
public sealed class HUDUnitAchiTitle : HUDUnit
{
    private const float TextMargin = 5;

    private readonly Image? hudAchiTitle;
    private readonly Text? achiText;
    /// <summary>
    /// The material the image had when it was borrowed, put back whenever an effect ends.
    /// </summary>
    private readonly Material? cachedMateiral;
    private Material? curMaterial;
    private int effectType;

    public HUDUnitAchiTitle(HUDObject owner) : base(owner, eHUDUnitType.AchiTitle, eHUDElementType.AchiTitle)
    {
        hudAchiTitle = hudUnitSaved?.image0;
        achiText = unitSelf.OrNull()?.GetInChildren<Text>(true);
        cachedMateiral = hudAchiTitle.OrNull()?.Material;
    }

    public override bool SetSpriteWithMaterialParam(Sprite? sprite, int effectType, eHUDElementType element, string name, string outlineColor)
    {
        if (hudAchiTitle == null || !Takes(sprite, element)) return false;
        ShowAtOwnSize(hudAchiTitle, sprite);
        // Without a name the badge would keep the previous one's text.
        if (achiText != null) achiText.Value = "";
        // SetTitleTextName runs first, as its result is the height by which PlaceText raises the
        // text.
        PlaceText(LuaCallCS.SetTitleTextName(hudAchiTitle, name, outlineColor));
        // Frees the previous title's effect. It must precede the next assignment, because it
        // resets effectType to 0.
        OnRepay();
        this.effectType = effectType;
        if (effectType > 0)
            hudAchiTitle.Material = curMaterial = MaterialManager.Instance.GetUISpriteEffect(hudAchiTitle, effectType);
        return true;
    }

    public override void RefreshSelf()
    {
        Measure();
        // The row has to fit the taller of badge and text.
        if (achiText != null) unitHeight = MathF.Max(unitHeight, achiText.RectTransform.Rect.Height);
        ReachLeft(unitWidth / 2);
    }

    protected override void OnRepay()
    {
        // Without an active effect this does nothing, so repeated calls free a material only once.
        if (effectType <= 0 || curMaterial == null || hudAchiTitle == null) return;
        MaterialManager.Instance.FreeUISpriteEffect(hudAchiTitle);
        (hudAchiTitle.Material, curMaterial, effectType) = (cachedMateiral, null, 0);
    }

    /// <summary>The text is aligned to the badge's lower edge, so it is moved up to the centre.</summary>
    private void PlaceText(float raise)
    {
        if (achiText == null) return;
        // Fetches the new sprite's height, since RefreshSelf may have left the text's height in
        // the field. With a badge of 60 and a preferred height of 35, the text gets 40 and is
        // moved up by raise + 10. A text taller than the badge gets raise alone.
        Measure();
        var height = achiText.PreferredHeight + TextMargin;
        var place = achiText.RectTransform;
        place.SizeDelta = new Vector2(place.SizeDelta.x, height);
        place.AnchoredPosition = new Vector2(0, raise + MathF.Max(unitHeight - height, 0) / 2);
    }
}
