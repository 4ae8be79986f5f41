namespace Mirad;

// How strong a monster is: as its own row says, or as the map's dungeon has it grow with the level.
public static partial class CombatUtils
{
    private readonly record struct Growth(int Level, int Column);

    // Which rows of growth count for a monster: [id, -, type, type, mode, level or step, column].
    private static Growth? GrowthOf(MonsterBaseData? monster, List<List<short>>? rows)
    {
        if (rows == null) return null;
        if (monster?.Type is not { Count: >= 2 } types) return new Growth(1, 0);
        foreach (var row in rows)
        {
            if (row is not [_, _, var first, var second, var mode, var level, var column, ..]) continue;
            if (first != 0 && first != types[0] || second != 0 && second != types[1]) continue;
            // The player's level, down to a multiple of the step.
            int own = Scene.localPlayer?.Level ?? 1;
            return new Growth(mode == 0 ? level : Math.Max(own / Math.Max((int)level, 1) * level, 1), column);
        }
        return new Growth(1, 0);
    }

    private static Growth? GrowthHere(MonsterBaseData? monster) =>
        Scene.currentMapAI == EMapAI.NormalMain ? GrowthOf(monster, DungeonBaseNewData.Get(Scene.mapsettingData?.ID ?? 0)?.MonsterAttr) : null;

    public static int GetMonsterLevel(int monster)
    {
        if (Scene.currentMapAI != EMapAI.NormalMain || DungeonBaseNewData.Get(Scene.mapsettingData?.ID ?? 0) == null) return 0;
        var row = MonsterBaseData.Get(monster);
        return GrowthHere(row)?.Level ?? row?.Level ?? 0;
    }

    /// <summary>Pairs of a property and its value. The list may be a table's own.</summary>
    public static List<List<int>>? GetMonsterAttr(int monster)
    {
        var row = MonsterBaseData.Get(monster);
        return GrowthHere(row) is { } growth ? GetMonsterAttr(growth.Level, growth.Column) : row?.AttrBase;
    }

    /// <summary>The same as it would be in that dungeon.</summary>
    public static List<List<int>>? GetMonsterAttr(int monster, uint mapID)
    {
        var row = MonsterBaseData.Get(monster);
        return GrowthOf(row, DungeonBaseNewData.Get((int)mapID)?.MonsterAttr) is { } growth ? GetMonsterAttr(growth.Level, growth.Column) : row?.AttrBase;
    }

    /// <summary>In how many bars the monster's health is shown.</summary>
    public static int GetMonsterHpFold(int monster)
    {
        var row = MonsterBaseData.Get(monster);
        var here = GrowthHere(row);
        if (here == null && row?.MonsterPara is [_, var fold]) return fold;
        var growth = here ?? new Growth(GetMonsterLevel(monster), 1);
        // Health is shown in one bar at least.
        return Around(growth.Level).Lower is { } lower && Para(lower, growth.Column) is [_, var bars, ..] ? bars : 1;
    }

    public static int GetMonsterBattleValue(int monster)
    {
        var row = MonsterBaseData.Get(monster);
        var here = GrowthHere(row);
        if (here == null && row?.MonsterPara is [var value, _]) return value;
        var growth = here ?? new Growth(GetMonsterLevel(monster), 1);
        var (lower, upper) = Around(growth.Level);
        if (lower == null || Para(lower, growth.Column) is not [var from, ..]) return 0;
        return upper != null && Para(upper, growth.Column) is [var to, ..] ? Between(lower, upper, growth.Level, from, to) : from;
    }

    public static List<List<int>>? GetMonsterAttr(int level, int column)
    {
        var (lower, upper) = Around(level);
        if (lower == null || upper == null) return lower == null ? [] : Attributes(lower, column);
        var from = Attributes(lower, column);
        if (Attributes(upper, column)?.Count < from?.Count) Log.Error($"the attrBase error ! id = {upper.ID}");
        var values = new List<List<int>>();
        foreach (var pair in Attributes(upper, column) ?? [])
        {
            if (pair is not [var id, var value]) continue;
            int start = from?.Find(other => other is [var same, _] && same == id)?[1] ?? 0;
            values.Add([id, Between(lower, upper, level, start, value)]);
        }
        return values;
    }

    private static int Between(MonsterAttrData lower, MonsterAttrData upper, int level, int from, int to) =>
        from + (int)((float)(to - from) / (upper.ID - lower.ID) * (level - lower.ID));

    // The rows on both sides of a level; only one below the first, at a row's own level, and above the last.
    private static (MonsterAttrData? Lower, MonsterAttrData? Upper) Around(int level)
    {
        MonsterAttrData? lower = null;
        foreach (int key in MonsterAttrData.Keys() ?? [])
        {
            if (MonsterAttrData.Get(key) is not { } row) continue;
            if (level == row.ID || level < row.ID && lower == null) return (row, null);
            if (level < row.ID) return (lower, row);
            lower = row;
        }
        return (lower, null);
    }

    private static List<List<int>>? Attributes(MonsterAttrData row, int column) => column switch
    {
        2 => row.AttrBase2, 3 => row.AttrBase3, 4 => row.AttrBase4, 5 => row.AttrBase5, _ => row.AttrBase1,
    };

    private static List<int>? Para(MonsterAttrData row, int column) => column switch
    {
        2 => row.MonsterPara2, 3 => row.MonsterPara3, 4 => row.MonsterPara4, 5 => row.MonsterPara5, _ => row.MonsterPara1,
    };
}
