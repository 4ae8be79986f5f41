namespace Mirad;

/// <summary>A group of slots in which a skill is searched.</summary>
public enum SkillIndexType { All = 0, Self = 1, Transform = 2, Pet = 3, Relic = 4 }
