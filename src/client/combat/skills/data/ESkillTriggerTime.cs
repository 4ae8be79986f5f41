namespace Mirad;

/// <summary>The time during a cast at which it triggers something else.</summary>
public enum ESkillTriggerTime { Now = 0, AnimFrame = 1, SkillEnd = 2, Hit = 3, FirstHit = 4, LastHit = 5 }
