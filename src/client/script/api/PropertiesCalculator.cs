/*
 * Serves two kinds of caller. Scripts use the raw functions that Reg registers: each reads the Lua
 * stack, pushes its results and returns their number. C# code uses the public helpers at the end,
 * which turn lists of [id, value] into arrays indexed by attribute id, or sum and convert such
 * values. No results are kept between calls.
 */
using static Mirad.LuaNative;
using static Mirad.TableBuilder;

namespace Mirad;

/// <summary>Texts of attributes and data of careers as Lua tables; in scripts, the class is PropertiesCalculatorCS.</summary>
public static class PropertiesCalculator
{
    /// <summary>
    /// Ids 0 to 46 index the general array. The career attributes follow as 47 to 56 and get an
    /// array of their own.
    /// </summary>
    private const int Attributes = 47, CareerAttributes = 10;
    /// <summary>
    /// Upper limits of the search in GetCareerSkills, which tries up to 500 keys per career. A
    /// skill numbered above 100 in its group would not be found.
    /// </summary>
    private const int SkillGroups = 5, SkillsInGroup = 100;

    private static ObjectTranslator Translator => ObjectTranslatorPool.Share;

    // Older scripts call these; their results come from the server now.
    private static readonly Func<nint, int> ReturnsArgument = L => Math.Min(lua_gettop(L), 1), ReturnsNothing = _ => 0;

    public static void Reg(nint L) => RawFunctions.Register(L, "PropertiesCalculatorCS",
    [
        new("GetAttributeTeam", -1, ReturnsArgument),
        new("GetEquipBaseValues", -1, ReturnsArgument),
        new("GetCareerAttributes", -1, ReturnsArgument),
        new("GetFashionableDress", -1, ReturnsArgument),
        new("GetFashionableDressSuit", -1, ReturnsArgument),
        new("GetFashionableDressEquipAmbit", -1, ReturnsArgument),
        new("GetFashionableDressEquipAmbitHeroTeam", -1, ReturnsArgument),
        new("GetItemGetWay", -1, ReturnsNothing),
        new("GetEquipAmbitNeed", -1, ReturnsArgument),
        new("GetEquipStarNeed", -1, ReturnsArgument),
        new("GetEquipStarProps", -1, ReturnsArgument),
        new("GetEquipStarPropStrs", -1, ReturnsNothing),
        new("GetEquipStarAllPropStrs", -1, ReturnsArgument),
        new(nameof(GetAttStrs), 1, GetAttStrs),
        new("CheckNewFetter", -1, ReturnsNothing),
        new(nameof(GetCareerSkills), 1, GetCareerSkills),
        new(nameof(GetCareerTopgear), 1, GetCareerTopgear),
        new(nameof(GetOpenCareers), -1, GetOpenCareers),
        new("GetFashionRefineProps", -1, ReturnsNothing),
        new("GetGrowupRewardIdLevels", -1, ReturnsArgument),
        new("GetWingsTotalProps", -1, ReturnsArgument),
        new("GetWingsCombProps", -1, ReturnsArgument),
        new("GetTalismanTotalProps", -1, ReturnsArgument),
        new("GetTalismanCombProps", -1, ReturnsArgument),
    ]);

    /// <summary>The name of an attribute.</summary>
    public static string prop2str(int id) => TextManager.Instance.GetStringByName("BuffAttributeName" + id);

    /// <summary>Returns {name, value text} of the first attribute of a list.</summary>
    private static int GetAttStrs(nint L)
    {
        // Null, an empty list and a first entry with fewer than two numbers all fail the pattern,
        // and the script gets nothing. Entries after the first are ignored.
        if (Translator.Get<List<List<int>>>(L, 1) is not [[var id, var value, ..], ..]) return 0;
        New(L, 2);
        PushKV(L, 1, prop2str(id));
        PushKV(L, 2, LuaCallCS.GetAttrStr(id, value));
        return 1;
    }

