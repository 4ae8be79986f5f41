/*
 * Builds the headers, entries and marks from the map's table, once, when the panel is set up.
 * InitCharacterType adds the three headers, then AddPoint turns each parsed point into an entry
 * below its header and a mark on the picture. Headers, marks and icons share one index, the
 * group's number less 1, and the header's object name holds it too. OnHeaderChanged uses that name
 * to find the captions to show or hide, while the main part of the panel resets the groups
 * whenever it opens or closes.
 */
namespace Mirad;

// The list of the map's places in collapsible groups. Each place also has a mark; selecting one moves the player there.
public sealed partial class WorldMapPanel
{
    public enum CharacterMoveType { Monster = 1, NPC = 2, Teleport = 3 }

    private enum LevelHint { Fixed = 0, FollowsPlayer = 1, FollowsWorld = 2 }

    private const string Face = "Background/Checkmark/";
    private const int WeekendMap = 2110136, ClosedBorder = 2, BorderGate = 4024, Defenders = 1;

    /// <summary>
    /// In the order of CharacterMoveType, so the icon of group 1 is at index 0.
    /// </summary>
    private static readonly string[] m_clickMoveImagePath = ["Atlas49/49_ic_GuaiWuLei01", "Atlas49/49_ic_NPCLei01", "Atlas49/49_ic_ChuanSongLei01"];

    [Child(Box + "CharacterType")] private readonly GameObject m_clickMoveTran = null!;
    [Child(Box + "CharacterType/Item")] private readonly GameObject m_clickMoveItem = null!;

    private readonly List<(GameObject Header, List<MapImageNode> Marks)> m_clickMoveList = [];
    private ToggleGroupEx m_toggleGroupEx = null!;

    private static bool IsManor => Scene.currentMapAI == EMapAI.Manor;

    private void InitCharacterType()
    {
        m_clickMoveItem.SetActive(false);
        m_toggleGroupEx = m_clickMoveTran.GetOrAdd<ToggleGroupEx>();
        (m_toggleGroupEx.CellSize, m_toggleGroupEx.Speed) = (new Vector2(200, 68), 45);
        // The headers have to exist before the points are read, because AddPoint indexes
        // m_clickMoveList. The captions are hidden last, once all the marks are there.
        InitCharacterTypeList();
        m_toggleGroupEx.RegisterStateChange(OnHeaderChanged);
        if (MapAutoMoveData.Get(Scene.mapId) is { } data) InitCharacterTypeContent(data);
        ResetCharacterTypeText();
    }

    private void InitCharacterTypeList()
    {
        // The order must match CharacterMoveType: the first name becomes header 0 and takes the
        // points of group 1.
        ReadOnlySpan<string> m_clickMoveItemName = [Text("BranchAuto1450"), "NPC", Text("BranchAuto1451")];
        foreach (var name in m_clickMoveItemName) AddHeader(name);
    }

    private void InitCharacterTypeContent(MapAutoMoveData data)
    {
        // The day comes from the scripts, numbered as in DayOfWeek: 0 is Sunday and 6 is Saturday.
        // On other maps the second table is not used.
        var isWeekend = Scene.mapId == WeekendMap && (DayOfWeek)LuaScriptManager.GetInstance().DayOfWeek() is DayOfWeek.Saturday or DayOfWeek.Sunday;
        foreach (var point in MapPoint.Parse(isWeekend ? data.MapAutoMove2 : data.MapAutoMove)) AddPoint(point, data);
    }

    private void AddHeader(string name)
    {
        var index = m_clickMoveList.Count;
        var header = AddCopy(m_clickMoveItem, m_clickMoveTran.Transform);
        // OnHeaderChanged reads the index back from this name, so it must stay a plain number.
        header.Name = $"{index}";
        var item = header.GetOrAdd<ToggleGroupExItem>();
        item.m_childView = header.Transform.At<RectTransform>("View");
        item.m_childToggleGroup = GetChildComponent<ToggleGroup>(header, "View/Group");
        item.HideView();
        // This row is only a template; AddEntry copies it for each place of the group.
        header.Transform.At("View/Group/Item").Show(false);
        header.Transform.Write(Face + "Label", name);
        SetChildImageSprite(header, Face + "Image", m_clickMoveImagePath[index], true, false);
        m_clickMoveList.Add((header, []));
    }

    private void AddPoint(MapPoint point, MapAutoMoveData data)
    {
        var group = (CharacterMoveType)point.Group;
        // Only groups 1 to 3 have a header, so any other number would index outside
        // m_clickMoveList. The border gate is left out while the border is closed.
        if (!Enum.IsDefined(group) || group == CharacterMoveType.Teleport && point.Id == BorderGate && Scene.GetBorderType() == ClosedBorder)
            return;
        var monster = point.IsMonster ? MonsterBaseData.Get(point.Id) : null;
        var name = LuaCallCS.String0(point.IsMonster ? monster?.Name : NpcData.Get(point.Id)?.name);
        var isBoss = (EMonsterType?)monster?.MonsterType is EMonsterType.NormalBoss or EMonsterType.LevelBoss or EMonsterType.ActivityBoss
            or EMonsterType.FieldBoss or EMonsterType.CallBoss;
        // A gate in the storm city may get several entries, or none if no border lies behind it,
        // but it still gets exactly one mark below.
        if (group == CharacterMoveType.Teleport && Scene.IsInStormDC) name = AddBorders(point, name);
        else AddEntry(point, monster == null ? name : name + LevelOf(point, data), isBoss);
        var kind = KindOf(point, isBoss);
        // The mark is kept so that ShowCaptions can reach it later. Its caption is the bare name,
        // without the level that the list shows.
        m_clickMoveList[point.Group - 1].Marks.Add(GetNewImage(kind, point.Position, kind == MapObjectType.None ? "" : name));
    }

