namespace Mirad;

/// <summary>The targets' reaction to a hit, and whether it moves them.</summary>
public sealed record BeAttackData(BeAttackType m_beAttackType, bool m_isOffset);
