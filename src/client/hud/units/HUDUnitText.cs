using Mirad;

namespace HUD.NHUD;

/// <summary>A line of text.</summary>
public abstract class HUDUnitText(eHUDUnitType type, eHUDElementType element) : HUDUnit(type, element)
{
    /// <summary>Between a name and what stands on its left.</summary>
    private const float Gap = 6;

    private float _width;

    public override Vector3 LocalLeftPos => new(-Gap - _width / 2, RowHeight / 2 + UnitOffset.y, 0);

    protected Text? Label => hudUnitSaved?.text;

    public override void SetString(string text, Color color)
    {
        if (Label.OrNull() is not { } label) return;
        label.Color = color;
        // Machines tell their names in every frame.
        if (label.Value == text && _width > 0) return;
        label.Value = text;
        _width = label.PreferredWidth;
    }
}
