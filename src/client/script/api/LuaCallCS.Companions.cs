namespace Mirad;

/// <summary>Queries of the design tables for holy companions: levels, breaks, stars, refinement and soul skills.</summary>
public static partial class LuaCallCS
{
    private static IEnumerable<T> Rows<T>(List<int>? keys, Func<int, T?> get) where T : class => (keys ?? []).Select(get).OfType<T>();
    private static IEnumerable<T> Rows<T>(List<string>? keys, Func<string, T?> get) where T : class => (keys ?? []).Select(get).OfType<T>();

    public static List<int> GetHolyBaseId() =>
        [.. Rows(HallowsBaseNewData.Keys(), HallowsBaseNewData.Get).Where(row => row.Open == 1).Select(row => row.ID)];
    public static int GetHolyUIModel(int holyid) => HallowsBaseNewData.Get(holyid)?.UiModel ?? 0;
    public static string GetHolyName(int holyid) => String0(HallowsBaseNewData.Get(holyid)?.Name);
    public static string GetHolyHeadPic(int holyid) => HallowsBaseNewData.Get(holyid)?.HeadPic ?? "";
    public static short GetHolyRareType(int holyid) => HallowsBaseNewData.Get(holyid)?.RareType ?? 0;
    public static sbyte GetHolyElement(int holyid) => HallowsBaseNewData.Get(holyid)?.Element ?? 0;
    public static List<List<int>>? GetHolyAttrBase(int holyid) => HallowsBaseNewData.Get(holyid)?.AttrBase;
    public static short GetHolyStarIniti(int holyid) => HallowsBaseNewData.Get(holyid)?.StarIniti ?? 1;

    private static HallowsLevelNewData? HolyLevel(short lv, byte element) => HallowsLevelNewData.Get($"{lv}_{element}");
    private static HallowsBreakNewData? HolyBreak(short lv, byte element) => HallowsBreakNewData.Get($"{lv}_{element}");
    private static HallowsStarNewData? HolyStar(int holyid, short lv) => HallowsStarNewData.Get($"{holyid}_{lv}");
    private static HallowsAwakenNewData? HolyRefine(int holyid, int lv) => HallowsAwakenNewData.Get($"{holyid}_{lv}");
    private static HallowsSoulLvNewData? HolySoul(sbyte element, int lv) => HallowsSoulLvNewData.Get($"{lv}_{element}");

    public static int GetHolyLvExp(short lv, byte element) => HolyLevel(lv, element)?.Exp ?? 0;
    public static int GetHolyLvMaxLv(short lv, byte element) => HolyLevel(lv, element)?.MaxLv ?? 0;
    public static List<List<int>>? GetHolyLvAttrAdd(short lv, byte element) => HolyLevel(lv, element)?.AttrAdd;

    public static int GetHolyBreakMaxLv(short lv, byte element) => HolyBreak(lv, element)?.MaxLv ?? 0;
    public static int GetHolyBreakMaxBL(short lv, byte element) => HolyBreak(lv, element)?.MaxBL ?? 0;
    public static List<List<int>>? GetHolyBreakNeedItem(short lv, byte element) => HolyBreak(lv, element)?.NeedItem;
    public static List<List<int>>? GetHolyBreakAttribute(short lv, byte element) => HolyBreak(lv, element)?.Attribute;
    public static int GetHolyBreakNeedLv(short lv, byte element) => HolyBreak(lv, element)?.NeedLv ?? 0;

    /// <summary>The maximum level after the last break.</summary>
    public static int GetHolyMaxBreakMaxLv(byte element) => GetHolyBreakMaxLv((short)GetHolyBreakMaxBL(1, element), element);

    public static int GetHolyStarAttribute(int holyid, short lv) => HolyStar(holyid, lv)?.AttrIncrease ?? 0;
    public static short GetHolyStarMaxStar(int holyid, short lv) => HolyStar(holyid, lv)?.StarMax ?? 0;
    public static int GetHolyStarMax(int holyid, short star) => HolyStar(holyid, star)?.StarMax ?? 0;
    public static List<List<int>>? GetHolyStarNeedItem(int holyid, short lv) => HolyStar(holyid, lv)?.NeedItem;
    public static List<List<int>>? GetHolyStarAttrAdd(int holyid, short lv) => HolyStar(holyid, lv)?.AttrAdd;

    public static List<List<int>>? GetHolyRefineNeedItem(int holyid, short lv) => HolyRefine(holyid, lv)?.NeedItem;
    public static List<List<int>>? GetHolyRefineSkill(int holyid, short lv) => HolyRefine(holyid, lv)?.Skill;
    public static List<short>? GetHolyRefineSkillLv(int holyid, short lv) => HolyRefine(holyid, lv)?.SkillLv;
    public static short GetHolyRefineLvMax(int holyid, short lv) => HolyRefine(holyid, lv)?.LvMax ?? 0;
    public static short GetHolyRefineNeedStar(int holyid, short lv) => HolyRefine(holyid, lv)?.NeedLv ?? 0;
    public static List<List<int>>? GetHolyRefineAttrAdd(int holyid, short lv) => HolyRefine(holyid, lv)?.AttrAdd;

