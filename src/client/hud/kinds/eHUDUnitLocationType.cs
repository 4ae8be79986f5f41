namespace HUD.NHUD;

/// <summary>Where a unit stands: in a row of its own, anywhere, or on the left of the one before it.</summary>
public enum eHUDUnitLocationType { Strict = 0, Free = 1, OnLeftOfLast = 2, OnRightOfLast = 3 }
