/*
 * Shows a name with a two-colour gradient and a scale. The constructor reads the template's
 * colours once, before SetLook can overwrite them, and a plain text or OnRepay brings them back.
 */
using Mirad;

namespace HUD.NHUD;

/// <summary>An item's name with a colour gradient.</summary>
public sealed class HUDUnitSpecName : HUDUnitText
{
    private readonly TextGradientShadow? gradientShadow;
    private readonly Color32 top = Color.White, bottom = Color.White;

    public HUDUnitSpecName(HUDObject owner) : base(owner, eHUDUnitType.SpecName, eHUDElementType.Name)
    {
        gradientShadow = hudUnitSaved?.gradientShadow;
        if (gradientShadow != null) (top, bottom) = (gradientShadow.topColor, gradientShadow.bottomColor);
    }

    public override bool SetString(string text, eHUDElementType element) => SetStringWithGradientColorAndScale(text, top, bottom, element, 1);

    public override bool SetStringWithGradientColorAndScale(string text, Color32 top, Color32 bottom, eHUDElementType element, float scale)
    {
        // Calls the base version on purpose: this class's own SetString leads here, so calling
        // that one would never end. The parameters hide the fields of the same name, so SetLook
        // gets the caller's colours.
        if (!base.SetString(text, element)) return false;
        SetLook(top, bottom, scale);
        return true;
    }

    public override void RefreshSelf() => ReachLeft(TextWidth / 2);

    protected override void OnRepay() => SetLook(top, bottom, 1);

    private void SetLook(Color32 top, Color32 bottom, float scale)
    {
        SetScale(scale);
        if (gradientShadow != null) (gradientShadow.topColor, gradientShadow.bottomColor) = (top, bottom);
    }
}
