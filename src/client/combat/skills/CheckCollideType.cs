namespace Mirad;

/// <summary>Whether a cast that carries its caster along stops before others.</summary>
public enum CheckCollideType { None = 0, Normal = 1, CheckEndPoint = 2 }
