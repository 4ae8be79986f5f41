namespace HUD.NHUD;

/// <summary>The activity shown in a player's status line.</summary>
public enum DynamicHUDType { Undefine = 0, AutoDungeon = 1 }
