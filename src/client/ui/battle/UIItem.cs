namespace Mirad;

/// <summary>What one cell of a reward shows.</summary>
public sealed class UIItem
{
    /// <summary>A currency is shown as the item of this number plus its type.</summary>
    public const int Currencies = 1000;

    public int m_id, m_count;

    /// <summary>Of one particular item; 0 when there is none.</summary>
    public ulong m_dbID;
}
