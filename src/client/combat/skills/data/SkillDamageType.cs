namespace Mirad;

/// <summary>Whether hits are triggered by timeline events, or at intervals.</summary>
public enum SkillDamageType { HitEvent = 0, Space = 1 }
