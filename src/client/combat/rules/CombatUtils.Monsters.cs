using GrowthRows = System.Collections.Generic.List<System.Collections.Generic.List<short>>;

namespace Mirad;

// A monster's attributes: from its own row, or growing with the level as defined by the map's dungeon.
// A dungeon's growth rows are [id, -, type, type, mode, level or step, column]; the "index" is that column.
public static partial class CombatUtils
{
    private const int BattleValueParam = 0, HpFoldParam = 1, NoColumn = -1, AnyRow = -1;

    private static readonly List<List<int>> m_cacheAttrs = [];

    // Only on the open hunting maps does the current map's dungeon determine the growth.
    private static DungeonBaseNewData? DungeonHere =>
        Scene.currentMapAI == EMapAI.NormalMain ? DungeonBaseNewData.Get(Scene.mapsettingData?.ID ?? 0) : null;

    private static (int Level, int Column) GrowthOf(int monsterID, GrowthRows? attrs, int wanted = AnyRow)
    {
        if (attrs == null || MonsterBaseData.Get(monsterID)?.Type is not [var kind, var subkind, ..]) return (1, 0);
        foreach (var row in attrs)
        {
            if (row is not [var id, _, var first, var second, var mode, var level, var column, ..] || wanted >= 0 && id != wanted)
                continue;
            if (first != 0 && first != kind || second != 0 && second != subkind) continue;
            // The player's level, rounded down to a multiple of the step.
            var own = Scene.localPlayer?.Level ?? 1;
            return (mode == 0 ? level : Math.Max(own / Math.Max((int)level, 1) * level, 1), column);
        }
        return (1, 0);
    }

    public static int GetMonsterAttrIndex(int monsterID, GrowthRows? attrs) => GrowthOf(monsterID, attrs).Column;

    /// <summary>Below 0 when monsters use the attributes of their own rows.</summary>
    public static int GetMonsterAttrIndex(int monsterID) => ColumnIn(monsterID, DungeonHere);
    public static int GetMonsterAttrIndex(int monsterID, uint mapID) => ColumnIn(monsterID, DungeonBaseNewData.Get((int)mapID));

    private static int ColumnIn(int monsterID, DungeonBaseNewData? dungeon) =>
        dungeon?.MonsterAttr is { } attrs ? GetMonsterAttrIndex(monsterID, attrs) : NoColumn;

    /// <param name="index">Only use rows with this id; below 0 for all.</param>
    public static int GetMonsterLevel(int monsterID, GrowthRows? attrs, int index) => GrowthOf(monsterID, attrs, index).Level;

    /// <summary>0 outside of a dungeon.</summary>
    public static int GetMonsterLevel(int monsterID) => LevelIn(monsterID, DungeonHere);
    public static int GetMonsterLevel(int monsterID, uint mapID) => LevelIn(monsterID, DungeonBaseNewData.Get((int)mapID));

    private static int LevelIn(int monsterID, DungeonBaseNewData? dungeon) => dungeon switch
    {
        null => 0,
        { MonsterAttr: { } attrs } => GetMonsterLevel(monsterID, attrs, AnyRow),
        _ => MonsterBaseData.Get(monsterID)?.Level ?? 0,
    };

    /// <summary>Pairs of a property and its value. The list belongs to a table, or is only valid until the next call.</summary>
    public static List<List<int>>? GetMonsterAttr(int monsterID) => AttributesIn(monsterID, DungeonHere);
    public static List<List<int>>? GetMonsterAttr(int monsterID, uint mapID) => AttributesIn(monsterID, DungeonBaseNewData.Get((int)mapID));

    public static List<List<int>>? GetMonsterAttr(int monsterID, GrowthRows? attrs) =>
        GetMonsterAttr(GetMonsterLevel(monsterID, attrs, AnyRow), GetMonsterAttrIndex(monsterID, attrs));

    private static List<List<int>>? AttributesIn(int monsterID, DungeonBaseNewData? dungeon) =>
        dungeon?.MonsterAttr is { } attrs ? GetMonsterAttr(monsterID, attrs) : MonsterBaseData.Get(monsterID)?.AttrBase;

