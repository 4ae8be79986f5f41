/*
 * Shows a level as a number or as coloured text over an icon that is taken from the scheme once,
 * on construction. Both setters write to the same text, so the last call wins.
 */
using Mirad;

namespace HUD.NHUD;

/// <summary>A level with its picture.</summary>
public sealed class HUDUnitLevel : HUDUnit
{
    private readonly Text? level;

    public HUDUnitLevel(HUDObject owner) : base(owner, eHUDUnitType.Level, eHUDElementType.Level, eHUDUnitLocationType.OnLeftOfLast)
    {
        level = hudUnitSaved?.text;
        if (SchemeSprite() is { } icon && hudUnitSaved?.image0 is { } image) image.Sprite = icon;
    }

    public override bool SetInt(int value, eHUDElementType element)
    {
        if (level == null || !HasElement(element)) return false;
        // A level of 0 or less is accepted but leaves the text blank. The colour stays as the last
        // SetString left it.
        level.Value = value > 0 ? value.ToString() : "";
        return true;
    }

    public override bool SetString(string text, Color color, eHUDElementType element)
    {
        if (level == null || !HasElement(element)) return false;
        (level.Value, level.Color) = (text, color);
        return true;
    }
}
