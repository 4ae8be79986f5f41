/*
 * Answers script queries from the design tables, mostly by fetching one row and reading one field.
 * Tables with two-part keys are read through text keys such as "id_level". A missing row gives a
 * neutral result (0, -1, null or empty text) instead of an exception. Two helpers do the
 * searching: NextAwakening walks up the levels of a skill, and EntryOf finds a sub-entry by its
 * leading number.
 */
using System.Numerics;

namespace Mirad;

/// <summary>Queries of the design tables for dragons, awakening, career changes, couples and love tasks.</summary>
public static partial class LuaCallCS
{
    /// <summary>
    /// The order of the key's parts matters: part 2 at stage 3 is the row "2_3".
    /// </summary>
    private static ChangeRoleDragonSpiritData? DragonSpirit(short part, short stage) => ChangeRoleDragonSpiritData.Get($"{part}_{stage}");
    private static ArmsAwakenNewData? ArmsLevel(int id, int lv) => ArmsAwakenNewData.Get($"{id}_{lv}");
    private static ReelAwakenNewData? ReelLevel(int id, int lv) => ReelAwakenNewData.Get($"{id}_{lv}");

    /// <summary>
    /// The maximum is read from the row of stage 1, so a part without that row reports 0.
    /// </summary>
    public static short GetDragonSoulMaxLv(short part) => DragonSpirit(part, 1)?.DragonSpiritMax ?? 0;
    public static List<List<ulong>>? GetDragonSoulConsume(short part, short progress) => DragonSpirit(part, progress)?.ActivationCond;
    public static int GetUCSoulLvLimitValue(short type, short id) => DragonSpirit(type, id)?.LvLimit ?? 0;
    public static List<List<int>>? GetDLvAttrDataByLv(short Lv) => DragonLevelNewData.Get(Lv)?.AttrAdd;
    public static int GetDragonModelId1(int id) => DragonBaseNewData.Get(id)?.Mode1 ?? 0;

    public static List<int>? GetDESkillData(int ID, int nowLv, int pos) => ArmsLevel(ID, nowLv)?.Skill?.ElementAtOrDefault(pos);
    public static short GetDESkillLv(int ID, int nowLv, int pos) => ArmsLevel(ID, nowLv)?.SkillLv?.ElementAtOrDefault(pos) ?? 0;

    /// <summary>The level at which a skill of the awakened weapons next increases; 0 at the maximum.</summary>
    public static int GetDENextUpSkillInfo(int ID, int nowLv, int maxLv, int pos)
    {
        if (ArmsLevel(ID, nowLv) is not { } current) return 0;
        // An error is logged only if the row exists but has no skill at this position; a missing
        // row returned 0 above.
        if (current.SkillLv is { } skills && pos < skills.Count)
            return NextAwakening(nowLv, maxLv, skills[pos], lv => ArmsLevel(ID, lv)?.SkillLv?.ElementAtOrDefault(pos));
        Log.Error($"out of bound,ID:{ID}:pos:{pos}");
        return 0;
    }

    public static List<int>? GetMDSkillData(int ID, int nowLv) => ReelLevel(ID, nowLv)?.Skill?[0];
    public static int GetMDSkillLv(int ID, int nowLv) => ReelLevel(ID, nowLv)?.SkillLv ?? 0;

    public static int GetMDNextUpSkillInfo(int ID, int nowLv, int maxLv)
    {
        // A maximum of 0 would end the search at once and look like a finished skill, so it is
        // logged as a caller's error.
        if (maxLv != 0)
            return ReelLevel(ID, nowLv) is { } current ? NextAwakening(nowLv, maxLv, current.SkillLv, lv => ReelLevel(ID, lv)?.SkillLv) : 0;
        Log.Error("GetMDNextUpSkillInfo maxLv error 0");
        return 0;
    }