    public static List<List<int>>? GetMonsterAttr(int level, int index)
    {
        m_cacheAttrs.Clear();
        var (lower, upper) = Around(level);
        if (lower == null || upper == null) return lower == null ? m_cacheAttrs : GetMonsterAttr(lower, index);
        var (from, to) = (GetMonsterAttr(lower, index), GetMonsterAttr(upper, index));
        if (to?.Count < from?.Count) Log.Error($"the attrBase error ! id = {upper.ID}");
        foreach (var pair in to ?? [])
        {
            if (pair is not [var id, var value]) continue;
            var start = from?.Find(other => other is [var same, _] && same == id)?[1] ?? 0;
            m_cacheAttrs.Add([id, Between(lower, upper, level, start, value)]);
        }
        return m_cacheAttrs;
    }

    /// <summary>The number of bars in which the monster's health is shown.</summary>
    public static int GetMonsterHpFold(int monsterID) =>
        OwnParam(monsterID, HpFoldParam) ?? GetMonsterHpFold(GetMonsterLevel(monsterID), GetMonsterAttrIndex(monsterID));

    public static int GetMonsterHpFold(int monsterID, GrowthRows? attrs) =>
        GetMonsterHpFold(GetMonsterLevel(monsterID, attrs, AnyRow), GetMonsterAttrIndex(monsterID, attrs));

    public static int GetMonsterHpFold(int level, int index, int type = HpFoldParam) =>
        Around(level).Lower is { } lower ? GetMonsterParam(lower, index, type) : 0;

    public static int GetMonsterBattleValue(int monsterID) =>
        OwnParam(monsterID, BattleValueParam) ?? GetMonsterBattleValue(GetMonsterLevel(monsterID), GetMonsterAttrIndex(monsterID));

    public static int GetMonsterBattleValue(int monsterID, GrowthRows? attrs) =>
        GetMonsterBattleValue(GetMonsterLevel(monsterID, attrs, AnyRow), GetMonsterAttrIndex(monsterID, attrs));

    public static int GetMonsterBattleValue(int level, int index, int type = BattleValueParam) => Around(level) switch
    {
        ({ } lower, { } upper) => Between(lower, upper, level, GetMonsterParam(lower, index, type), GetMonsterParam(upper, index, type)),
        ({ } only, _) => GetMonsterParam(only, index, type),
        _ => 0,
    };

    private static int? OwnParam(int monsterID, int type) =>
        GetMonsterAttrIndex(monsterID) < 0 && MonsterBaseData.Get(monsterID)?.MonsterPara is { Count: 2 } own ? own[type] : null;

    private static int Between(MonsterAttrData lower, MonsterAttrData upper, int level, int from, int to) =>
        from + (int)((float)(to - from) / (upper.ID - lower.ID) * (level - lower.ID));

    // The rows below and above a level; a single one at either end of the table.
    private static (MonsterAttrData? Lower, MonsterAttrData? Upper) Around(int level)
    {
        MonsterAttrData? lower = null;
        foreach (var key in MonsterAttrData.Keys() ?? [])
        {
            if (MonsterAttrData.Get(key) is not { } row) continue;
            if (level <= row.ID && lower == null) return (row, null);
            if (level < row.ID) return (lower, row);
            lower = row;
        }
        return (lower, null);
    }

    private static List<List<int>>? GetMonsterAttr(MonsterAttrData data, int index) => index switch
    {
        2 => data.AttrBase2,
        3 => data.AttrBase3,
        4 => data.AttrBase4,
        5 => data.AttrBase5,
        _ => data.AttrBase1,
    };

    private static int GetMonsterParam(MonsterAttrData data, int index, int type)
    {
        var values = index switch
        {
            2 => data.MonsterPara2,
            3 => data.MonsterPara3,
            4 => data.MonsterPara4,
            5 => data.MonsterPara5,
            _ => data.MonsterPara1,
        };
        return type < values?.Count ? values[type] : 0;
    }
}
