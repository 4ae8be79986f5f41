/*
 * Pairs a frame number with a position, compared by value.
 */
namespace Mirad;

public readonly record struct SkillKeyFrame(int m_frame, float m_pos);
