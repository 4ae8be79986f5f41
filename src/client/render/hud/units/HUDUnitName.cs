/*
 * Shows a name whose scale goes back to 1 with each plain text, so a scaled text doesn't pass its
 * size on to the next.
 */
using Mirad;

namespace HUD.NHUD;

public sealed class HUDUnitName(HUDObject owner) : HUDUnitText(owner, eHUDUnitType.Name, eHUDElementType.Name)
{
    /// <summary>The distance between a name and the unit to its left.</summary>
    private const float Gap = 6;

    public override bool SetString(string text, eHUDElementType element)
    {
        SetScale(1);
        return base.SetString(text, element);
    }

    public override bool SetStringWithScale(string text, Color color, eHUDElementType element, float scale)
    {
        // The scale comes last because the coloured overload ends in SetString above, which puts
        // it back to 1.
        if (!SetString(text, color, element)) return false;
        SetScale(scale);
        return true;
    }

    public override void RefreshSelf() => ReachLeft(Gap + TextWidth / 2);
}
