namespace Mirad;

/// <summary>A push: how far, and in how many seconds.</summary>
public sealed record HitOffset(float m_offset, float m_time);
