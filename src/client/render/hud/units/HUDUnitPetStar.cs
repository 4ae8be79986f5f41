using Mirad;

namespace HUD.NHUD;

/// <summary>The stars of a pet, to the left of its own name.</summary>
public sealed class HUDUnitPetStar(HUDObject owner) : HUDUnit(owner, eHUDUnitType.PetStar, eHUDElementType.PetStar, eHUDUnitLocationType.OnLeftOfLast)
{
    public override bool SetSprite(Sprite? sprite, eHUDElementType element)
    {
        if (hudUnitSaved?.image0 is not { } starSprite || !Takes(sprite, element)) return false;
        ShowAtOwnSize(starSprite, sprite);
        return true;
    }

    public override void RefreshSelf()
    {
        Measure();
        unitLocationLeft = unitOffset - new Vector3(unitWidth, 0, 0);
    }
}
