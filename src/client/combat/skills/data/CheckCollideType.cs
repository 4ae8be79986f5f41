namespace Mirad;

/// <summary>Whether a cast that moves its caster stops in front of other characters.</summary>
public enum CheckCollideType { None = 0, Normal = 1, CheckEndPoint = 2 }
