namespace HUD.NHUD;

public sealed class HUDUnitFaction() : HUDUnitText(eHUDUnitType.Faction, eHUDElementType.Faction);
