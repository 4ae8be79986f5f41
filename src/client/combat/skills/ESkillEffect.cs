namespace Mirad;

/// <summary>What a skill does to those whom it strikes.</summary>
public enum ESkillEffect { None = 0, Attack = 1, Cure = 2 }
