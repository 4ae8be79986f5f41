namespace Mirad;

/// <summary>What a skill does to its targets.</summary>
public enum ESkillEffect { None = 0, Attack = 1, Cure = 2 }
