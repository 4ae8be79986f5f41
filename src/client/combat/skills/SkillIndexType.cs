namespace Mirad;

/// <summary>A family of places that a skill is looked for in.</summary>
public enum SkillIndexType { All = 0, Self = 1, Transform = 2, Pet = 3, Relic = 4 }
