using VeRazov;

namespace ZuzOzidi;

/// <summary>A part of a character with its own data, such as its properties or its skills.</summary>
public class EntityComponent
{
    private ulong m_id;
    protected Character? m_owner;

    /// <summary>The owner's code, which can only be set once.</summary>
    public ulong id
    {
        get => m_id;
        set
        {
            if (m_id == 0) m_id = value;
        }
    }

    public Character? Owner => m_owner;

    public virtual void SetOwner(Character owner) => m_owner = owner;
}