    /// <summary>Lists a gate of the storm city once for each border behind it.</summary>
    /// <returns>The caption of its mark.</returns>
    private string AddBorders(MapPoint gate, string name)
    {
        // The gate's index is its position in the table's text, and invalid entries are counted
        // too, so the scene's lookups depend on the order of that text.
        if (name != "" && Scene.GetStormTransferDoorName(gate.Index) is { Length: > 0 } caption) name = caption;
        foreach (var border in Scene.GetBorderListByTransIndex(gate.Index) ?? [])
        {
            var server = Scene.GetStormDCTransferName(border);
            AddEntry(gate, LuaCallCS.String1("longchengbianjing01", server == "" ? name : server), false);
        }
        return name;
    }

    private void AddEntry(MapPoint point, string label, bool isBoss)
    {
        var template = m_clickMoveList[point.Group - 1].Header.Transform.At("View/Group/Item");
        var entry = AddCopy(template.GameObject, template.Parent!);
        entry.Transform.Write(Face + "Label", label);
        entry.Transform.At("BossLogo").Show(isBoss);
        // Selecting another entry also switches the old one off, and that event must not move the
        // player. CanTravel is checked at the tap, as the answer may change while the map is open.
        entry.Get<Toggle>()!.Changed.Add(isOn =>
        {
            if (isOn && CanTravel()) Local?.SetMoveTarget(point.Position, null);
        });
    }

    // A place only gets an event if it wasn't already selected.
    private void ClearSelection()
    {
        foreach (var (header, _) in m_clickMoveList) header.Get<ToggleGroupExItem>()?.ResetItem();
    }

    /// <summary>
    /// In a manor, the key of an NPC's point picks the mark: 1 gives GuardGround, any other key
    /// FightGround. Monsters get no kind of mark there, and so no caption.
    /// </summary>
    private static MapObjectType KindOf(MapPoint point, bool isBoss) => ((CharacterMoveType)point.Group, IsManor) switch
    {
        (CharacterMoveType.Monster, true) => MapObjectType.None,
        (CharacterMoveType.Monster, false) => isBoss ? MapObjectType.Boss : MapObjectType.ConfigMonster,
        (CharacterMoveType.NPC, true) => point.Key == Defenders ? MapObjectType.GuardGround : MapObjectType.FightGround,
        (CharacterMoveType.NPC, false) => MapObjectType.ConfigNPC,
        (_, true) => MapObjectType.LowTeleport,
        _ => MapObjectType.ConfigTeleport,
    };

    /// <summary>The level of a place's monsters; empty if the table has none.</summary>
    private static string LevelOf(MapPoint point, MapAutoMoveData data)
    {
        // A rule is [key, mode, value]. Only the first rule with the point's key counts; if it is
        // shorter than that, no level is shown.
        if (data.MapAutoLv?.Find(rule => rule is [var key, ..] && key == point.Key) is not [_, var mode, var value, ..])
            return "";
        using var world = LuaConfigManager.Instance.GetCfg("VariantDataSetInfo");
        // FollowsPlayer rounds the player's level down to a multiple of value, but not below 1:
        // with value 10, level 47 gives 40 and level 7 gives 1. The check for a positive value
        // also prevents a division by zero.
        var level = (LevelHint)mode switch
        {
            LevelHint.Fixed => value,
            LevelHint.FollowsPlayer when value > 0 => Math.Max((Local?.Level ?? 0) / value * value, 1),
            LevelHint.FollowsWorld => world?["worldLevel"],
            _ => null,
        };
        return level == null ? "" : $" Lv.{level}";
    }

    private void OnHeaderChanged(Toggle header, bool isOn)
    {
        header.Transform.At(Face + "State").LocalRotation = Quaternion.Euler(0, 0, isOn ? 180 : 0);
        // Header names count from 0 and groups from 1, so header "1" stands for NPC.
        ShowCaptions((CharacterMoveType)Number(header.Name) + 1, isOn);
    }

    /// <summary>Shows or hides the captions of a group. Those of monsters and NPCs are many, and are only shown while the group is open.</summary>
    private void ShowCaptions(CharacterMoveType group, bool show)
    {
        // Captions of teleports, and all those in a manor, keep their state whether the group is
        // open or not.
        if (IsManor || group == CharacterMoveType.Teleport) return;
        foreach (var mark in m_clickMoveList[(int)group - 1].Marks) mark.m_text.GameObject.SetActive(show);
    }

    private void ResetToggleGroupEx()
    {
        // BaseOpen counts from 1 and the headers from 0, so a value of 1 opens the monsters.
        if (MapAutoMoveData.Get(Scene.mapId) is { } data) m_toggleGroupEx.ResetToggleState(data.BaseOpen - 1);
    }

    /// <summary>
    /// No header has the index -1, so none is chosen to be open.
    /// </summary>
    private void ClearToggleGroupEx() => m_toggleGroupEx.ResetToggleState(-1);

    private void ResetCharacterTypeText()
    {
        ShowCaptions(CharacterMoveType.Monster, false);
        ShowCaptions(CharacterMoveType.NPC, false);
    }
}
