namespace Mirad;

/// <summary>Which kind of characters a skill looks for.</summary>
public enum TargetType { All = 0, Player = 1, Monster = 2 }
