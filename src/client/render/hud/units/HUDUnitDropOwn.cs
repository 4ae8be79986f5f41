using Mirad;

namespace HUD.NHUD;

/// <summary>Marks the player who will get a boss's drops.</summary>
public sealed class HUDUnitDropOwn(HUDObject owner) : HUDUnit(owner, eHUDUnitType.DropOwn, eHUDElementType.DropOwn)
{
    public override bool SetSprite(Sprite? sprite, eHUDElementType element)
    {
        if (hudUnitSaved?.image0 is not { } hudDropOwn || !Takes(sprite, element)) return false;
        ShowAtOwnSize(hudDropOwn, sprite);
        Measure();
        return true;
    }
}
