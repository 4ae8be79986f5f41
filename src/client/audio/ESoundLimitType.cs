namespace Mirad;

/// <summary>Sounds of one class are limited in number, so that a crowd's fight is no noise.</summary>
public enum ESoundLimitType { None = 0, SkillNormal = 1, Hit = 2, Count = 3 }
