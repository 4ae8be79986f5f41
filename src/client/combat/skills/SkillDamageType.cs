namespace Mirad;

/// <summary>When hits come: at events of the timeline, or at intervals.</summary>
public enum SkillDamageType { HitEvent = 0, Space = 1 }
