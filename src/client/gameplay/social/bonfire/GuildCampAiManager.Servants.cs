using VeRazov;

namespace Mirad;

// The three servants around the fire, and whom they serve next.
public sealed partial class GuildCampAiManager
{
    private const int MAXACTORCOUNT = 3, IdAfterServants = 1001, SeatsPerPass = 3;
    private const float FirstPass = 10, SecondsBetweenPasses = 8, ShareOfSpeed = 0.3f;
    private const string Models = "Shaokao_tudi_modle";

    // In front of the seated player, to the left and to the right.
    private static readonly Vector3 sendPos1 = new(-1, 0, 1), sendPos2 = new(1, 0, 1);

    private readonly List<GuildActor> m_entities = [];
    private readonly List<Vector3> AllBirthPosition = [];
    private readonly List<int> BirthPositionIndex = [];
    private int m_actorCount, elemeListIndex, startIndex;
    private float elemeTime = FirstPass;

    public int Shaokao_tudi_modle_Monster => LuaCallCS.GetGlobalSetupTextParam2ByIndexIJ(Models, 0, 0);
    public int Shaokao_tudi_modle_BBQ => LuaCallCS.GetGlobalSetupTextParam2ByIndexIJ(Models, 0, 1);
    public int Shaokao_tudi_modle_Plate => LuaCallCS.GetGlobalSetupTextParam2ByIndexIJ(Models, 0, 2);

    private void CallServants()
    {
        foreach (var row in LuaCallCS.GetGlobalSetupTextParam2("Shaokao_tudi_born") ?? [])
            if (row is [var point, ..] && AutoRobotManager.Instance.placeInfos.TryGetValue(point, out var place) && !AllBirthPosition.Contains(place))
                AllBirthPosition.Add(place);
        m_actorCount = AllBirthPosition.Count > 0 ? MAXACTORCOUNT : 0;
    }

    // The scene has already removed the servants themselves.
    private void DismissServants()
    {
        m_entities.Clear();
        AllBirthPosition.Clear();
        BirthPositionIndex.Clear();
        ClearPlates();
    }

    private void CreateActorEntity()
    {
        if (m_actorCount <= 0) return;
        ulong code = CharacterUtils.GenerateCode(IdAfterServants - m_actorCount--, ObjectType.Monster);
        if (MonsterBaseData.Get(Shaokao_tudi_modle_Monster) is not { } row) return;
        Scene.LoadGuildActor(new CharacterUtils.MonsterInitInfo
        {
            m_id = code, m_dataId = row.ID, m_hp = 1, m_maxHP = 1, m_speed = (uint)(row.SpeedRadius * ShareOfSpeed), m_camp = (uint)row.Camp,
        });
    }

    public void AddActor(GuildActor actor)
    {
        actor.SetBirthPositionIndex(GetBirthPostionIndex());
        m_entities.Add(actor);
    }

    /// <summary>Picks a random free position. When all are taken, all become free again.</summary>
    public int GetBirthPostionIndex()
    {
        if (BirthPositionIndex.Count == 0) BirthPositionIndex.AddRange(Enumerable.Range(0, AllBirthPosition.Count));
        if (BirthPositionIndex.Count == 0) return 0;
        int index = BirthPositionIndex[Dice.Range(0, BirthPositionIndex.Count)];
        BirthPositionIndex.Remove(index);
        return index;
    }

    public void BackBirthPosition(int index)
    {
        if (!BirthPositionIndex.Contains(index)) BirthPositionIndex.Add(index);
    }

    public Vector3 GetBirthPosition(int index)
    {
        if (index < AllBirthPosition.Count) return AllBirthPosition[index];
        Log.Error($"GetBirthPosition Error index:{index} count:{AllBirthPosition.Count}");
        return Vector3.Zero;
    }

    /// <summary>A servant's position at a seat: index 1 for the left side, otherwise the right. Null when nobody sits there.</summary>
    public Vector3? GetTudiStandPos(int sit, int index) =>
        m_sitInfo.TryGetValue(sit, out var seat) && (FindPlayer(seat.m_playerId1) ?? FindPlayer(seat.m_playerId2))?.transform is { } guest
            ? guest.TransformPoint(index == 1 ? sendPos1 : sendPos2)
            : null;

    /// <summary>Calls back the servant who is on the way to a seat.</summary>
    public void CancleBBQ(int sit) => m_entities.Find(actor => actor.ElemeSit == sit)?.CancleEleme();

    private void ElemeByTudi(float dt)
    {
        elemeTime -= dt;
        if (elemeTime > 0) return;
        elemeTime = SecondsBetweenPasses;
        if (m_sitInfo.Count == 0 || m_entities.Count == 0 || Scene.localPlayer is not { } player) return;
        startIndex %= m_sitInfo.Count;
        Serve(Math.Max(startIndex - 1, 0), Math.Min(startIndex + SeatsPerPass, m_sitInfo.Count), player);
        startIndex += SeatsPerPass;
    }

    // The last servant is reserved for the local player, who is therefore always served.
    private void Serve(int from, int to, Player player)
    {
        int served = 0;
        bool isPlayerServed = false;
        for (int i = from; i < to; i++)
        {
            var seat = m_sitInfo.GetAt(i).Value;
            if (!Serve(seat)) continue;
            isPlayerServed |= seat.Holds(player.code);
            if (++served != MAXACTORCOUNT - 1 || isPlayerServed || player.BBQSate is not { } sitting) continue;
            m_entities[^1].Eleme(sitting.CurPoint);
            return;
        }
    }

    private bool Serve(SitInfo seat)
    {
        if (!HasSatDown(seat.m_playerId1) || seat.m_playerId2 != 0 && !HasSatDown(seat.m_playerId2)) return false;
        var actor = m_entities[elemeListIndex++ % m_entities.Count];
        return !actor.IsDelivering && actor.Eleme(seat.m_sit);
    }

    private bool HasSatDown(ulong player) => GetPlayerBBQState(player) != null;
}
