/*
 * Shows the lines of text in a display. HUDUnitText writes text and colour and keeps the measured
 * width, so that an icon can stand on its left; the subclasses choose the element or add colours,
 * size and a picture. The name units all take the element Name, and HUDObject gives a value only
 * to the first unit that takes it.
 */
using Common;
using Mirad;

namespace HUD.NHUD;

/// <summary>A line of text.</summary>
public abstract class HUDUnitText(eHUDUnitType type, eHUDElementType element) : HUDUnit(type, element)
{
    /// <summary>Between a name and what stands on its left.</summary>
    private const float Gap = 6;

    private float _width;

    /// <summary>
    /// The text is taken as centred: with a width of 80 its left side lies at -40 and the neighbour
    /// at -46.
    /// </summary>
    public override Vector3 LocalLeftPos => new(-Gap - _width / 2, RowHeight / 2 + UnitOffset.y, 0);

    protected Text? Label => hudUnitSaved?.text;

    public override void SetString(string text, Color color)
    {
        if (Label.OrNull() is not { } label) return;
        label.Value = text;
        label.Color = color;
        // Measured after the text is set, as PreferredWidth goes by the present text.
        _width = label.PreferredWidth;
    }
}

public sealed class HUDUnitName() : HUDUnitText(eHUDUnitType.Name, eHUDElementType.Name);

public sealed class HUDUnitNameEx() : HUDUnitText(eHUDUnitType.NameEx, eHUDElementType.Name);

public sealed class HUDUnitTitle() : HUDUnitText(eHUDUnitType.Title, eHUDElementType.Title);

public sealed class HUDUnitFaction() : HUDUnitText(eHUDUnitType.Faction, eHUDElementType.Faction);

/// <summary>The name of a thing, from one colour to another.</summary>
public sealed class HUDUnitSpecName : HUDUnitText
{
    private readonly Color32 top = Color.White, bottom = Color.White;

    public HUDUnitSpecName() : base(eHUDUnitType.SpecName, eHUDElementType.Name)
    {
        if (hudUnitSaved?.gradientShadow is { } gradient) (top, bottom) = (gradient.topColor, gradient.bottomColor);
    }

    public override void SetString(string text, Color color)
    {
        SetColours(top, bottom, 1);
        base.SetString(text, color);
    }

    public override void SetStringWithGradientColorAndScale(string text, Color32 top, Color32 bottom, float scale)
    {
        SetColours(top, bottom, scale);
        // The base method, because the override in this class would set the colours and the size
        // back.
        base.SetString(text, Color.White);
    }

    protected override void OnRepay() => SetColours(top, bottom, 1);

    private void SetColours(Color32 top, Color32 bottom, float scale)
    {
        if (Place.OrNull() is { } place) place.LocalScale = new Vector3(scale, scale, scale);
        if (hudUnitSaved?.gradientShadow is not { } gradient) return;
        (gradient.topColor, gradient.bottomColor) = (top, bottom);
        // The colours go into the vertices, which have to be built anew even if the text stays the
        // same.
        Label.OrNull()?.MarkVerticesDirty();
    }
}

/// <summary>What a player is busy with.</summary>
public sealed class HUDUnitDynamic() : HUDUnitText(eHUDUnitType.Dynamic, eHUDElementType.Dynamic)
{
    public override void SetDynamicType(DynamicHUDType type, string text, Color color)
    {
        SetString(TextManager.Instance.GetStringByName("Pressword1") + text, color);
        if (hudUnitSaved?.image0 is not { } image) return;
        // Null for other types than AutoDungeon, which takes away an earlier picture.
        image.Sprite = HUDHelper.GetDynamicHUDSprite(type);
        image.Material = HUDHelper.GetDynamicHUDSpriteMaterial(type);
    }
}
