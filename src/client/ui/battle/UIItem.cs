namespace Mirad;

/// <summary>The content of a reward cell.</summary>
public sealed class UIItem
{
    /// <summary>The item for a currency has this id plus the currency's type.</summary>
    public const int Currencies = 1000;

    public int m_id, m_count;

    /// <summary>The id of a particular item instance; 0 if there is none.</summary>
    public ulong m_dbID;
}
