namespace HUD.NHUD;

/// <summary>Where a unit is placed: in its own row, freely, or to the left of the previous one.</summary>
public enum eHUDUnitLocationType { Strict = 0, Free = 1, OnLeftOfLast = 2, OnRightOfLast = 3 }
