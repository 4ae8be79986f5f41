namespace Mirad;

/// <summary>The table in which the data id of an actor is looked up.</summary>
public enum ModelDataType { GodBase = 0, HeroStars = 1, Monster = 2, MountStar = 3, Npc = 4, EquipSuit = 5, WingBase = 6 }
