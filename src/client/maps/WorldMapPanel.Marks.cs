/*
 * Keeps the marks of monsters, players, collection points and server-reported objects on the map
 * picture, one per object code in m_characterList. The Init methods add single characters while
 * the map is open, FillMapData brings the whole set in line with the scene, and FillMapObject adds
 * what the server lists. New marks come from GetNewImage and are placed by UpdatePosition.
 * CharacterRemove takes an entry out and hands its node to FreeImage, which stacks it in
 * m_freeNode for the next GetNewImage.
 */
using Common;
using Network.Messages;
using VeRazov;

namespace Mirad;

// The marks on the picture.
public partial class WorldMapPanel
{
    protected sealed record MapImageNode(RectTransform m_rect, Image m_image, Text m_text);

    private const float ServerUnit = 100;

    /// <summary>Everybody with a mark, by object code.</summary>
    protected readonly Dictionary<ulong, MapImageNode> m_characterList = [];

    /// <summary>
    /// Nodes ready for reuse. They stay active in the scene: FreeImage hides them with a clear tint
    /// and an empty text, and SetLook makes them visible again.
    /// </summary>
    private readonly Stack<MapImageNode> m_freeNode = [];
    private readonly List<ulong> _gone = [];
    private float m_markScale = 1;

    /// <summary>Whose marks these are: the atlas of the sprites.</summary>
    protected virtual string Marks => "Atlas49/49_";

    /// <summary>On some maps nobody is to see from afar where the monsters are.</summary>
    protected virtual bool HidesMonsters => globalSetupTextData.Get("MapAI_MapShow")?.Param2 is [{ } maps, ..] && maps.Contains((int)Scene.currentMapAI);

    public void MonsterInit(Character monster)
    {
        // HidesMonsters is asked before the kind, so on such a map friendly monsters get no mark
        // either.
        if (IsOpen && !HidesMonsters && KindOf(monster) is { } kind) Mark(monster, kind);
    }

    public void PlayerInit(Character player)
    {
        if (IsOpen && !player.IsLocalPlayer()) Mark(player, KindOfPlayer(player));
    }

    public void CollectInit(Character point)
    {
        if (IsOpen) Mark(point, MapObjectType.Collection);
    }

    /// <summary>Somebody has changed sides.</summary>
    public void ResetPlayer(Character character)
    {
        // Mark only moves a node that exists, so a change of sides has to set the sprite here.
        if (m_characterList.TryGetValue(character.code, out var mark) && character.IsPlayer()) SetLook(mark, KindOfPlayer(character));
    }

    public void CharacterDead(Character character) => CharacterRemove(character.code);

    public void CharacterRemove(ulong code)
    {
        if (m_characterList.Remove(code, out var mark)) FreeImage(mark);
    }

    /// <summary>What the server knows of, also outside of the player's sight.</summary>
    public void FillMapObject(List<MapObject>? objects)
    {
        if (!IsOpen) return;
        foreach (var thing in objects ?? [])
        {
            // The relation is a plain number from the server. One that names no kind is skipped
            // below, because SetLook uses the kind as an index into s_marks.
            var kind = (MapObjectType)thing.m_relation;
            if (thing.m_posInfo is not { } place || !Enum.IsDefined(kind) || kind == MapObjectType.Boss && HidesMonsters) continue;
            if (!m_characterList.TryGetValue(thing.m_objectID, out var mark)) m_characterList.Add(thing.m_objectID, mark = GetNewImage(kind));
            // The server counts in hundredths of a ground unit: 12350 becomes 123.5. An object
            // that already has a mark is moved and keeps its look.
            UpdatePosition(new Vector2(place.m_x / ServerUnit, place.m_y / ServerUnit), mark.m_rect);
        }
    }

    /// <summary>Marks who is there now.</summary>
    protected void FillMapData()
    {
        // Codes are collected first and removed afterwards, so the loop doesn't change the
        // dictionary that it walks through. A mark from FillMapObject goes too if the scene has no
        // such entity, until the server names it again.
        _gone.Clear();
        foreach (var code in m_characterList.Keys)
        {
            if (Scene.FindEntity(code) is not Character character || character.IsDead()) _gone.Add(code);
        }
        foreach (var code in _gone) CharacterRemove(code);
        // Comes before the city check, so that it runs in a city as well.
        UpdateLocalPosition();
        // In the city there are only friends.
        if (Scene.IsCityScene && !Scene.IsGuildCampScene) return;
        if (!HidesMonsters)
        {
            foreach (var monster in Scene.monsters)
            {
                if (!monster.IsDead() && KindOf(monster) is { } kind) Mark(monster, kind);
            }
        }
        foreach (var player in Scene.remotePlayers)
        {
            if (!player.IsDead()) Mark(player, KindOfPlayer(player));
        }
    }

    /// <summary>
    /// The caller has to enter the node in m_characterList if CharacterRemove is to recycle it
    /// later.
    /// </summary>
    protected MapImageNode GetNewImage(MapObjectType kind)
    {
        if (!m_freeNode.TryPop(out var mark))
        {
            var node = EngineObject.Clone(m_node, _marks.Transform);
            node.SetActive(true);
            mark = new((RectTransform)node.Transform, node.Get<Image>()!, node.Transform.Find("Text")!.GameObject.Get<Text>()!);
            // Set once per clone; a node from m_freeNode keeps the scale that it got here.
            mark.m_rect.LocalScale = new Vector3(m_markScale, m_markScale, m_markScale);
        }
        mark.m_text.Value = "";
        SetLook(mark, kind);
        return mark;
    }

    private void Mark(Character character, MapObjectType kind)
    {
        if (!m_characterList.TryGetValue(character.code, out var mark)) m_characterList.Add(character.code, mark = GetNewImage(kind));
        UpdatePosition(character.position2d, mark.m_rect);
    }

    private void SetLook(MapImageNode mark, MapObjectType kind)
    {
        mark.m_image.Sprite = KivoUtils.LoadSprite(Marks + s_marks[(int)kind]);
        mark.m_image.SetNativeSize();
        mark.m_image.Tint = Color.White;
    }

    private void FreeImage(MapImageNode mark)
    {
        mark.m_image.Tint = Color.Clear;
        mark.m_text.Value = "";
        m_freeNode.Push(mark);
    }

    /// <summary>Null for monsters that are a part of the map.</summary>
    private static MapObjectType? KindOf(Character character)
    {
        if (character is not Monster { MonsterBaseData: { } row }) return null;
        // The order of the arms decides: manor doors and pillars get no mark even if they are
        // friendly, and a friendly boss is shown as a friend.
        return (EMonsterType)row.MonsterType switch
        {
            EMonsterType.ManorDoor or EMonsterType.ManorPillar => null,
            _ when CombatUtils.IsFriend(Local, character) => MapObjectType.Friend,
            _ when character.IsMonsterBoss() => MapObjectType.Boss,
            _ => MapObjectType.Monster,
        };
    }

    private static MapObjectType KindOfPlayer(Character player)
    {
        // Tested first, so that a team mate isn't shown as a plain friend. Neutral players share
        // the friend's mark, and the rest are enemies.
        if (CombatUtils.GetRelation(Local, player) == (int)Force.Team) return MapObjectType.Team;
        return CombatUtils.IsFriend(Local, player) || CombatUtils.IsNeutrality(Local, player) ? MapObjectType.Friend : MapObjectType.Enemy;
    }
}
