namespace Mirad;

/// <summary>An area: its angle is the opening of a sector in degrees and the width of a rectangle, its offset the way ahead of the caster.</summary>
public sealed record SkillRangeData(TargetSearchType m_targetSearch, float m_offset, float m_range, float m_angle);
