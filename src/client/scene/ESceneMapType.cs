namespace Mirad;

/// <summary>What sort of place a map is: the column Type of its settings.</summary>
public enum ESceneMapType { MainCity = 0, GamePlay = 1, Home = 2, WildBoss = 3 }
