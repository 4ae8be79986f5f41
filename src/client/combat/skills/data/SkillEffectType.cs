namespace Mirad;

/// <summary>How a skill finds its targets: in an area, with missiles, or through the hit boxes of its effects.</summary>
public enum SkillEffectType { Melee = 1, Missile = 2, Collide = 3 }
