namespace Mirad;

/// <summary>An effect that a cast has started, by its place in the prototype's list.</summary>
public readonly record struct SkillVFX(int m_index, uint m_vfxID);
