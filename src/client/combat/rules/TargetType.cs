namespace Mirad;

/// <summary>The kind of characters that a skill can target.</summary>
public enum TargetType { All = 0, Player = 1, Monster = 2 }
