using Mirad;

namespace HUD.NHUD;

/// <summary>Whose side a player is on: beside its bar, or above it where there are no names.</summary>
public sealed class HUDUnitCampMarked() : HUDUnitIcon(eHUDUnitType.CampMarked, eHUDElementType.CampMarked, eHUDUnitLocationType.Strict)
{
    public override void SetLocationType(eHUDUnitLocationType type)
    {
        base.SetLocationType(type);
        if (Place.OrNull() is { } place) place.Pivot = type == eHUDUnitLocationType.OnLeftOfLast ? new Vector2(1, 0.5f) : new Vector2(0.5f, 0);
    }
}
