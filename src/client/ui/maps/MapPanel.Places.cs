namespace Mirad;

// Static marks: the areas of a manor, the stations of a convoy, the areas of a fight.
public partial class MapPanel
{
    private const int FightAreas = 3;

    // By owner of the area: nobody, and the two camps.
    private static readonly string[] m_fightImage = ["KF_Hui00", "KF_Lan00", "KF_Huang00"];

    private readonly List<MapImageNode> m_otherList = [];
    private readonly Dictionary<int, MapImageNode> m_fightAreaList = [];
    private uint m_curManor;

    protected ManorWarData? Manor => ManorWarData.Get((int)m_curManor);

    public virtual void SetCurManor(uint curManor) => m_curManor = curManor;

    /// <param name="id">From 1.</param>
    public void FillFightArea(int id, Vector2 pos, int owner)
    {
        if (id is < 1 or > FightAreas || m_fightImage.ElementAtOrDefault(owner) is not { } colour) return;
        if (!m_fightAreaList.TryGetValue(id, out var mark))
            m_fightAreaList[id] = mark = GetNewImage(MapObjectType.FightArea, pos);
        mark.Show(Atlas + colour + id);
    }

    /// <summary>Adds a mark that remains until the map is filled again.</summary>
    protected MapImageNode AddPlace(MapObjectType type, Vector2 ground, string caption = "")
    {
        m_otherList.Add(GetNewImage(type, ground, caption));
        return m_otherList[^1];
    }

    /// <summary>The entries of a text of the form {12,"name",3}|{13,"other",4}, each split into its fields.</summary>
    protected static IEnumerable<string[]> Entries(string? text) =>
        (text ?? "").Split(['|', '{', '}'], StringSplitOptions.RemoveEmptyEntries).Select(static entry => entry.Split(','));

    private static string GetTriggerName(uint id, ManorWarData manor) =>
        Entries(manor.TriggerName).FirstOrDefault(fields => fields is [not "" and var key, _, _] && Number(key) == id)?[1].Split('"') is [_,
            var name, ..]
            ? name : "";

    /// <summary>Adds the static marks that are known now.</summary>
    public virtual void FillPlaces()
    {
        m_otherList.ForEach(FreeImage);
        m_otherList.Clear();
        if (Manor is { } manor) FillTrigger(manor);
        if (Scene.currentMapAI == EMapAI.WildMap) FillMissionNpc();
    }

    private void FillTrigger(ManorWarData manor)
    {
        foreach (var ground in manor.FightGround ?? [])
        {
            if (ground is [var id, _, _]) AddTriggerImage((uint)id, manor);
        }
        foreach (var ground in manor.DefendGround ?? [])
        {
            if (ground is [var id, _, _]) AddTriggerImage((uint)id, manor);
        }
    }

    private void AddTriggerImage(uint id, ManorWarData manor)
    {
        if (Scene.FindSceneObject(id) is { } trigger)
            AddPlace(MapObjectType.FightGround, trigger.Transform.Position.ToVector2(), GetTriggerName(id, manor));
    }

    private void FillMissionNpc()
    {
        foreach (var npc in ConvoyManager.Instance.convoyNpcInfos)
            AddPlace(MapObjectType.MissionNpc, new(npc.posX, npc.posZ)).Show(npc.receiveNpc ? "Atlas49/49_ic_YunBiao01" : "Atlas49/49_ic_YunBiao02");
        if (Local?.LocalConvoyCar is { } car) Mark(car, MapObjectType.MissionNpc)?.Show("Atlas49/49_ic_BiaoChe");
    }
}
