namespace Mirad;

/// <summary>The rules that hold in every fight.</summary>
public sealed class GameBattleManager : Singleton<GameBattleManager>
{
    /// <summary>A vortex: its centre, the speed of its pull, and how close it pulls.</summary>
    public sealed record SuctionData(Vector2 SuctionPos, float Speed, float Radius);

    private readonly List<CampRelationData> m_cachedCampRelationDatas = [];

    /// <summary>The vortex that pulls everybody in; null when there is none.</summary>
    public SuctionData? Suction { get; set; }

    /// <summary>Finds the row of two camps. Rows are cached, since the table's key is a string that would otherwise be built each time.</summary>
    internal CampRelationData? FindCamps(uint self, uint tar)
    {
        foreach (var known in m_cachedCampRelationDatas)
            if (known.ID == self && known.DestCamp == tar) return known;
        var row = CampRelationData.Get($"{self}_{tar}");
        if (row != null && !m_cachedCampRelationDatas.Contains(row)) m_cachedCampRelationDatas.Add(row);
        return row;
    }
}
