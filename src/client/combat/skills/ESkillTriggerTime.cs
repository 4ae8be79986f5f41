namespace Mirad;

/// <summary>The moment of a cast at which it sets off something else.</summary>
public enum ESkillTriggerTime { Now = 0, AnimFrame = 1, SkillEnd = 2, Hit = 3, FirstHit = 4, LastHit = 5 }
