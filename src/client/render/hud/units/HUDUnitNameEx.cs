namespace HUD.NHUD;

/// <summary>The name of dropped money.</summary>
public sealed class HUDUnitNameEx(HUDObject owner) : HUDUnitText(owner, eHUDUnitType.NameEx, eHUDElementType.Name);
