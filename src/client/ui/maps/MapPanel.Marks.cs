using VeRazov;

namespace Mirad;

// The marks of characters.
public partial class MapPanel
{
    private const int StatueMonster = 1200004, FirstFlagMonster = 1200005, SecondFlagMonster = 1200006;

    // Far outside of the picture: moving a mark there is cheaper than disabling it.
    private static readonly Vector2 s_parked = new(10000, 1);

    /// <summary>The marks by object code.</summary>
    protected readonly Dictionary<ulong, MapImageNode> m_characterList = [];

    private readonly Queue<MapImageNode> m_freeNode = [];

    /// <summary>The prefix of the marks' sprites.</summary>
    protected virtual string Atlas => "Atlas49/49_";

    protected abstract float MarkScale { get; }

    /// <summary>The mini map shows monsters on every type of map.</summary>
    protected virtual bool m_isMiniMap => true;

    /// <summary>True if this type of map hides the monsters' positions on the large map.</summary>
    public static bool NeedHideMonster() =>
        globalSetupTextData.Get("MapAI_MapShow")?.Param2 is [{ } maps, ..] && maps.Contains((int)Scene.currentMapAI);

    public void MonsterInit(Character monster)
    {
        if (IsOpen) MarkMonster(monster);
    }

    public void CollectInit(Character collection)
    {
        if (collection is Collection { CollectionCfg: { show: 1 } row })
            CreateCollectoint(collection.code, Atlas + row.Lujin);
    }

    /// <param name="nodeImage">The sprite of its mark.</param>
    public void CreateCollectoint(ulong code, string nodeImage)
    {
        if (Scene.FindEntity(code) is Character collection) Mark(collection, MapObjectType.Collection)?.Show(nodeImage);
    }

    /// <summary>Called when a character has changed its camp. If it is the local player, all marks are updated.</summary>
    public void ResetPlayer(Character character)
    {
        if (!character.IsLocalPlayer()) ResetMark(character);
        else foreach (var player in Scene.remotePlayers) ResetMark(player);
    }

    private void ResetMark(Character character)
    {
        if (character.IsPlayer() && m_characterList.TryGetValue(character.code, out var mark))
            mark.Show(GetSprite(KindOfPlayer(character)));
    }

    public void CharacterDead(Character character) => CharacterRemove(character.code);

    public void CharacterRemove(ulong code)
    {
        if (m_characterList.Remove(code, out var mark)) FreeImage(mark);
    }

    /// <summary>Adds marks for the characters that are in the scene now.</summary>
    protected void FillMapData()
    {
        foreach (var code in m_characterList.Keys)
        {
            if (Scene.FindEntity(code) is not Character character || character.IsDead()) CharacterRemove(code);
        }
        FillNewObject();
        UpdateAllPosition();
        FillPlaces();
    }

    protected void CharacterInit(Character player)
    {
        if (!player.IsLocalPlayer()) Mark(player, KindOfPlayer(player));
    }

    protected virtual string GetSprite(MapObjectType type) => Atlas + m_objectImage[(int)type];

    protected MapImageNode GetNewImage(MapObjectType type, Vector2 ground, string caption = "")
    {
        var parent = m_parentList[(int)type];
        if (m_freeNode.TryDequeue(out var mark)) mark.m_rect.SetParent(parent, false);
        else mark = new MapImageNode(AddCopy(m_node, parent));
        mark.Show(GetSprite(type));
        mark.m_rect.LocalScale = Vector3.One * MarkScale;
        mark.m_text.Value = caption;
        UpdatePosition(ground, mark.m_rect);
        return mark;
    }

    private void FillNewObject()
    {
        if (IsMainCity) return;
        foreach (var monster in Scene.monsters) MarkMonster(monster);
        foreach (var player in Scene.remotePlayers) CharacterInit(player);
    }

    private void UpdateAllPosition()
    {
        UpdateLocalPosition();
        foreach (var (code, mark) in m_characterList)
        {
            if (Scene.FindEntity(code) is Character character) UpdatePosition(character.position2d, mark.m_rect);
        }
    }

    private void FreeImage(MapImageNode image)
    {
        image.m_rect.AnchoredPosition = s_parked;
        m_freeNode.Enqueue(image);
    }

    private void MarkMonster(Character monster)
    {
        if ((m_isMiniMap || !NeedHideMonster()) && KindOfMonster(monster) is { } kind) Mark(monster, kind);
    }

    /// <summary>Null if the character is dead or already has a mark.</summary>
    private MapImageNode? Mark(Character character, MapObjectType type) =>
        character.IsDead() || m_characterList.ContainsKey(character.code) ? null
        : m_characterList[character.code] = GetNewImage(type, character.position2d);

    /// <summary>Null for monsters that are part of the map.</summary>
    private static MapObjectType? KindOfMonster(Character monster) => (EMonsterType?)MonsterBaseData.Get(monster.dataId)?.MonsterType switch
    {
        null or EMonsterType.ManorDoor or EMonsterType.ManorPillar or EMonsterType.Tower => null,
        EMonsterType.Friend when monster.dataId is FirstFlagMonster or SecondFlagMonster => MapObjectType.Flag,
        EMonsterType.Friend => monster.dataId == StatueMonster ? MapObjectType.Statue : MapObjectType.Friend,
        _ => monster.IsMonsterBoss() ? MapObjectType.Boss : MapObjectType.Monster,
    };

    private static MapObjectType KindOfPlayer(Character player)
    {
        if (CombatUtils.GetRelation(Local, player) == (int)Force.Team) return MapObjectType.Team;
        return CombatUtils.IsFriend(Local, player) || CombatUtils.IsNeutrality(Local, player) ? MapObjectType.Friend : MapObjectType.Enemy;
    }
}
