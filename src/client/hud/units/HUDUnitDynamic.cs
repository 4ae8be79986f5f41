/*
 * Shows a line of text with a picture above it. Lift, the height of that line plus a gap, both
 * raises the piece and enlarges its row, so the two have to change together.
 */
using Mirad;

namespace HUD.NHUD;

/// <summary>What a player is busy with.</summary>
public sealed class HUDUnitDynamic() : HUDUnitText(eHUDUnitType.Dynamic, eHUDElementType.Dynamic)
{
    private const float IconSize = 60;

    /// <summary>The line of text stands below the picture.</summary>
    private float Lift => Label.OrNull() is { } label ? label.Size + 5 : 0;

    /// <summary>
    /// With a label of size 20, Lift is 25 and the row grows by as much.
    /// </summary>
    protected override float RowHeight => base.RowHeight + Lift;

    public override void SetLocation(Vector3 location) => base.SetLocation(location + new Vector3(0, Lift, 0));

    public override void SetDynamicType(DynamicHUDType type, string text, Color color)
    {
        SetString(TextManager.Instance.GetStringByName("Pressword1") + text, color);
        if (hudUnitSaved?.image0 is not { } image) return;
        // Set each time, so the picture has the same size whatever sprite follows.
        image.RectTransform.SizeDelta = new Vector2(IconSize, IconSize);
        image.Sprite = HUDHelper.GetDynamicHUDSprite(type);
        image.Material = HUDHelper.GetDynamicHUDSpriteMaterial(type);
    }
}
