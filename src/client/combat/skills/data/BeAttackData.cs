namespace Mirad;

/// <summary>The targets' reaction to a hit, and whether it moves them.</summary>
public sealed record BeAttackData(BeAttackType m_beAttackType, bool m_isOffset);

public enum BeAttackType { Normal = 0, Dizzy = 1, Float = 2, LieDown = 3 }