    /// <summary>The refinement at which the skill at this index next increases, or the last one. Null if the table ends before.</summary>
    public static HallowsAwakenNewData? GetHolyNextSkillData(int holyid, short currLv, short index)
    {
        var current = HolyRefine(holyid, currLv);
        for (var lv = currLv + 1; ; lv++)
        {
            if (HolyRefine(holyid, lv) is not { } row) return null;
            if (lv >= row.LvMax || row.SkillLv?.ElementAtOrDefault(index) > (current?.SkillLv?.ElementAtOrDefault(index) ?? 0)) return row;
        }
    }

    /// <summary>The index of a skill in the refinement's list, or -1.</summary>
    public static int GetHolyCurrSkillIndexInHolyData(int holyid, short currLv, int skillId) =>
        HolyRefine(holyid, currLv)?.Skill?.FindIndex(entry => entry is [_, var known, ..] && known == skillId) ?? -1;

    /// <summary>The next refinement that increases any skill; the current one if there is none.</summary>
    public static int GetHolyNextChangeSkillHolyLv(int holyid, short currLv)
    {
        var current = HolyRefine(holyid, currLv)?.SkillLv;
        for (var lv = currLv + 1; HolyRefine(holyid, lv) is { } next; lv++)
        {
            var rises = CompareListEqual(current, next.SkillLv) >= 0;
            // The last refinement only counts if it changes something, or if it is the very next one.
            if (!rises && lv == next.LvMax && lv > currLv + 1) return currLv;
            if (rises || lv >= next.LvMax) return lv;
        }
        return currLv;
    }

    /// <summary>The index of the first skill whose level differs between two refinements, or -1.</summary>
    public static int GetHolyChangeSkillIndex(int holyid, short currLv, short nextLv) =>
        HolyRefine(holyid, nextLv) is { } next && HolyRefine(holyid, currLv) is { } current ? CompareListEqual(current.SkillLv, next.SkillLv) : -1;

    /// <summary>The first index at which the lists differ, within the length of the first one; else -1.</summary>
    internal static int CompareListEqual(List<short>? one, List<short>? other)
    {
        for (var i = 0; i < one?.Count; i++)
            if (one[i] != (other?.ElementAtOrDefault(i) ?? 0)) return i;
        return -1;
    }

    public static List<HallowsExpItemNewData> GetHolyExpItem(sbyte element) =>
        [.. Rows(HallowsExpItemNewData.Keys(), HallowsExpItemNewData.Get).Where(row => row.Element == element)];

    public static List<HallowsSkillOpenNewData> GetHolySpriteSkillOpenData(sbyte element) =>
        [.. Rows(HallowsSkillOpenNewData.Keys(), HallowsSkillOpenNewData.Get).Where(row => row.Element == element)];

    public static HallowsPillAttrNewData? GetHolySpritePillAttrData(int itemId) =>
        Rows(HallowsPillAttrNewData.Keys(), HallowsPillAttrNewData.Get).FirstOrDefault(row => row.ItemID == itemId);

    /// <summary>The soul level at which the skill of an element next increases, or the last one.</summary>
    public static HallowsSoulLvNewData? GetHolySpriteNextSkillData(sbyte element, int currLv)
    {
        var lv = currLv + 1;
        if (HolySoul(element, lv) is not { } row) return null;
        while ((row.SkillLv == 0 || row.SkillLv <= HolySoul(element, currLv)!.SkillLv) && lv < row.MaxLevel)
            row = HolySoul(element, ++lv)!;
        return row;
    }

    /// <summary>The pills for the player's level, sorted by item.</summary>
    public static List<HallowsPillNewData> GetCurrLvHolyPillData(sbyte element) =>
        [.. OfLevel(Rows(HallowsPillNewData.Keys(), HallowsPillNewData.Get), row => row.ID, row => row.Element == element)
            .OrderBy(row => row.ItemID)];

    /// <summary>Rows are grouped by their maximum level. Returns the group for the player's level; no rows before there is a player.</summary>
    private static List<T> OfLevel<T>(IEnumerable<T> table, Func<T, int> limitOf, Func<T, bool> counts)
    {
        if (GameSceneManager.Instance.localPlayer is not { Level: var level }) return [];
        var rows = table.ToList();
        if (rows.Count == 0) return rows;
        var limit = limitOf(rows[^1]);
        if (level < limit) limit = rows.Where(counts).Select(limitOf).FirstOrDefault(one => one >= level);
        return [.. rows.Where(row => limitOf(row) == limit && counts(row))];
    }
}
