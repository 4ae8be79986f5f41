namespace Mirad;

/// <summary>A push: its distance, and its duration in seconds.</summary>
public sealed record HitOffset(float m_offset, float m_time);
