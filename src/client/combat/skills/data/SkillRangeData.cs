namespace Mirad;

/// <summary>An area. The angle is a sector's in degrees, or a rectangle's width; the offset is the distance in front of the caster.</summary>
public sealed record SkillRangeData(TargetSearchType m_targetSearch, float m_offset, float m_range, float m_angle);

public enum TargetSearchType { SelfCircle = 1, SelfSector = 2, SelfRectangle = 3, TargetCircle = 4 }
