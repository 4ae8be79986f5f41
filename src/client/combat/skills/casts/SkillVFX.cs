namespace Mirad;

/// <summary>An effect started by a cast, with its index in the prototype's list.</summary>
public readonly record struct SkillVFX(int m_index, uint m_vfxID);
