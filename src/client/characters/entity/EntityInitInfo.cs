namespace ZuzOzidi;

/// <summary>What an entity is made from.</summary>
public abstract class EntityInitInfo
{
    /// <summary>The object code that the entity takes.</summary>
    public ulong m_id;
    public float m_x, m_z;
    public int m_quality;
    /// <summary>The entity's row in the table of its kind.</summary>
    public int m_dataId;

    /// <summary>The model to load; "" or null for none.</summary>
    public abstract string? GetResourcePath();
}
