using Mirad;

namespace HUD.NHUD;

/// <summary>The title that a player has won, with its name on it.</summary>
public sealed class HUDUnitAchiTitle() : HUDUnitIcon(eHUDUnitType.AchiTitle, eHUDElementType.AchiTitle, eHUDUnitLocationType.Strict)
{
    private int effectType;

    public override void SetSpriteWithMaterialParam(Sprite sprite, int effectType, string name, string outlineColor)
    {
        SetSprite(sprite);
        if (Picture.OrNull() is not { } image) return;
        // A badge without a name would keep that of the last one.
        if (hudUnitSaved?.text is { } text) text.Value = "";
        LuaCallCS.SetTitleTextName(image, name, outlineColor);
        OnRepay();
        this.effectType = effectType;
        if (effectType > 0) image.Material = MaterialManager.Instance.GetUISpriteEffect(image, effectType);
    }

    protected override void OnRepay()
    {
        if (effectType <= 0 || Picture.OrNull() is not { } image) return;
        MaterialManager.Instance.FreeUISpriteEffect(image);
        image.Material = null;
        effectType = 0;
    }
}
