namespace Mirad;

/// <summary>Each type limits how many of its sounds play at once, so that a large fight doesn't turn into noise.</summary>
public enum ESoundLimitType { None = 0, SkillNormal = 1, Hit = 2, Count = 3 }
