namespace VeRazov;

/// <summary>The rage of a boss.</summary>
public sealed class BossRage(Monster owner)
{
    public Monster Owner { get; } = owner;
    public bool m_isRage { get; private set; }
    /// <summary>How often the rage has started since it last ended.</summary>
    public int m_count { get; private set; }

    public void StartRage() => (m_isRage, m_count) = (true, m_count + 1);
    public void EndRage() => (m_isRage, m_count) = (false, 0);
}
