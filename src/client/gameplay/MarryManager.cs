namespace Mirad;

/// <summary>Weddings and what belongs to them.</summary>
public partial class MarryManager : Singleton<MarryManager>
{
    public ulong ManCode { get; set; }
    public ulong WomanCode { get; set; }
    public string ManName { get; set; } = "";
    public string WomanName { get; set; } = "";
    /// <summary>How grand the wedding is, from 1.</summary>
    public int m_type;
    /// <summary>The player is one of the couple.</summary>
    public bool isSelfLovers => Unbuilt.Report<bool>();
    /// <summary>Refuses a trigger that only the couple may use, and says so.</summary>
    public bool isActiveTrigger(uint trigger) => Unbuilt.Report<bool>();
}
