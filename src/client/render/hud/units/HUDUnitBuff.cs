using Mirad;

namespace HUD.NHUD;

/// <summary>Keeps the template's size, because the icons of buffs are larger.</summary>
public sealed class HUDUnitBuff(HUDObject owner) : HUDUnit(owner, eHUDUnitType.Buff, eHUDElementType.Buff, eHUDUnitLocationType.OnLeftOfLast)
{
    public override bool SetSprite(Sprite? sprite, eHUDElementType element)
    {
        if (hudUnitSaved?.image0 is not { } hudBuff || !Takes(sprite, element)) return false;
        hudBuff.Sprite = sprite;
        return true;
    }
}
