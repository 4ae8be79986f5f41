/*
 * Draws a name with a colour gradient and scale, and restores the initial look for plain text or
 * on repayment.
 */
using Mirad;

namespace HUD.NHUD;

/// <summary>The name of a thing, from one colour to another.</summary>
public sealed class HUDUnitSpecName : HUDUnitText
{
    /// <summary>
    /// The gradient's colours as found on construction, white without one; SetColours(top, bottom,
    /// 1) brings them back.
    /// </summary>
    private readonly Color32 top = Color.White, bottom = Color.White;

    public HUDUnitSpecName() : base(eHUDUnitType.SpecName, eHUDElementType.Name)
    {
        if (hudUnitSaved?.gradientShadow is { } gradient) (top, bottom) = (gradient.topColor, gradient.bottomColor);
    }

    public override void SetString(string text, Color color)
    {
        // Undoes colours and scale left by an earlier SetStringWithGradientColorAndScale.
        SetColours(top, bottom, 1);
        base.SetString(text, color);
    }

    public override void SetStringWithGradientColorAndScale(string text, Color32 top, Color32 bottom, float scale)
    {
        // These are the parameters, which hide the fields, so the initial colours stay untouched.
        SetColours(top, bottom, scale);
        base.SetString(text, Color.White);
    }

    protected override void OnRepay() => SetColours(top, bottom, 1);

    private void SetColours(Color32 top, Color32 bottom, float scale)
    {
        if (Place.OrNull() is { } place) place.LocalScale = new Vector3(scale, scale, scale);
        if (hudUnitSaved?.gradientShadow is not { } gradient) return;
        (gradient.topColor, gradient.bottomColor) = (top, bottom);
        Label.OrNull()?.MarkVerticesDirty();
    }
}
