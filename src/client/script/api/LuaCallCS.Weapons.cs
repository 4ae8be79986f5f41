/*
 * Answers script queries about divine weapons by reading one row of a design table and returning
 * one of its columns. A missing row becomes a fallback such as 0, an empty text, false or null, so
 * scripts needn't check that an id exists. Tables with several key parts are read through small
 * private helpers that build the text key, and the two searches for the next skill rise share one
 * loop. The texts of growth attributes come from a name or description that is filled with
 * computed values. Nothing is stored here, but some results depend on the local player's career or
 * level.
 */
namespace Mirad;

/// <summary>Queries of the design tables for divine weapons: levels, forging, stars, souls, skills and pills.</summary>
public static partial class LuaCallCS
{
    /// <summary>The weapon ids of the player's career; none before there is a player.</summary>
    public static List<int> GetWeaponBaseIdList()
    {
        // Without a player the career is null, and comparing a row's number with null is false, so
        // the filter drops the rows without a separate check.
        var career = GameSceneManager.Instance.localPlayer?.dataId;
        return [.. Rows(WeaponBaseNewData.Keys(), WeaponBaseNewData.Get).Where(row => row.Profession == career && row.Open == 1)
            .Select(row => row.ID)];
    }

    public static int GetWeaponModelId(int id) => WeaponBaseNewData.Get(id)?.Model ?? 0;
    public static short GetWeaponProfession(int id) => WeaponBaseNewData.Get(id)?.Profession ?? 0;
    /// <summary>
    /// The column goes through String0 even if the row is missing, so the result for an unknown id
    /// is what String0 makes of null. GetWeaponHeadPic returns its column as it is.
    /// </summary>
    public static string GetWeaponName(int id) => String0(WeaponBaseNewData.Get(id)?.Name);
    public static string GetWeaponHeadPic(int id) => WeaponBaseNewData.Get(id)?.HeadPic ?? "";
    public static short GetWeaponOrderId(int id) => WeaponBaseNewData.Get(id)?.OrderId ?? 0;
    /// <summary>
    /// The table stores flags as numbers. Only 1 counts as true, so any other number and a missing
    /// row both give false.
    /// </summary>
    public static bool GetWeaponCanStar(int id) => WeaponBaseNewData.Get(id)?.CanStar == 1;
    public static bool GetWeaponCanReopen(int id) => WeaponBaseNewData.Get(id)?.CanReopen == 1;
    public static int GetWeaponLvAttrLeg(int id) => WeaponBaseNewData.Get(id)?.AttrLeg ?? 0;
    /// <summary>
    /// Null means that there is no row or no list, so callers must check for it before they count
    /// entries.
    /// </summary>
    public static List<int>? GetWeaponUnsealCondi(int id) => WeaponBaseNewData.Get(id)?.UnsealCondi;
    public static List<int>? GetWeaponActiveCondi(int id) => WeaponBaseNewData.Get(id)?.ActiveCondi;
    /// <summary>
    /// The fallback is 1 here and in GetWeaponValueTips, not 0 as in the other numeric getters, so
    /// a missing row looks the same as a row with the value 1.
    /// </summary>
    public static int GetWeaponEvaluate(int id) => WeaponBaseNewData.Get(id)?.Evaluate ?? 1;
    public static float GetWeaponValueTips(int id) => WeaponBaseNewData.Get(id)?.ValueTips ?? 1;
    public static List<float>? GetWeaponMainUIModel(int id) => WeaponBaseNewData.Get(id)?.MainUI;
    public static List<float>? GetWeaponReopenUIModel(int id) => WeaponBaseNewData.Get(id)?.ReopenUI;
    public static List<float>? GetWeaponMakeUIModel(int id) => WeaponBaseNewData.Get(id)?.MakeUI;
    public static short GetGodWeaponRotate(int id) => WeaponBaseNewData.Get(id)?.Rotate ?? 0;

    public static int GetWeaponMakeFreeNum(short id) => WeaponMakeNewData.Get(id)?.FreeNum ?? 0;
    public static short GetWeaponMakeRateMax(short id) => WeaponMakeNewData.Get(id)?.RateMax ?? 0;
    public static List<List<int>>? GetWeaponMakeRateList(short id) => WeaponMakeNewData.Get(id)?.Rate;

    /// <summary>
    /// The key joins weapon and level with an underscore: weapon 101 at level 5 is "101_5". A short
    /// level gives the same key as an int.
    /// </summary>
    private static WeaponLevelNewData? WeaponLevel(int id, int lv) => WeaponLevelNewData.Get($"{id}_{lv}");
    private static WeaponReopenNewData? WeaponReopen(int id, int lv) => WeaponReopenNewData.Get($"{id}_{lv}");
    /// <summary>
    /// The key has three parts, in the order weapon, part, star level: "101_2_3" is level 3 of part
    /// 2. Another order would find a different row or none.
    /// </summary>
    private static WeaponStarNewData? WeaponStar(int id, byte part, int lv) => WeaponStarNewData.Get($"{id}_{part}_{lv}");

