namespace VeRazov;

/// <summary>A position to which the character can jump back for a while.</summary>
public sealed record RecalData(Vector3 m_pos, DateTime m_time)
{
    public uint m_vfx;
}