    private static int GetCareerSkills(nint L)
    {
        var id = ObjectTranslator.GetAsInt(L, 1);
        // An unknown career throws here, whereas GetCareerTopgear returns nothing for it.
        var career = CharacterSwitchData.Get(id) ?? throw new KeyNotFoundException($"There is no career {id}.");
        // A closed career gives an explicit nil as one result, so scripts can tell it from an open
        // career without skills, which gives an empty table.
        if (career.Open == 0)
        {
            lua_pushnil(L);
            return 1;
        }
        New(L, SkillGroups);
        // Counts the skills found, not the keys tried, so the Lua array has no holes: skills at
        // "3_1_1" and "3_1_3" take places 1 and 2.
        var place = 0;
        for (var group = 1; group <= SkillGroups; group++)
            for (var i = 1; i <= SkillsInGroup; i++)
                if (Character_SkillData.Get($"{id}_{group}_{i}") is { } skill) InsertArray(L, skill.skillID, ++place);
        return 1;
    }

    private static int GetCareerTopgear(nint L)
    {
        var id = ObjectTranslator.GetAsInt(L, 1);
        if (CharacterSwitchData.Get(id) is not { } career) return 0;
        // The first entry must hold at least two ids. Further ids and entries are ignored.
        if (career.Topgear is not [[var first, var second, ..], ..])
            throw new InvalidDataException($"Career {id} has no top gear.");
        New(L, 2);
        InsertArray(L, first, 1);
        InsertArray(L, second, 2);
        return 1;
    }

    private static int GetOpenCareers(nint L)
    {
        // Created without a size, as the number of open careers is known only after the loop.
        New(L);
        var place = 0;
        foreach (var id in CharacterSwitchData.Keys() ?? [])
            if (CharacterSwitchData.Get(id)?.Open == 1) InsertArray(L, id, ++place);
        return 1;
    }

    /// <summary>The value of an attribute in a list of [id, value]; 0 if it is missing.</summary>
    public static int GetAttribute(List<List<int>>? list, int id) => list?.Find(pair => pair[0] == id)?[1] ?? 0;

    /// <summary>Converts a list of [id, value] to an array of all attributes.</summary>
    public static void GetAttributeS(List<List<int>> list, ref int[]? all)
    {
        // Reuses the caller's array if there is one, so that array must be long enough for the ids
        // in the list.
        all ??= new int[Attributes];
        // Removes values of an earlier use; otherwise attributes missing from the new list would
        // keep them.
        Array.Clear(all);
        // The id is the index: [14, 30] sets all[14] to 30. If an id occurs twice, the last value
        // wins.
        foreach (var pair in list) all[pair[0]] = pair[1];
    }

    /// <summary>The attributes of a career, whose ids start after the others.</summary>
    public static int[] GetCareerAttributeS(List<List<int>> list)
    {
        // Id 49 goes to index 2. Lower ids than 47 are skipped, and ids from 57 on are out of
        // range and throw.
        var all = new int[CareerAttributes];
        foreach (var pair in list)
            if (pair[0] >= Attributes) all[pair[0] - Attributes] = pair[1];
        return all;
    }

    /// <summary>
    /// Sums from the index start to the end: with 47 values and start 45, the last two. Null or a
    /// start past the end gives 0, and a sum beyond the int range throws.
    /// </summary>
    public static int ArrorTotalIndex(int[]? values, int start) => values?.Skip(start).Sum() ?? 0;

    public static int[]? ValueEnumerator2Array(IEnumerable<long>? values) => values?.Select(value => (int)value).ToArray();

    public static void Array2Dictionayr(int[] values, ref Dictionary<int, bool>? map)
    {
        // An existing map is extended, not cleared, so its earlier keys remain. Duplicate values
        // simply set the same key again.
        map ??= [];
        foreach (var value in values) map[value] = true;
    }
}
