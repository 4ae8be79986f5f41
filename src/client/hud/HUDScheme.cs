using Mirad;

namespace HUD.NHUD;

/// <summary>Of which units a display is stacked, from the head upwards, and what its bars look like.</summary>
public sealed record HUDScheme(eHUDUnitType[] hudUnits, Sprite? bar = null, Sprite? icon = null);
