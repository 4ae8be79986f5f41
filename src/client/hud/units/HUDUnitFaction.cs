namespace HUD.NHUD;

/// <summary>The guild of a player, or whom it is married to.</summary>
public sealed class HUDUnitFaction(HUDObject owner) : HUDUnitText(owner, eHUDUnitType.Faction, eHUDElementType.Faction);
