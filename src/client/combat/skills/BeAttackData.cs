namespace Mirad;

/// <summary>How targets take a hit, and whether it moves them.</summary>
public sealed record BeAttackData(BeAttackType m_beAttackType, bool m_isOffset);
