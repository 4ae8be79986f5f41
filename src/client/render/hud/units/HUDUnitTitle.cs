/*
 * Shows a title; the base class handles its text and colour, and each refresh passes half the
 * text's width to ReachLeft.
 */
using Mirad;

namespace HUD.NHUD;

public sealed class HUDUnitTitle(HUDObject owner) : HUDUnitText(owner, eHUDUnitType.Title, eHUDElementType.Title)
{
    // Its outline is that of the template.
    public override bool SetString(string text, Color color, bool outline, eHUDElementType element) => SetString(text, color, element);

    public override void RefreshSelf() => ReachLeft(TextWidth / 2);
}
