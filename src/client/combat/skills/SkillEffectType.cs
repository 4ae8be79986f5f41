namespace Mirad;

/// <summary>How a skill finds those whom it hits: by an area, with something thrown, or by the boxes of its effects.</summary>
public enum SkillEffectType { Melee = 1, Missile = 2, Collide = 3 }
