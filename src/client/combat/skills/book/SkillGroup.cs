namespace VeRazov;

/// <summary>A combo: its skills in order, and the last one that was cast.</summary>
public sealed class SkillGroup(uint first)
{
    public uint m_lastSkill = first;
    public readonly List<uint> m_skillList = [first];
}
