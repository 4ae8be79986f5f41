namespace Mirad;

/// <summary>The statistics of one participant in a fight.</summary>
public sealed class DamageSaveInfo
{
    public ulong m_code;
    public string m_name = "";
    public bool m_isSelf;
    /// <summary>A monster on the player's side.</summary>
    public bool m_isFriend;
    public uint Hurt, HurtBoss, Bruise, Treat, HurtPlayer;
    /// <summary>The heaviest single blow.</summary>
    public uint MaxHurt;
    public int KillNum;
}
