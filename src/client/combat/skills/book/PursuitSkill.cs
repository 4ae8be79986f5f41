namespace Mirad;

/// <summary>A skill that may automatically follow the last hit.</summary>
public sealed class PursuitSkill
{
    public uint m_skillID;
    public bool m_canTrigger;
}
