namespace Mirad;

/// <summary>What one character is to another.</summary>
public enum Force { Self = 0, Friend = 1, Enemy = 2, Neutrality = 3, Team = 4, Count = 5 }
