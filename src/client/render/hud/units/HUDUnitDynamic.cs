/*
 * Shows an icon with a line of text below it. The text's size determines how far the icon is
 * raised, and both the offset and the row height include that distance.
 */
using Mirad;

namespace HUD.NHUD;

/// <summary>What a player is busy with.</summary>
public sealed class HUDUnitDynamic(HUDObject owner) : HUDUnitText(owner, eHUDUnitType.Dynamic, eHUDElementType.Dynamic)
{
    private const float IconSize = 60, Gap = 5;

    /// <summary>The text is below the image.</summary>
    private float Lift => hudText != null ? hudText.Size + Gap : 0;

    /// <summary>
    /// With a text size of 20 the unit is raised by 25. The lift is read at this moment, so a later
    /// change of size needs a new call.
    /// </summary>
    public override void SetOffset(Vector3 offset) => base.SetOffset(offset + new Vector3(0, Lift, 0));

    public override void RefreshSelf()
    {
        // Starts again from the measured height, so that repeated calls don't add the lift twice.
        Measure();
        unitHeight += Lift;
    }

    public override bool SetDynamicType(DynamicHUDType type, string text, Color color, eHUDElementType element)
    {
        // Comes first, so a refused element leaves the icon untouched.
        if (!SetString(TextManager.Instance.GetStringByName("Pressword1") + text, color, element)) return false;
        if (hudUnitSaved?.image0 is not { } hudImage) return true;
        hudImage.RectTransform.SizeDelta = new Vector2(IconSize, IconSize);
        hudImage.Sprite = HUDHelper.GetDynamicHUDSprite(type);
        hudImage.Material = HUDHelper.GetDynamicHUDSpriteMaterial(type);
        return true;
    }
}