    /// <summary>
    /// The maximum is read from the row of level 1, so that row must exist. Without it the result
    /// is 0, even if higher levels have rows. The maximum for reopening, for stars and for souls is
    /// found the same way.
    /// </summary>
    public static int GetWeaponLvMaxLv(int id) => WeaponLevel(id, 1)?.LevelMax ?? 0;
    public static List<List<int>>? GetWeaponLvNeedItem(int id, short lv) => WeaponLevel(id, lv)?.NeedItem;
    public static List<List<int>>? GetWeaponLvAttrBase(int id, short lv) => WeaponLevel(id, lv)?.AttrBase;
    public static List<List<int>>? GetWeaponLvAttrOutst(int id, short lv) => WeaponLevel(id, lv)?.AttrOutst;
    public static short GetWeaponLvSkillLv(int id, short lv) => WeaponLevel(id, lv)?.SkillLv ?? 0;
    /// <summary>
    /// Gives only the first entry of the skill list. The pattern fails for a missing row, a null
    /// list and an empty list alike, so all three give null. GetWeaponLvSkillList returns the whole
    /// list.
    /// </summary>
    public static List<int>? GetWeaponLvSkill(int id, short lv) => WeaponLevel(id, lv)?.Skill is [var first, ..] ? first : null;
    public static List<List<int>>? GetWeaponLvSkillList(int id, short lv) => WeaponLevel(id, lv)?.Skill;
    public static int GetWeaponReopenMaxLv(int id) => WeaponReopen(id, 1)?.LevelMax ?? 0;
    public static List<List<int>>? GetWeaponReopenNeedItem(int id, short lv) => WeaponReopen(id, lv)?.NeedItem;
    public static List<List<int>>? GetWeaponReopenAttrBase(int id, short lv) => WeaponReopen(id, lv)?.ReopenAttr;
    public static bool GetWeaponReopenIsShape(int id, short lv) => WeaponReopen(id, lv)?.IsShape == 1;

    public static short GetWeaponStarMaxStar(int id, byte part) => WeaponStar(id, part, 1)?.StarMax ?? 0;
    public static List<List<int>>? GetWeaponStarNeedStar(int id, byte part, short lv) => WeaponStar(id, part, lv)?.NeedStar;
    public static List<List<int>>? GetWeaponStarNeedItem(int id, byte part, short lv) => WeaponStar(id, part, lv)?.NeedItem;
    public static List<List<int>>? GetWeaponStarAttrAdd(int id, byte part, short lv) => WeaponStar(id, part, lv)?.AttrAdd;
    public static short GetWeaponStarSkillLv(int id, byte part, short lv) => WeaponStar(id, part, lv)?.SkillLv ?? 0;
    public static int GetWeaponStarSkillId(int id, byte part, short lv) => WeaponStar(id, part, lv)?.SkillId ?? 0;
    public static List<List<int>>? GetWeaponStarSkillAttr(int id, byte part, short lv) => WeaponStar(id, part, lv)?.SkillAttr;
    public static int GetWeaponStarEvaluate(int id, byte part, short lv) => WeaponStar(id, part, lv)?.Evaluate ?? 0;

    /// <summary>The level at which the weapon's skill next increases; the same level at the maximum.</summary>
    public static short GetWeaponNextSkillLvNeedLv(int id, short lv) =>
        WeaponLevel(id, lv) is { } row ? NextRise(lv, row.LevelMax, row.SkillLv, next => WeaponLevel(id, next)?.SkillLv) : default;

    /// <summary>
    /// Searches the star levels of one part as the method above searches weapon levels. If the
    /// current level has no row the result is 0, which differs from the unchanged level that means
    /// no further rise.
    /// </summary>
    public static short GetWeaponNextSkillLvNeedStar(int id, byte part, short lv) =>
        WeaponStar(id, part, lv) is { } row ? NextRise(lv, row.StarMax, row.SkillLv, next => WeaponStar(id, part, next)?.SkillLv) : default;

    // A gap in the table ends the search there.
    private static short NextRise(short lv, int last, int skill, Func<int, short?> skillAt)
    {
        // With lv 3, last 6 and skill 2, skill levels of 2 at level 4 and 3 at level 5 give 5. If
        // level 4 had no row, the result would be 4.
        for (var next = lv + 1; next <= last; next++)
            if (skillAt(next) is not { } higher || higher > skill) return (short)next;
        // Reached when no later level has a higher skill, and also when lv is already the last
        // level, as the loop then doesn't run.
        return lv;
    }

    /// <summary>
    /// Part names and pictures are keyed by career, not by weapon: career 1 and part 3 read the row
    /// "1_3".
    /// </summary>
    public static string GetWeaponPartNameStr(short career, byte part) => String0(WeaponStarPartNewData.Get($"{career}_{part}")?.Name);
    public static string GetWeaponPartPic(short career, byte part) => WeaponStarPartNewData.Get($"{career}_{part}")?.Pic ?? "";

