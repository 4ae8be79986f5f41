namespace HUD.NHUD;

/// <summary>The small bar of monsters.</summary>
public sealed class HUDUnitHp(HUDObject owner) : HUDUnitBar(owner, eHUDUnitType.Bar, eHUDElementType.HP);