    // A gap in the table ends the search without a result.
    private static int NextAwakening(int lv, int last, int skill, Func<int, short?> skillAt)
    {
        // Starts one level above the current one and includes the last. With lv 3, last 6, skill 2
        // and the values 2 and 3 at levels 4 and 5, it returns 5.
        for (lv++; lv <= last && skillAt(lv) is { } higher; lv++)
            if (higher > skill) return lv;
        return 0;
    }

    public static List<List<int>>? GetUCSkillData(int career, int careerLv) => ChangeRoleData.Get($"{career}_{careerLv}")?.Skill;
    public static List<List<int>>? GetUCSkillChangeData(int career, int careerLv) => ChangeRoleData.Get($"{career}_{careerLv}")?.SkillChange;
    public static string GetUCFateNameStr(short id) => String0(ChangeRoleFateData.Get(id)?.Name);
    public static int GetUCMingLvLimitValue(short id) => ChangeRoleFateData.Get(id)?.LvLimit ?? 0;

    public static int GetLoveEngaMapID(int leid) => LoveEngaData.Get(leid)?.DungeonID ?? 0;
    public static string GetLoveEngaMapImage(int leid) => LoveEngaData.Get(leid)?.MapImage ?? "";
    public static int GetLoveEngaEverTime(int leid) => LoveEngaData.Get(leid)?.EverTime ?? 0;
    /// <summary>
    /// Without an id, the first key of the table decides; an empty table gives 0.
    /// </summary>
    public static int GetLoveEngaEverTime() => LoveEngaData.Keys() is [var first, ..] ? GetLoveEngaEverTime(first) : 0;
    public static int GetLoveEngaPointMax(int datingMapid) => LoveEngaData.Get(datingMapid)?.PointMax ?? 0;
    /// <summary>
    /// Entries have the form [index, points, ...]: with [[1, 50], [2, 80]], index 2 gives 80. An
    /// unknown index or an entry without a second number gives 0.
    /// </summary>
    public static int GetLoveEngaPointNC(int leid, int index) => EntryOf(LoveEngaData.Get(leid)?.PointNC, index) is [_, var points, ..] ? points : 0;
    public static int GetLoveEngaPointBC(int leid, int index) => EntryOf(LoveEngaData.Get(leid)?.PointBC, index) is [_, var points, ..] ? points : 0;

    /// <summary>The duration of a couple's action in seconds.</summary>
    public static float GetLoveEngaLifeTime(int datingMapid, int datingActionid) =>
        EntryOf(LoveEngaData.Get(datingMapid)?.PointInte, datingActionid) is [_, var seconds, ..] ? seconds : 0;

    /// <summary>The animation id of a couple's action.</summary>
    public static int GetLoveEngaActionId(int datingMapid, int datingActionid) =>
        EntryOf(LoveEngaData.Get(datingMapid)?.PointInte, datingActionid) is [_, _, _, var animation, ..] ? animation : 0;

    /// <summary>
    /// Matches the leading number, not the position, and the first match wins. Saturation clamps an
    /// id that is too big for the list's type instead of wrapping it round to another entry's id.
    /// </summary>
    private static List<T>? EntryOf<T>(List<List<T>>? entries, int first) where T : INumber<T> =>
        entries?.Find(entry => entry is [var known, ..] && known == T.CreateSaturating(first));

    /// <summary>
    /// Here -1 stands for a missing row, so that a stored 0 stays distinguishable.
    /// </summary>
    public static int GetLoveTaskResetType(int id) => LoveTaskData.Get(id)?.ResetType ?? -1;
    public static int GetLoveTaskCondPara1(int id) => LoveTaskData.Get(id)?.CondPara is [[var value, ..], ..] ? value : -1;
    /// <summary>
    /// Both parameters come from the first inner list: [[5, 10]] gives 5 and 10.
    /// </summary>
    public static int GetLoveTaskCondPara2(int id) => LoveTaskData.Get(id)?.CondPara is [[_, var value, ..], ..] ? value : -1;
}