    public static short GetWeaponSoulMaxLv() => WeaponSoulLvNewData.Get(1)?.MaxLv ?? 0;
    public static int GetWeaponSoulExp(short id) => WeaponSoulLvNewData.Get(id)?.Exp ?? 0;
    public static List<List<int>>? GetWeaponSoulAttrAdd(short id) => WeaponSoulLvNewData.Get(id)?.AttrAdd;
    public static List<int>? GetWeaponSoulExpItemIdList() => WeaponExpItemNewData.Keys();
    public static int GetWeaponSoulExpItemExp(int id) => WeaponExpItemNewData.Get(id)?.Exp ?? 0;
    public static int GetWeaponSkillOpensCount() => WeaponSkillOpensNewData.Count;
    public static List<int>? GetWeaponSkillOpensIdList() => WeaponSkillOpensNewData.Keys();
    public static List<List<int>>? GetWeaponSkillOpensAttrAdd(short id) => WeaponSkillOpensNewData.Get(id)?.AttrAdd;
    public static int GetWeaponSkillOpensNeedLv(short id) => WeaponSkillOpensNewData.Get(id)?.NeedLv ?? 0;
    public static List<List<int>>? GetWeaponSkillOpensNeedItem(short id) => WeaponSkillOpensNewData.Get(id)?.NeedItem;
    public static List<List<int>>? GetWeaponPillAttrAdd(byte id) => WeaponPillAttrNewData.Get(id)?.AttrAdd;
    public static int GetWeaponPillItemId(byte id) => WeaponPillAttrNewData.Get(id)?.ItemID ?? 0;

    /// <summary>The pills for the player's level.</summary>
    public static List<WeaponPillNewData> GetCurrLvWeaponPillData() =>
        OfLevel(Rows(WeaponPillNewData.Keys(), WeaponPillNewData.Get), row => row.ID, _ => true);

    /// <summary>
    /// Returns the column unprocessed and null for a missing row. GetGrowAttrNameStr and
    /// GetGrowAttrDescStr give the text with its values filled in.
    /// </summary>
    public static string? GetWeaponGrowAttrName(int id) => GrowAtrrData.Get(id)?.Name;
    public static string? GetWeaponGrowAttrDesc(int id) => GrowAtrrData.Get(id)?.Desc;
    public static List<List<int>>? GetGrowAttrGrowEff(int id) => GrowAtrrData.Get(id)?.GrowEff;
    /// <summary>
    /// The first number of the condition list is its type. A missing row, a null list and an empty
    /// list all give 0.
    /// </summary>
    public static int GetGrowAttrGrowCondiType(int id) => GrowAtrrData.Get(id)?.GrowCondi is [var kind, ..] ? kind : 0;
    public static string GetGrowAttrShowDescStr(int id, string defaultStr = "") =>
        GrowAtrrData.Get(id) is { } row ? String0(row.ShowDesc) : defaultStr;

    /// <param name="actived">If true, the values are given; otherwise they are the attribute's maximum at the player's level.</param>
    public static string GetGrowAttrNameStr(int id, bool actived, List<float>? valueList = null, string defaultStr = "")
    {
        // The second test covers a null and an empty list, which is why valueList can be used
        // without a check below. If actived is false, valueList is ignored.
        if (GrowAtrrData.Get(id) is not { } row || (actived && valueList is not { Count: > 0 })) return defaultStr;
        return Fill(String0(row.Name), actived ? [.. valueList!.Select(value => (object)value)] : GrowValues(row));
    }

    /// <summary>
    /// The current value comes after the limits, so its position depends on the row: with two
    /// entries in EffLimit it is the third argument, with none it is the first.
    /// </summary>
    public static string GetGrowAttrDescStr(int id, int currValue = 0, string defaultStr = "") =>
        GrowAtrrData.Get(id) is { } row ? Fill(String0(row.Desc), [.. GrowValues(row), currValue]) : defaultStr;

    /// <summary>
    /// Gives one value for each entry of EffLimit, in the same order. An entry of unknown form
    /// becomes null instead of being dropped, so the values after it keep their positions in the
    /// text.
    /// </summary>
    private static object?[] GrowValues(GrowAtrrData row) => [.. (row.EffLimit ?? []).Select((limit, i) =>
    {
        // The attribute is the first number of the GrowEff entry at the same index. If GrowEff is
        // shorter or that entry is empty, attribute 0 is used.
        var attribute = row.GrowEff?.ElementAtOrDefault(i) is [var first, ..] ? first : 0;
        // The first number selects the form. [1, 500] is the value of 500; [2, 100, 5] at level 30
        // is the value of 100 plus 30 times the value of 5. Without a player the level counts as
        // 0.
        return limit switch
        {
            [1, var value, ..] => (object?)GetAttrValue(attribute, value),
            [2, var value, var each, ..] => GetAttrValue(attribute, value)
                + (GameSceneManager.Instance.localPlayer?.Level ?? 0) * GetAttrValue(attribute, each),
            _ => null,
        };
    })];
}
