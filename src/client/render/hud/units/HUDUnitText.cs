using Mirad;

namespace HUD.NHUD;

/// <summary>A line of text.</summary>
public abstract class HUDUnitText(HUDObject owner, eHUDUnitType type, eHUDElementType element) : HUDUnit(owner, type, element)
{
    private float? _textWidth, _overhang;

    /// <summary>Cached for each text, because machines set their names every frame.</summary>
    protected float TextWidth => _textWidth ??= hudText != null ? hudText.PreferredWidth : 0;

    public override float Height => base.Height + Overhang;

    /// <summary>How much higher a text of several lines is than its box. It sticks out equally far above and below.</summary>
    private float Overhang => _overhang ??= hudText != null && hudText.Value.Contains('\n')
        ? Math.Max(hudText.PreferredHeight - hudText.RectTransform.Rect.Height, 0)
        : 0;

    protected Text? hudText => hudUnitSaved?.text;

    public override bool SetString(string text, eHUDElementType element)
    {
        if (hudText == null || !HasElement(element)) return false;
        if (hudText.Value != text) (hudText.Value, _textWidth, _overhang) = (text, null, null);
        return true;
    }

    public override bool SetString(string text, Color color, eHUDElementType element)
    {
        if (!SetString(text, element)) return false;
        hudText!.Color = color;
        return true;
    }

    public override void SetOffset(Vector3 offset) => base.SetOffset(offset + new Vector3(0, Overhang / 2, 0));

    public override void RefrashOwerRes()
    {
        if (hudText != null && HasElement(eHUDElementType.Name) && hudObject.HUDElementRes.TryGetValue(eHUDElementType.Name, out var look))
            hudText.Color = look.color;
    }
}
