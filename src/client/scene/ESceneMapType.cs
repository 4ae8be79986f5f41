namespace Mirad;

/// <summary>The type of a map: the column Type of its settings.</summary>
public enum ESceneMapType { MainCity = 0, GamePlay = 1, Home = 2, WildBoss = 3 }
