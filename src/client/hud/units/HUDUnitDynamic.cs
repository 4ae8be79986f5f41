using Mirad;

namespace HUD.NHUD;

/// <summary>What a player is busy with.</summary>
public sealed class HUDUnitDynamic() : HUDUnitText(eHUDUnitType.Dynamic, eHUDElementType.Dynamic)
{
    public override void SetDynamicType(DynamicHUDType type, string text, Color color)
    {
        SetString(TextManager.Instance.GetStringByName("Pressword1") + text, color);
        if (hudUnitSaved?.image0 is not { } image) return;
        image.Sprite = HUDHelper.GetDynamicHUDSprite(type);
        image.Material = HUDHelper.GetDynamicHUDSpriteMaterial(type);
    }
}
