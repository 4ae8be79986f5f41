namespace HUD.NHUD;

/// <summary>The player's guild, or the name of its spouse.</summary>
public sealed class HUDUnitFaction(HUDObject owner) : HUDUnitText(owner, eHUDUnitType.Faction, eHUDElementType.Faction);
