namespace HUD.NHUD;

/// <summary>What the line about a player's doings says.</summary>
public enum DynamicHUDType { Undefine = 0, AutoDungeon = 1 }
