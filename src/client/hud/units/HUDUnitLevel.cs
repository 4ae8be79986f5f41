/*
 * Shows a level as text beside an icon that is set once, on construction.
 */
using Mirad;

namespace HUD.NHUD;

/// <summary>A level with its picture.</summary>
public sealed class HUDUnitLevel : HUDUnitIcon
{
    public HUDUnitLevel(Sprite? icon) : base(eHUDUnitType.Level, eHUDElementType.Level)
    {
        if (icon != null && Picture.OrNull() is { } image) image.Sprite = icon;
    }

    public override void SetInt(int value)
    {
        // Zero and negative levels blank the text.
        if (hudUnitSaved?.text is { } text) text.Value = value > 0 ? value.ToString() : "";
    }
}
