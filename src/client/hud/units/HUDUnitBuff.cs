using Mirad;

namespace HUD.NHUD;

/// <summary>Keeps the size of its template: the pictures of buffs are larger.</summary>
public sealed class HUDUnitBuff() : HUDUnitIcon(eHUDUnitType.Buff, eHUDElementType.Buff)
{
    public override void SetSprite(Sprite sprite)
    {
        if (Picture.OrNull() is { } image) image.Sprite = sprite;
    }
}
