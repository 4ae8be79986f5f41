namespace Mirad;

/// <summary>A skill that may follow the last hit by itself.</summary>
public sealed class PursuitSkill
{
    public uint m_skillID;
    public bool m_canTrigger;
}
