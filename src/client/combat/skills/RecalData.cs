namespace VeRazov;

/// <summary>A place that the character can jump back to, for a while.</summary>
public sealed record RecalData(Vector3 m_pos, DateTime m_time)
{
    public uint m_vfx;
}
